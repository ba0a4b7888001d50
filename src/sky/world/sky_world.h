// The sky world: the islands with the shop, the tower of evolution, the clone house and the dragon hall.
#pragma once

#include "sky/world/screen.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class SkyWorld_BuildingUIItem : public SkyIsland {
  TYPE(SkyWorld_BuildingUIItem, SkyIsland)
  FIELD(switcher_迷雾, Ptr<ContentSwitcherUI>);  // clear, or in the fog
  void SetData(int data, std::function<void(int)> onClicked, float delaytime);
  void RefreshFog();  // dragons clear it
  void ShowView() override;
};

class SkyWorld : public SkyScreen {
  TYPE(SkyWorld, SkyScreen)
  FIELD(items, List<Ptr<SkyWorld_BuildingUIItem>>);

  static void ShowAsync();
  void Started() override;
  ACTION(OnClose);
  void OnClicked(int building);
};

}  // namespace game
