/*
 * Sets up the buildings of the sky world and opens the screen behind the one that is tapped.
 * Started gives each item its place in the list as its number, and OnClicked reads that number as
 * a Building. The order of the items must therefore match the enum.
 */
#include "sky/world/sky_world.h"

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "shop/market/sky_shop.h"
#include "sky/clone/sky_clone.h"
#include "sky/evolution/evolution.h"
#include "sky/veins/dragon_vein.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"

namespace game {

REGISTER(SkyWorld_BuildingUIItem, "SkyWorld_BuildingUIItem")
REGISTER(SkyWorld, "SkyWorld")
SCREEN(SkyWorld, [](const Argument&) { SkyWorld::ShowAsync(); })

enum Building { kUnopened, kShop, kTower, kCloneHouse, kDragonHall };

// --- a building ---

void SkyWorld_BuildingUIItem::SetData(int number, std::function<void(int)> clicked, float delaytime) {
  constexpr const char* kNames[] = {nullptr, "Sky.2天界商店", "Sky.3龙灵塔", "Sky.4克隆所", "Sky.5龙殿"};
  Begin(number, std::move(clicked), delaytime);
  // Number 0 has no name in the table, so an unopened building keeps the text it already has.
  if (number > kUnopened && number <= kDragonHall) text_名字->SetText(Lng::GetText(kNames[number]));
  RefreshFog();
}

// Only the tower and the dragon hall have fog: index 0 once the player has a dragon, 1 before
// that.
void SkyWorld_BuildingUIItem::RefreshFog() {
  if (switcher_迷雾 && (data == kTower || data == kDragonHall))
    switcher_迷雾->SetIdx(MainData::role->我有龙() ? 0 : 1);
}

void SkyWorld_BuildingUIItem::ShowView() {
  PopUp(0.35f, 0.15f);
}

// --- the screen ---

void SkyWorld::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync("UI/Sky/SkyWorld");
}

void SkyWorld::OnClose() {
  FullWindowManager::Instence()->Back();
}

void SkyWorld::Started() {
  AddClouds();
  for (int i = 0; i < items.Count(); ++i)
    items[i]->SetData(i, [this](int building) { OnClicked(building); }, kPause * float(i));
  // Item i is given a delay of i pauses, so with 5 items the last gets 4 and this runs after 5.
  // The screen may be gone by then, hence the check.
  GameUtil::RunDelay(kPause * float(items.Count()), [self = Ptr<SkyWorld>(this)] {
    if (!self) return;
    self->bgToggle->SetOn(true);
    self->effect_Clound->Init();
  });
}

void SkyWorld::OnClicked(int building) {
  switch (building) {
    case kUnopened:
      InfoBox::Notice(Lng::GetText("Sky.1暂未开放"));
      break;
    case kShop:
      SkyShop::Show();
      break;
    case kTower:
      Evolution::Show();
      break;
    case kCloneHouse:
      // Whether the player has a dragon may have changed by the time the clone house calls back,
      // so the fog is worked out anew.
      SkyClone::Show([self = Ptr<SkyWorld>(this)] {
        if (!self) return;
        for (const auto& item : self->items) item->RefreshFog();
      });
      break;
    case kDragonHall:
      DragonVein::Show(nullptr);
      break;
  }
  bgToggle->SetOn(true);
}

}  // namespace game
