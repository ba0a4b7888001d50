// The trial tower: its floors from the top down, the fight for the next one, and the climb without fights
// through floors that were reached before.
#pragma once

#include <functional>

#include "data/player/side_game.h"
#include "data/seeds/dungeons.h"
#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "ui/lists/list_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/pets/pet_figure.h"
#include "ui/players/role_head.h"

namespace game {

class Furnace : public FullScreenUI {
  TYPE(Furnace, FullScreenUI)
  FIELD(层列表, Ptr<ListView>);
  FIELD(门名称, Ptr<Text>);
  FIELD(层信息, Ptr<Text>);
  FIELD(楼层, Ptr<Node>);  // who guards the next floor, and what it brings
  FIELD(守卫, Ptr<PetShower2>);
  FIELD(挑战, Ptr<Button>);
  FIELD(自动挑战, Ptr<Button>);
  FIELD(page自动挑战, Ptr<Node>);  // over everything while the climb is shown
  FIELD(战斗背景, Ref<Sprite>);
  FIELD(itemSeed, Ptr<Node>);  // one reward: an icon and how much
  FIELD(gridTrs, Ptr<Node>);
  class AutoEffect;

  static void ShowAsync();  // or the choice of a door, while there is none
  static Ref<SD_FurnaceDoor> 当前门();
  static List<Ref<SD_DunDungeon>> 层列表项();  // the highest first, and a gap above it
  static String GetDropText(const SD_DunDungeon& floor, const String& tab);
  void Refresh();
  ACTION(Btn_关闭);
  ACTION(Button_挑战_Clicked);
  ACTION(Button_自动挑战_Clicked);
  void Started() override;

 private:
  void BeginDay();
  void ShowFloor(const Ref<SD_DunDungeon>& floor);
  void ShowEnd(const char* text);
  void GetDropItem(const SD_DunDungeon& floor);
  void Fight(bool canSkip, std::function<void()> close);
};

// Counts the floors up to where the player has got, then tells what they brought.
class Furnace::AutoEffect : public Component {
  TYPE(AutoEffect, Component)
  void Setting(Furnace* furnace, int startFloorId, int endFloorId, const String& rewardText);
  void Finish();
  void Frame() override;
  void Destroyed() override;

 private:
  Ptr<Furnace> furnace;
  int startFloorId = 0, endFloorId = 0;
  String rewardText;
  bool is通关 = false;  // the door is done, which the record hides meanwhile
  int timer = 0;        // frames
};

class FurnaceFloorInfoUI : public Component {
  TYPE(FurnaceFloorInfoUI, Component)
  FIELD(层数, Ptr<Text>);
  FIELD(头像框, Ptr<Node>);  // where the player stands
  FIELD(头像, Ptr<RoleHeadUI>);
  void SetData(const SD_DunDungeon& floor);
};

// The content holds four looks: top, two kinds of floors between, ground floor.
class Furnace_FloorListItem : public ListRow<SD_DunDungeon> {
  TYPE(Furnace_FloorListItem, ListViewItem)
  void SetData(Object* floor) override;
  void Refresh() override;
};

}  // namespace game
