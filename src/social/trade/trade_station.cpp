/*
 * Keeps the ship at the trade station in step with the caravan. Frame compares the player's trade
 * state and caravan kind with the ones last shown and calls Enter on a difference; Enter clears
 * the place, then either puts a ship there or lets a balloon set out. LateFrame writes the
 * remaining time into the building's menu while the caravan is away.
 */
#include "social/trade/trade_station.h"

#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/rules/caravans.h"
#include "engine/template/template.h"
#include "res/res2.h"
#include "social/trade/balloon.h"
#include "ui/widgets/part.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(CustomTradeLogic, "CustomTradeLogic")

using Trade = DataManager_Trade;

// The station of the next island may have registered itself already, and its entry must survive
// the end of this one.
void CustomTradeLogic::Destroyed() {
  if (instance == this) instance = nullptr;
}

// Resetting curState to -1 makes the next Frame call Enter whatever the state is. A ship that
// still stands there then tells Enter that this is a real departure and not the first look at the
// island.
void CustomTradeLogic::刷新船() {
  VisiteBalloon::RemoveMine();
  curState = -1;
}

void CustomTradeLogic::Frame() {
  const Ref<TD_Trade>& shown = FarmWorldView::curRole()->myTrade;
  const Ref<TD_Trade>& own = MainData::role->myTrade;
  // Enter reads the player's record and ShowShip that of the island's owner, so both must exist.
  if (!shown || !own) return;
  int state = Trade::GetTradeState();
  // The kind can change while the caravan is at home, with the state staying the same; the ship
  // must be replaced then too.
  bool hasNewShip = state != Trade::正在跑商 && own->NPCId != oldNPCID;
  if (state != curState || hasNewShip) Enter(state);
}

// Runs after the building has written its own line, which stays while the building is being upgraded.
void CustomTradeLogic::LateFrame() {
  const Ref<TD_Trade>& own = MainData::role->myTrade;
  auto* building = Get<BuildingLogic>();
  if (!own || curState != Trade::正在跑商 || !building || !building->buildingInfo->IsConfirm() ||
      !building->_GetPopMenuLookAtMe())
    return;
  PopMenu::instance->SetText(Concat(GameUtil::多语言替换X级(Concat(own->bLv)), "\n",
                                    TimeUtil::GetTimeText_HHMMSS(Trade::GetTradeTime())));
}

void CustomTradeLogic::Enter(int state) {
  Node& place = Part(Owner(), "ship");
  // Must be read before the children are destroyed and curState is overwritten, as both are
  // evidence of what was shown before.
  bool hadShip = place.ChildCount() > 0, isFirst = curState == -1 && !hadShip;
  while (place.ChildCount() > 0) place.Child(0)->DestroyNow();
  curState = state;
  oldNPCID = MainData::role->myTrade->NPCId;
  if (state != Trade::正在跑商) {
    VisiteBalloon::RemoveMine();
    return ShowShip();
  }
  // No balloon for a caravan that left before the island appeared.
  if (!isFirst && FarmWorldView::IsMyHome()) VisiteBalloon::Show(nullptr, Owner().Position() + Vec2{46, -52});
}

void CustomTradeLogic::ShowShip() {
  constexpr float kScale = 0.4f;
  // A record without a caravan yet has kind 0, for which the first kind's ship is shown.
  int kind = std::max(CaravanRules::kFirstKind, FarmWorldView::curRole()->myTrade->NPCId);
  Ref<Template> seed = Res2::Load<Template>(Concat("UI/Trade/", kind, "a.prefab"));
  if (seed) seed->Copy(&Part(Owner(), "ship"))->SetScale(kScale);
}

}  // namespace game
