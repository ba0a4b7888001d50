// The foster house: pets grow there for some hours, in as many places as the building has.
#pragma once

#include "data/player/guild.h"
#include "data/player/pet.h"
#include "engine/draw/text.h"
#include "ui/boxes/tooltip.h"
#include "ui/lists/grid_page_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/pets/pet_info.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class GameCmdContext;
class GuildActPetLeftListItemUI;
class GuildActPetRightListItemUI;

class GuildActPetUI : public FullScreenUI {
  TYPE(GuildActPetUI, FullScreenUI)
  static constexpr const char* UI_PATH = "UI/Guild/GuildActPetUI";
  static inline Ptr<GuildActPetUI> instance;
  FIELD(ui, Ptr<Node>);
  FIELD(lsLeft, Ptr<GridPageView>);
  FIELD(lsRight, Ptr<GridPageView>);
  Ref<TD_GuildBuilding> build;
  Ref<TD_GuildActPet> act;
  static inline Ref<TD_GuildActPet> lastSeen;  // as the main screen knows it
  List<Ref<TD_GuildActPetDetail>> leftPets;    // none where a place is free

  static void Show(const Ref<TD_GuildBuilding>& build);
  void Refresh();
  ACTION(Btn_关闭);
  ACTION(ShowHelp);
  ACTION(On左边怪兽点击, GuildActPetLeftListItemUI* place);
  ACTION(On右边怪兽点击, GuildActPetRightListItemUI* row);
  void On左边Drop(GuildActPetLeftListItemUI* place, const Ref<TD_Pet>& pet);
  void BtnOnClick_GuildActPetGetExpUI(const Ref<TD_Pet>& pet, int index);  // once more
  void Started() override;
  void Frame() override;

 private:
  void Merge(GameCmdContext& ctx);
  int FreePlace() const;  // -1: none
  void Collect(GuildActPetLeftListItemUI* place, int index);
  List<Ref<TD_Pet>> PetsAtHome() const;
  List<Ref<TD_Pet>> rightPets;
  Ptr<Tooltip> last;
};

// A place in the house. Pets of the other list may be dropped on it.
class GuildActPetLeftListItemUI : public ListRow<TD_GuildActPetDetail>, public HandlesDrop {
  TYPE(GuildActPetLeftListItemUI, ListViewItem)
  FIELD(cs状态, Ptr<ContentSwitcherUI>);
  FIELD(cs是否寄养完成, Ptr<ContentSwitcherUI>);
  FIELD(petShower, Ptr<PetShower2>);
  FIELD(tx时间, Ptr<Text>);
  FIELD(screen, Ptr<GuildActPetUI>);
  Ref<TD_Pet> pet;
  const Ref<TD_GuildActPetDetail>& Detail() const { return data; }
  static int EndOf(const TD_GuildActPetDetail& detail) { return detail.sTime + detail.time * 3600; }
  void SetData(Object* value) override;
  void Refresh() override;
  void Frame() override;
  ACTION(OnBeginDrag);  // nothing takes it
  void OnDrop(PointerEvent* event) override;

 private:
  double nextUpdateTime = 0;
};

class GuildActPetRightListItemUI : public ListRow<TD_Pet> {
  TYPE(GuildActPetRightListItemUI, ListViewItem)
  FIELD(petInfo, Ptr<PetInfoUI>);
  FIELD(shower2, Ptr<PetShower2>);  // the seed of what is dragged
  FIELD(screen, Ptr<GuildActPetUI>);
  const Ref<TD_Pet>& Pet() const { return data; }
  void SetData(Object* value) override;
  void Refresh() override { petInfo->SetPet(data); }
  ACTION(OnBeginDrag);
};

}  // namespace game
