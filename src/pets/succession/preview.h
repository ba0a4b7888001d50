// What one pet will be once it has inherited from another.
#pragma once

#include "data/player/growth.h"
#include "data/player/pet.h"
#include "engine/geometry.h"

namespace game {

class SuccessionPetReplaceData : public Object {
 public:
  int lv = 0;
  Ref<TD_Contract> contract = New<TD_Contract>();
  Map<String, Ref<TD_PetGift>> gifts = Map<String, Ref<TD_PetGift>>::NewEmpty();
  int wuli = 0, jueji = 0, fashu = 0;
};

class SuccessionPetData : public Object {
 public:
  SuccessionPetData(const Ref<TD_Pet>& shown, bool hasPreview);
  // The heir's values after `from` has passed its own on, with diamonds or without.
  void Fill(const TD_Pet& from, bool isFB);
  String Highlight(const String& text) const;

  Ref<TD_Pet> pet;
  Ref<SuccessionPetReplaceData> pet2;  // none for the one that passes on
  Colour color;                        // of values that rise
};

int GetPeiYang2(int num1, int num2, int baifen);  // what is kept of the first, or the second if that is more

// What the succession costs. Diamonds count every started block of levels, gold and crystals only whole ones.
struct SuccessionPrice {
  int diamonds = 0, gold = 0, crystals = 0;
  explicit SuccessionPrice(int level);
};

}  // namespace game
