// The choice of a door of the trial tower.
#pragma once

#include "data/seeds/dungeons.h"
#include "engine/draw/text.h"
#include "ui/lists/list_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class Furnace_SelectDoor : public Component {
  TYPE(Furnace_SelectDoor, Component)
  FIELD(门列表, Ptr<ListView>);
  static void Show();
  // All up to the highest that is open, and the one after it; the highest first.
  static List<Ref<SD_FurnaceDoor>> GetDoors();
  void Refresh();
  ACTION(Close);
  void Started() override { Refresh(); }
};

class Furnace_SelectDoorListItem : public ListRow<SD_FurnaceDoor> {
  TYPE(Furnace_SelectDoorListItem, ListViewItem)
  FIELD(furnace_SelectDoor, Ptr<Furnace_SelectDoor>);
  FIELD(图, Ptr<ImageGroupUI>);
  FIELD(信息, Ptr<Text>);
  FIELD(锁, Ptr<Node>);
  void Refresh() override;
  ACTION(Clicked);

 private:
  void Enter();
};

}  // namespace game
