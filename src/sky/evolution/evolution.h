// The tower of the sky world, where dragons grow into their next form.
#pragma once

#include "data/player/pet.h"
#include "data/seeds/dragons.h"
#include "engine/draw/image.h"
#include "ui/boxes/tooltip.h"
#include "ui/pets/pet_fight_info.h"
#include "ui/pets/pet_info.h"

namespace game {

class Evolution;

// One row of the list. It keeps its pet and the screen, so that a tap can compare the pet with the
// shown one and hand it over.
class EvolutionToggleListItem : public Component {
  TYPE(EvolutionToggleListItem, Component)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(evolution, Ptr<Evolution>);
  // The same object as in the role's pets, so a changed species is visible here at once; the
  // picture needs another SetData.
  Ref<TD_Pet> pet;
  void SetData(const Ref<TD_Pet>& pet, Evolution* evolution);  // none removes it
  ACTION(BtnOnClick);
};

// A pet with its figure and its species' values.
class EvolutionPetInfoView : public Component {
  TYPE(EvolutionPetInfoView, Component)
  FIELD(imageGroupUI_背光, Ptr<ImageGroupUI>);
  FIELD(imageGroupUI_种族, Ptr<ImageGroupUI>);
  FIELD(imageGroupUI_职业, Ptr<ImageGroupUI>);
  // Switched off as a whole when there is no species to describe.
  FIELD(obj_详情, Ptr<Node>);
  FIELD(text_名称, Ptr<Text>);
  FIELD(text_生命值, Ptr<Text>);
  FIELD(text_出战声望, Ptr<Text>);
  FIELD(text_小时产量, Ptr<Text>);
  FIELD(text_武力, Ptr<Text>);
  FIELD(text_绝技, Ptr<Text>);
  FIELD(text_法术, Ptr<Text>);
  FIELD(petShower, Ptr<PetShower>);
  Ref<TD_Pet> petInfo;
  void Construct(const Ref<TD_Pet>& pet);  // none: a question mark

 private:
  void ShowIcon(const Ptr<ImageGroupUI>& icon, int index);  // below 0: none
};

class Evolution : public Component {
  TYPE(Evolution, Component)
  FIELD(petInfoUI_进化前, Ptr<PetInfoUI>);
  FIELD(petInfoUI_进化后, Ptr<PetInfoUI>);
  FIELD(petFightInfoUI, Ptr<PetFightInfoUI>);
  FIELD(增加武力, Ptr<Text>);
  FIELD(增加绝技, Ptr<Text>);
  FIELD(增加法术, Ptr<Text>);
  FIELD(增加生命, Ptr<Text>);
  FIELD(增加产量, Ptr<Text>);
  FIELD(text_金币要求, Ptr<Text>);
  FIELD(text_等级要求A, Ptr<Text>);
  FIELD(text_等级要求B, Ptr<Text>);
  FIELD(text_龙血丹要求, Ptr<Text>);
  FIELD(text_血脉要求, Ptr<Text>);
  FIELD(image_血脉图标, Ptr<Image>);
  FIELD(trs_listViewParent, Ptr<Node>);
  // The template from which Started copies each row into trs_listViewParent.
  FIELD(obj_EvolutionToggleListItemSeed, Ptr<Node>);
  FIELD(内容, Ptr<Node>);
  FIELD(没有龙, Ptr<Node>);
  Ref<SD_DragonEvolution> dragonEvolutionSeed;
  // Holds the rows in the order shown. A row that is destroyed has to be erased from here too.
  std::vector<Ptr<EvolutionToggleListItem>> curListItems;
  // The row last tapped: it is not set when the screen opens by itself on the first pet, and is
  // cleared when a pet leaves the list.
  Ptr<EvolutionToggleListItem> curListItem;
  // Kept so that a new tip or the closing of the screen can hide the previous one.
  Ptr<Tooltip> lastTip;

  static void Show();
  void Started() override;
  const Ref<TD_Pet>& petInfo() const { return _petInfo; }
  void SetPetInfo(const Ref<TD_Pet>& pet);
  // Call it after the shown pet's species has changed, not before.
  void 进化刷新界面();

  // What is held, and what is needed; what is missing in red.
  String GetText金币需求(bool is大数字缩减) const;
  String GetText龙血丹需求(bool is大数字缩减) const;
  String GetText血脉要求(bool is大数字缩减) const;
  // For two separate texts: true gives the pet's own level, false the level to set beside it.
  String GetText等级需求(bool isA) const;
  // Both levels in one text, as held/needed, for the tooltip.
  String GetText等级需求() const;

  ACTION(Btn_关闭);
  ACTION(Btn_进化);
  ACTION(Btn_ToolTip_金币, Node* icon);
  ACTION(Btn_ToolTip_等级, Node* icon);
  ACTION(Btn_ToolTip_血脉, Node* icon);
  ACTION(Btn_ToolTip_龙血丹, Node* icon);

 private:
  void ShowGains();
  void ShowNeeds();
  String Refusal() const;  // why it cannot evolve now; none when it can
  void Evolved(const Ref<TD_Pet>& pet, int species);
  // Reads _petInfo without a check, so callers need a pet.
  int BloodlineId() const;
  void ShowTip(const String& text, Node* icon);
  Ref<TD_Pet> _petInfo;
};

}  // namespace game
