// The gem hunt. The player sends seekers, each dearer than the one before; now and then one wakes the next.
// The gems that they find wait on the screen, to be picked up or dissolved.
//
// The server answers a hunt with a list of results, which are shown one after the other.
#pragma once

#include <deque>

#include "activities/gems/seekers.h"
#include "engine/widgets/toggle.h"
#include "pets/gear/gem_rows.h"
#include "ui/boxes/amount_tip.h"
#include "ui/lists/grid_page_view.h"
#include "ui/panels/full_screen_ui.h"

namespace game {

class GameCmdContext;

class FindGem : public FullScreenUI {
  TYPE(FindGem, FullScreenUI)
  using Callback = std::function<void()>;
  FIELD(金币数量, Ptr<Text>);
  FIELD(宝石碎片数量, Ptr<Text>);
  FIELD(自动溶解, Ptr<Toggle>);  // the server dissolves green gems at once
  FIELD(宝石列表, Ptr<GridPageView>);
  FIELD(寻宝列表, Ptr<ListView>);
  FIELD(uiEffectManager, Ptr<UIEffectManager>);
  FIELD(宝石结晶图标, Ptr<Node>);
  FIELD(宝石结晶图标位置, Ptr<Node>);
  FIELD(宝石背包位置, Ptr<Node>);
  FIELD(Mask, Ptr<Node>);
  FIELD(findGemRecordTextSeed, Ptr<Node>);
  FIELD(装配宝石, Ptr<Node>);
  FIELD(全部溶解, Ptr<Selectable>);
  FIELD(text_Title, Ptr<Text>);

  List<Ref<GemItem>> gemItems = List<Ref<GemItem>>::NewEmpty();  // at least 14, the last ones empty
  List<Ref<FindGemItem>> findGemItems;
  std::deque<FindGemRecord> findGemRecords;  // not shown yet
  int findGemRecordEffectCd = 0;             // fixed steps until the next one

  bool is教学 = false;  // a lesson asks to dissolve them all

  static void ShowAsync(bool 装配宝石按钮);
  void Started() override;
  void Enabled() override { Refresh(); }
  void Frame() override;
  void FixedStep() override;
  void Refresh();
  void RefreshBy(const FindGemRecord& findGemRecord);

  // `onFinished` comes once the server has agreed.
  void 宝石拾取(const Ref<GemItem>& gemItem, Callback onFinished);
  void 宝石溶解(const Ref<GemItem>& gemItem, Callback onFinished);

  ACTION(Btn_关闭);
  ACTION(Button_金币_Clicked, Node* tipsPos);
  ACTION(Button_宝石碎片_Clicked, Node* tipsPos);
  ACTION(Button_自动寻宝_Clicked);
  ACTION(Button_全部溶解_Clicked);
  ACTION(Button_装配宝石_Clicked);
  ACTION(Toggle_自动溶解_Clicked);

 private:
  void ShowPurse();  // gold and crystals
  void GetDataSource寻宝(const String& NPCStatus);
  void GetDataSource宝石();
  void GemItems_Trim();
  Ref<GemItem> NewCell(int gemId);  // 0: empty
  void GemItem_Clicked(GemItem* gemItem);

  void FindGemItem_Clicked(FindGemItem* seeker);
  FindGemItem& GetMaxFindGemItem() const;  // the dearest one that is lit
  void TryHunt(bool 自动寻宝, const FindGemItem& seeker);
  void 发送寻宝指令(bool 自动寻宝, int npcIndex);
  void TakeRecords(GameCmdContext& ctx, int exp, int64_t gold);
  void ShowText(const FindGemRecord& record);

  void 执行宝石溶解(const Ref<GemItem>& gemItem, Callback onFinished);
  void 执行全部溶解();
  void Add特效_飞向宝石结晶(int exp, const ListViewItem* start);
  void Add特效_宝石飞向背包(ListViewItem* gemListItem);

  AmountTip tip;
};

}  // namespace game
