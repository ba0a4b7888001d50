// The formation window: which pets fight, and on which of nine places. It never fights itself: whoever opens
// it goes on once the formation is kept. Most features do so by ChooseFormation of battle/; the dungeons'
// screens open it for one dungeon, which can be swept as well:
//
//   Buzhen::ShowAsync({.dunId = 30101, .on打副本 = [] { ... }, .sprite = background, .score = 3});
#pragma once

#include "battle/choose_formation.h"
#include "data/seeds/dungeons.h"
#include "dungeons/formation/slots.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "engine/widgets/toggle.h"
#include "ui/lists/custom_area_view.h"
#include "ui/lists/grid_page_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/pets/pet_icon.h"
#include "ui/widgets/num_up_down.h"

namespace game {

class BonDocument;

struct DungeonChoice {
  int dunId = 0;
  int times = 5;  // runs that the sweep proposes
  std::function<void()> onClose有扫荡, on打副本;
  Ref<Sprite> sprite;
  int score = 0;  // stars won there
  int dunDiff = 0;
};

class Buzhen : public FullScreenUI {
  TYPE(Buzhen, FullScreenUI)
  using Callback = std::function<void()>;
  using Kind = GD_Role::MySaveType;

  Slots buzhenItems = Slots::NewEmpty();
  FIELD(customAreaView_Main, Ptr<CustomAreaView>);
  FIELD(gridPageView_Main, Ptr<GridPageView>);
  List<Ref<TD_Pet>> idleMonsters = List<Ref<TD_Pet>>::NewEmpty();
  FIELD(标题, Ptr<Text>);
  FIELD(副本标题, Ptr<Text>);
  FIELD(text_可上阵, Ptr<Text>);
  FIELD(副本, Ptr<Node>);  // the controls for a dungeon, and those for any other use
  FIELD(布阵, Ptr<Node>);
  FIELD(button_扫荡, Ptr<Button>);
  FIELD(button_扫荡加, Ptr<Button>);
  FIELD(button_扫荡减, Ptr<Button>);
  FIELD(sweepTimes, Ptr<NumUpDownUI>);
  FIELD(背景图, Ptr<Image>);
  FIELD(副本星级, Ptr<StarLevel>);
  FIELD(Buzhen进攻组, Ptr<Node>);
  FIELD(体力, Ptr<Text>);
  FIELD(魔晶, Ptr<Text>);
  FIELD(阵型名称, Ptr<Text>);
  FIELD(进攻阵型编号, Ptr<Text>);
  FIELD(obj_魔法学院, Ptr<Node>);
  FIELD(obj_切换阵型, Ptr<Node>);
  FIELD(toggles, List<Ptr<Toggle>>);  // by kind
  GD_Role::SceneType curSceneType = GD_Role::SceneType::要塞场景;
  Kind curFormationType = Kind::阵型1;
  int 可上阵个数 = 0;
  bool sweeped = false;

  static void ShowAsync(StartFight fightAction, GD_Role::SceneType type, bool need切换阵型);
  static void ShowAsync(const DungeonChoice& dungeon);

  int 已上阵个数() const;
  // Whether a pet may be placed, as it always may in place of another. If not, tells the player why.
  bool CheckPetNum(const Ref<TD_Pet>& 排除) const;
  bool IsIn阵形(const Ref<TD_Pet>& pet) const;
  void ChangePet_下阵(const Ref<TD_Pet>& pet);
  void 保存当前阵形数据(Callback onComplete, Callback refused = {});
  // The player stays here after all: forgets that he was about to leave or to fight.
  void StayOpen() {
    战斗过后关闭布阵界面 = isLeaving = false;
    awaitedFight = 0;
  }

  ACTION(Btn_关闭);
  ACTION(Btn_扫荡关闭);
  ACTION(Btn_进攻其他场合);
  ACTION(OnFightClick);
  ACTION(On扫荡Click);
  ACTION(Btn_阵型选择, int formationType);
  ACTION(Btn_副本信息);
  ACTION(Btn_魔法学院);
  ACTION(Btn_体力购买);
  ACTION(Btn_帮助);
  ACTION(Btn_阵型说明);

  void Started() override;
  void Enabled() override;
  void Disabled() override { 切换过全屏界面 = true; }
  void Destroyed() override;
  void FixedStep() override;

 private:
  void Init布阵界面(StartFight fight, GD_Role::SceneType type, bool need切换阵型);
  void Init扫荡界面(const DungeonChoice& choice);
  void 刷新阵型界面();
  void 刷新数据源_闲怪();
  void ShowKind();
  void FollowLevel();
  void Anim();
  void Leave();
  void GoBack();
  void SaveAndFight(Callback fight);  // once, and unless the player does something else meanwhile
  void OnCloseClick();
  int RunsLeft() const;
  void OfferSweeps();
  void AfterSweep(const BonDocument& reply, int times);

  DungeonChoice dungeon;
  Ref<SD_DunDungeon> sd;
  StartFight fightAction;
  String stored;      // the formation of this kind, as this window last read or kept it
  int level = 0;      // of the player, as the places show it
  TweenHandle tween;  // of the hint that more pets may stand
  bool 切换过全屏界面 = false, 战斗过后关闭布阵界面 = false;
  bool isLeaving = false;               // once the formation is kept
  int awaitedFight = 0, lastFight = 0;  // which one begins then; 0: none
};

}  // namespace game
