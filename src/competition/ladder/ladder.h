// The ladder: fights against rivals whom the server picks, for cups, for the stars of a box, and for a place
// in the season.
#pragma once

#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "ui/boxes/tooltip.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/widgets/bars.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class LadderRevenge;
struct Asking;
class TD_Ladder;
class TD_LadderStar;

class Ladder : public FullScreenUI {
  TYPE(Ladder, FullScreenUI)
  FIELD(text奖杯, Ptr<Text>);
  FIELD(textPage剩余挑战次数, Ptr<Text>);
  FIELD(textPage冷却时间, Ptr<Text>);
  FIELD(button购买次数, Ptr<Node>);
  FIELD(textPage护盾时间, Ptr<Text>);
  FIELD(护顿图标, Ptr<Node>);
  FIELD(sprite_战斗背景, Ref<Sprite>);
  FIELD(text结束时间, Ptr<Text>);
  FIELD(text结束时间说明, Ptr<Text>);
  FIELD(text我的排名, Ptr<Text>);
  FIELD(text排名奖励钻石, Ptr<Text>);
  FIELD(ladderRevenge, Ptr<LadderRevenge>);
  FIELD(挑战与冷却, Ptr<ContentSwitcherUI>);
  FIELD(免费提示, Ptr<Node>);
  FIELD(starAnim, Ptr<Node>);  // glows behind a box that can be opened
  FIELD(星宝箱_进度和倒计时, Ptr<ContentSwitcherUI>);
  FIELD(星宝箱_进度Bar, Ptr<ScrollBarUI>);
  FIELD(星宝箱_进度, Ptr<Text>);
  FIELD(星宝箱_倒计时, Ptr<Text>);
  FIELD(奖杯图标, Ptr<Selectable>);
  FIELD(btn_箱子, Ptr<Button>);
  FIELD(switcher信息, Ptr<ContentSwitcherUI>);  // 0: took no part in the last season
  FIELD(N阶竞技场, Ptr<Text>);
  FIELD(imageGroupUI, Ptr<ImageGroupUI>);
  FIELD(Name, Ptr<Text>);
  FIELD(联赛排名info, Ptr<Text>);
  FIELD(排名奖励info, Ptr<Text>);
  FIELD(联赛统计界面, Ptr<Node>);
  FIELD(联赛奖励界面, Ptr<Node>);
  FIELD(天梯主界面, Ptr<Node>);
  FIELD(星宝箱未完成提示按钮, Ptr<Node>);
  FIELD(防守界面, Ptr<Node>);

  static inline Ptr<Ladder> instance;
  int deltaTimeCD = 0, deltaTimeShield = 0;  // seconds left
  bool isShow = false;
  std::function<void()> onEnableAction;  // runs once, when the window is next seen

  static void ShowAsync();
  static int get清除冷却时间费钻(int seconds);
  static int 满进度();  // stars that fill the box
  static Ref<TD_LadderStar> StarBox();
  static String TierText(int ladderId);  // "3阶竞技场"
  static int SeasonReward();             // diamonds for the player's present rank

  void Started() override;
  void Frame() override;
  void Destroyed() override;
  void 刷新冷却时间();
  void UpdateView();
  void UpdateStarBox();
  void try挑战();
  bool MayFight();  // if not, says why, or offers to end the wait
  void AskAboutShield(const String& title, std::function<void()> goOn);
  void 清除冷却时间询问();
  void 购买次数询问();

  ACTION(Btn_关闭);
  ACTION(Btn_搜索对手);
  ACTION(Btn_加速) { 清除冷却时间询问(); }
  ACTION(Btn_增加次数) { 购买次数询问(); }
  ACTION(Btn_领取星宝箱);
  ACTION(Bnt_星宝箱提示, Node* button);
  ACTION(Btn_领取);
  ACTION(Btn_要塞);
  ACTION(Btn_防守);
  ACTION(Btn_关闭防守);
  ACTION(Btn_天梯榜);
  ACTION(Btn_排行榜) { Btn_天梯榜(); }
  ACTION(Btn_联赛详情);
  ACTION(Btn_历史记录);

 private:
  void Load(const Asking& how);
  void FollowSeason();
  void ShowLadder();
  void ShowSeason(const TD_Ladder& mine);
  void ShowTier(const TD_Ladder& mine);
  void ShowCooldown();
  void HideTip();
  Ptr<Tooltip> last;
  int nextLoad = 0;
};

}  // namespace game
