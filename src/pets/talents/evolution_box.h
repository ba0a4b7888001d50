// The box that wins a talent its next grade, for crystals and materials, or for diamonds in their place.
#pragma once

#include "data/seeds/talents.h"
#include "pets/talents/talent_info.h"
#include "shop/bag/stuff_info.h"

namespace engine {
class Button;
}

namespace game {

class PetInfoPage_Tianfu;

class PetGiftEvolutionBox : public Component {
  TYPE(PetGiftEvolutionBox, Component)
  FIELD(天赋信息, Ptr<GiftInfoUI>);
  FIELD(魔晶, Ptr<Text>);
  FIELD(材料列表, Ptr<Node>);
  FIELD(itemSeed, Ptr<Node>);
  FIELD(立即强化, Ptr<Button>);

  using GiftType = TD_Pet::GiftType;
  static void Show(PetInfoPage_Tianfu* page, const Ref<TD_Pet>& owner, GiftType type);
  void SetData(PetInfoPage_Tianfu* page, const Ref<TD_Pet>& owner, GiftType type);
  void Refresh();
  void Enabled() override {
    if (owner) Refresh();
  }
  void Refresh材料列表(const std::vector<SD_GiftFormula::StuffInfo>& stuffs);
  ACTION(Close);
  // Pays and asks for the grade; false when something is missing, and one of these has run.
  bool Try执行强化(std::function<void()> 魔晶不够, std::function<void()> 材料不够);
  ACTION(Button_强化_Clicked);
  ACTION(Button_立即强化_Clicked);
  int Get立即强化花费() const;  // diamonds for what is missing

 private:
  void PayDiamonds(int price);
  void SendEvolution(bool isQuick);
  Ptr<PetInfoPage_Tianfu> petInfoPage_Tianfu;
  Ref<TD_Pet> owner;
  GiftType 当前天赋类型 = GiftType::生命;
  SD_GiftFormula::GiftEvolutionNeedInfo 天赋进化需求;
};

// A material: how many the player has, and how many it takes.
class PetGiftEvolutionListItem : public Component {
  TYPE(PetGiftEvolutionListItem, Component)
  FIELD(stuffInfoUI, Ptr<StuffInfoUI>);
  FIELD(数量, Ptr<Text>);
  FIELD(parent, Ptr<PetGiftEvolutionBox>);
  void SetData(const SD_GiftFormula::StuffInfo& stuff);
  ACTION(Clicked);  // where it can be won

 private:
  SD_GiftFormula::StuffInfo data;
};

}  // namespace game
