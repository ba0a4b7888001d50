// What the player asks of the server in the gem hunt: to hunt, to pick up, to dissolve.
#include <algorithm>

#include "activities/gems/find_gem.h"
#include "core/game_util.h"
#include "core/main_data.h"
#include "data/player/guide_mission.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/gems.h"
#include "data/seeds/vip.h"
#include "engine/input/input.h"
#include "login/security/security_forms.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"

namespace game {

// Dissolving a gem of this quality or higher asks for confirmation first.
constexpr int kPrecious = 4;  // quality

static TD_GemFind& Find() {
  Ref<TD_GemFind>& find = MainData::role->myGemFind;
  // Creates an empty record for a player who has none, so that callers can read and add to it
  // without a check.
  if (!find) find = New<TD_GemFind>();
  return *find;
}
static int PlaceOf(const TD_Gem& gem) {
  // The server is told a gem's place in the list of found gems, not its id. Two gems of one kind
  // give the same place, which does no harm as they are alike.
  return Find().GetFindGemTypes().IndexOf(gem.GemId);
}

// --- hunting ---

void FindGem::FindGemItem_Clicked(FindGemItem* seeker) {
  if (seeker->enabled) TryHunt(false, *seeker);
}

void FindGem::Button_自动寻宝_Clicked() {
  if (Input::IsDoubleTap()) return;
  if (findGemItems.Count() == 0) return;
  Ref<SD_VipPrivilege> vip = MainData::role->GetVipPrivilege();
  // Without any privilege data nothing happens; the notice needs it for its text.
  if (vip && vip->允许一键寻宝())
    TryHunt(true, GetMaxFindGemItem());
  else if (vip)
    InfoBox::Notice(vip->允许一键寻宝_未开启提示());
}

FindGemItem& FindGem::GetMaxFindGemItem() const {
  // Searches from the dearest down: with seekers 0, 1 and 3 lit, it returns 3. Seeker 0 is the
  // fallback and is not checked, so the list must not be empty; the caller sees to that.
  for (int i = findGemItems.Count() - 1; i > 0; --i) {
    if (findGemItems[i]->enabled) return *findGemItems[i];
  }
  return *findGemItems[0];
}

void FindGem::TryHunt(bool 自动寻宝, const FindGemItem& seeker) {
  // A full space is reported before the price is looked at.
  if (Find().IsFull())
    InfoBox::Notice(Lng::GetText("FindGem.寻宝空间已满"));
  else if (MessageBox::Show满足金币(seeker.money))
    发送寻宝指令(自动寻宝, seeker.index);
}

void FindGem::发送寻宝指令(bool 自动寻宝, int npcIndex) {
  GD_Role& me = *MainData::role;
  auto request = New<UL_villagecp_gem_findGem>(int(自动寻宝), npcIndex, MainData::ServerTimeInt(),
                                               int(自动溶解->IsOn()), GetCurGuideMID());
  // Crystals and gold are noted as they stand at sending, because TakeRecords counts up from the
  // amounts before the hunt.
  Ask(this, request, [this, 自动寻宝, exp = Find().exp, gold = me.money](GameCmdContext& ctx) {
    TakeRecords(ctx, exp, gold);
    // An automatic hunt leaves the seekers to the playback, which shows their state after each
    // result.
    if (!自动寻宝) GetDataSource寻宝(Find().NPCStatus);
    TaskManager& tasks = *MainData::role->TaskManager();
    tasks.Progress_Gem();
    tasks.Progress_NewGem();
    tasks.Progress_GemQuality();
  });
}

void FindGem::TakeRecords(GameCmdContext& ctx, int exp, int64_t gold) {
  BonArray results = ctx.response["record"].AsBonArray();
  for (const BonValue& result : results) {
    // Each result carries running totals for the playback. From 1000 gold, changes of -200 and
    // +300 give showMoney 800 and then 1100; crystals run on through allExp in the same way.
    FindGemRecord& record = findGemRecords.emplace_back(result.AsString(), exp);
    exp = record.allExp;
    record.showMoney = gold += record.changeMoney;
  }
  // The player has them now, whether or not the results are watched to the end.
  if (!ctx.response["myGemFind"]["exp"]) Find().exp = exp;
  MainData::role->UpdateDailyTaget("gem", results.Count());
}

// --- picking up and dissolving ---

void FindGem::宝石拾取(const Ref<GemItem>& gemItem, Callback onFinished) {
  Ask(this, New<UL_villagecp_gem_packGem>(PlaceOf(*gemItem->gem)),
      [this, gemItem, onFinished](GameCmdContext&) {
        // The effect starts from the cell's picture, so it comes before the gem is cleared. A cell
        // that is not on display has no row and no effect.
        if (ListViewItem* cell = 宝石列表->GetItemByData(gemItem.Get())) Add特效_宝石飞向背包(cell);
        // Clearing the gem makes Refresh drop this very cell, and makes the box's buttons do
        // nothing if pressed again.
        gemItem->gem = nullptr;
        Refresh();
        onFinished();
      });
}

void FindGem::宝石溶解(const Ref<GemItem>& gemItem, Callback onFinished) {
  if (!InputSecurityCodeForm::TryCheck()) return;
  if (gemItem->gem->GetSeed()->Quality < kPrecious) return 执行宝石溶解(gemItem, onFinished);
  // The screen may be closed while the warning is open, so it is held by a pointer that is tested
  // before use.
  auto dissolve = [self = Ptr<FindGem>(this), gemItem, onFinished] {
    if (self) self->执行宝石溶解(gemItem, onFinished);
  };
  MessageBox::Show(Lng::GetText("Main.警告"), Lng::GetText("FindGem.溶解警告"), dissolve, {});
}

void FindGem::执行宝石溶解(const Ref<GemItem>& gemItem, Callback onFinished) {
  int worth = gemItem->gem->溶解经验值();
  Ask(this, New<UL_villagecp_gem_solutionFind>(PlaceOf(*gemItem->gem)),
      [this, gemItem, worth, onFinished](GameCmdContext& ctx) {
        // The crystals gained are those that the server names; worth is just handed to the flying
        // effect.
        Find().exp += ctx.response["myGemFind"]["changeExp"].AsInt();
        Add特效_飞向宝石结晶(worth, 宝石列表->GetItemByData(gemItem.Get()));
        gemItem->gem = nullptr;
        Refresh();
        onFinished();
      });
}

void FindGem::Button_全部溶解_Clicked() {
  // The lesson needs no code: it repeats until it is learnt, even for a player who has forgotten the code.
  bool mayDissolve = is教学 || InputSecurityCodeForm::TryCheck();
  // The code is asked for before the count is looked at, so it may be asked for even with nothing
  // to dissolve.
  if (!mayDissolve || Find().FindGemCount() == 0) return;
  // One precious gem among them is enough for the warning, which then covers them all.
  bool isPrecious = std::ranges::any_of(gemItems.Data(), [](const Ref<GemItem>& cell) {
    return cell->gem && cell->gem->GetSeed()->Quality >= kPrecious;
  });
  if (!isPrecious) return 执行全部溶解();
  auto dissolve = Handler<>(this, &FindGem::执行全部溶解);
  MessageBox::Show(Lng::GetText("Main.警告"), Lng::GetText("FindGem.溶解警告"), dissolve, {});
}

void FindGem::执行全部溶解() {
  Ask(this, New<UL_villagecp_gem_quickSolution>(), [this](GameCmdContext& ctx) {
    Find().exp += ctx.response["myGemFind"]["changeExp"].AsInt();
    // Runs before Refresh, while the cells still hold their gems and rows. Gems without a row on
    // display are dissolved too but do not fly.
    for (const Ref<GemItem>& cell : gemItems) {
      if (cell->gem) Add特效_飞向宝石结晶(cell->gem->溶解经验值(), 宝石列表->GetItemByData(cell.Get()));
    }
    Refresh();
  });
}

void FindGem::Add特效_飞向宝石结晶(int exp, const ListViewItem* start) {
  if (!start) return;  // on another page
  FlyCrystals(uiEffectManager.Get(), 宝石结晶图标.Get(), exp, start->Owner().WorldRect().Centre(),
              宝石结晶图标位置->WorldPosition());
}

void FindGem::Add特效_宝石飞向背包(ListViewItem* gemListItem) {
  // The caller must pass a row of 宝石列表 that is not null, as the cast is not checked.
  Node& icon = static_cast<GemListItem*>(gemListItem)->gemInfoUI->图标->Owner();
  UIEffect_Gem::Create(uiEffectManager.Get(), &icon, 宝石背包位置->WorldPosition(), {});
}

// --- green gems at once ---

void FindGem::Toggle_自动溶解_Clicked() {
  Ref<SD_VipPrivilege> vip = MainData::role->GetVipPrivilege();
  if (vip && vip->允许一键溶解绿色宝石()) {
    InfoBox::Notice(Lng::GetText(自动溶解->IsOn() ? "FindGem.自动溶解绿开" : "FindGem.自动溶解绿关"));
    return;
  }
  // The switch goes back off without the privilege, because both the hunt request and the fast
  // playback read its state.
  自动溶解->SetOn(false);
  if (vip) InfoBox::Notice(vip->允许一键溶解绿色宝石_未开启提示());
}

}  // namespace game
