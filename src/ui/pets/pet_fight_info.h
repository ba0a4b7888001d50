// A pet's values for battle. A template holds the ones that it wants.
#pragma once

#include <vector>

#include "core/game.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class SD_Pet;
class TD_FightPet;
class TD_Pet;

// What both panels say about a species.
class PetSpeciesUI : public Component {
  TYPE(PetSpeciesUI, Component)
  FIELD(职业图标, Ptr<ImageGroupUI>);
  FIELD(职业, Ptr<Text>);
  FIELD(种族图标, Ptr<ImageGroupUI>);
  FIELD(种族, Ptr<Text>);
  FIELD(生命, Ptr<Text>);
  FIELD(武力, Ptr<Text>);
  FIELD(绝技, Ptr<Text>);
  FIELD(法术, Ptr<Text>);
  FIELD(金币产量, Ptr<Text>);
  FIELD(后代, Ptr<Text>);

 protected:
  void WriteSpecies(const SD_Pet& species);
};

class PetFightInfoUI : public PetSpeciesUI {
  TYPE(PetFightInfoUI, PetSpeciesUI)
  FIELD(等级前缀, String);  // not empty: "3级" in place of "3"
  FIELD(等级, Ptr<Text>);
  FIELD(绝招, Ptr<Text>);
  FIELD(声望, Ptr<Text>);
  FIELD(必杀等级, Ptr<Text>);
  FIELD(普通攻击, Ptr<Text>);
  FIELD(普通防御, Ptr<Text>);
  FIELD(绝技攻击, Ptr<Text>);
  FIELD(绝技防御, Ptr<Text>);
  FIELD(法术攻击, Ptr<Text>);
  FIELD(法术防御, Ptr<Text>);
  FIELD(暴击等级, Ptr<Text>);
  FIELD(韧性等级, Ptr<Text>);
  FIELD(命中等级, Ptr<Text>);
  FIELD(闪避等级, Ptr<Text>);
  FIELD(破击等级, Ptr<Text>);
  FIELD(格挡等级, Ptr<Text>);
  FIELD(普攻行, Ptr<Node>);  // one of these two, by class
  FIELD(法攻行, Ptr<Node>);
  FIELD(显示升星加成, bool);  // what the next star would add, in green

  void SetData(const Ref<TD_Pet>& owned);
  void SetFightPet(const Ref<TD_FightPet>& snapshot);  // of another player's pet
  void SetSeedData(const Ref<SD_Pet>& species);        // at its first level

 private:
  void WriteRatings(const int (&ratings)[13]);
  Ref<TD_Pet> pet;
};

// After a star is won the values count up to the new ones.
class PetFightInfoUI_Effect : public PetSpeciesUI {
  TYPE(PetFightInfoUI_Effect, PetSpeciesUI)
  void Show升星(const Ref<TD_Pet>& risen, float seconds);
  void LateFrame() override;

 private:
  struct PetFightInfoUI_EffectItem {
    Ptr<Text> text;
    int oldVal, newVal;
    String 后缀;
    void Refresh(float rate) const;
  };
  std::vector<PetFightInfoUI_EffectItem> list;
  float duration = 1, time = 0;
};

}  // namespace game
