// What the main screen's shortcuts lead to: the couple's house and its pets. A player without a house is
// shown how to get one.
#include "core/calendar.h"
#include "core/due.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/save/game_save.h"
#include "core/text_util.h"
#include "data/player/building_manager.h"
#include "data/player/couple.h"
#include "data/player/role.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "marriage/house/feeding.h"
#include "marriage/marry_manager.h"
#include "ui/boxes/message_box.h"
#include "ui/screens.h"

namespace game {
namespace {

void Enter(void (*open)(), void (*getHouse)()) {
  if (BuildingManager::GetGDBuildingFirstByBid(Building_鹊桥)) return open();
  String name = Lng::GetText("Farm.爱的小屋");
  MessageBox::Show(name, Replace(Lng::GetText("NewHouse.买房提示"), "$0", name), getHouse);
}

SCREEN(LoveHouse, [](const Argument&) {
  Enter([] { MarryManger::Show婚姻UI(false); },
        [] { OpenScreen("Action_Build", TD_Building::GetBuildingSeed(Building_鹊桥).Get()); });
})
SCREEN(LoveHousePets, [](const Argument&) {
  Enter([] { CouplePetFeedUI::Show(0); }, [] { OpenScreen("ShopBuildingView", Building_鹊桥); });
})

// The wedding is still to be booked.
NEWS(LoveHouse, [] {
  const Ref<TD_Couple>& couple = MainData::role->myCouple;
  return couple && couple->cId > 0 && couple->wState == TD_WeddingStateEnum::无 &&
         couple->state == TD_CoupleStateEnum::订婚;
})

// Some pet still waits for the player's meal, or has a present for him. The house on the island keeps this up
// to date.
NEWS(CouplePetFeedUI, [] {
  const GD_Role& player = *MainData::role;
  if (!IsDue(MainData::gameSave()->喂养宝宝显示时间, kDay)) return false;
  for (auto [pId, pet] : player.myCouplePets) {
    if (!pet->IsFeeded(player.uId) || (pet->reward > 0 && !pet->IsMeRewarded())) return true;
  }
  return false;
})

}  // namespace
}  // namespace game
