// One pet, or one species, in short. A template holds the parts that it wants.
#pragma once

#include "core/game.h"
#include "ui/pets/pet_figure.h"
#include "ui/pets/pet_icon.h"

namespace game {

class SD_PetFragment;
class TD_CatchSearchPet;

class PetInfoUI : public Component {
  TYPE(PetInfoUI, Component)
  FIELD(lvPrefix, String);  // not empty: "3级" in place of "3"
  FIELD(petIcon, Ptr<PetIconUI>);
  FIELD(mName, Ptr<Text>);
  FIELD_SET(mNameWithColor, true, bool);
  FIELD(is亮色底板, bool);  // colours for a bright ground
  FIELD(lv, Ptr<Text>);
  FIELD(job, Ptr<ImageGroupUI>);
  FIELD(jobName, Ptr<Text>);
  FIELD(pFamily, Ptr<ImageGroupUI>);
  FIELD(pFamilyName, Ptr<Text>);
  FIELD(starLvPet, Ptr<StarLevelPet>);
  FIELD(出战, Ptr<Node>);
  FIELD(feed, Ptr<Node>);
  FIELD(声望不足, Ptr<Node>);
  FIELD(工作, Ptr<Node>);
  FIELD(从未获得, Ptr<Node>);
  FIELD(starLevelExp, Ptr<StarLevelNew>);
  FIELD(shower, Ptr<PetShower2>);

  const Ref<TD_Pet>& Pet() const { return pet; }
  void SetPet(const Ref<TD_Pet>& owned);  // none hides all parts
  void SetData(const Ref<SD_Pet>& petSeed, int starLevel);
  void CatchSearchPet(const TD_CatchSearchPet& catchPet);
  void SetPetFragmentSeed(const Ref<SD_PetFragment>& fragment);
  void FixedStep() override;

 private:
  void ShowParts(bool shown);
  void WriteLevel(int level);
  void WriteName(const SD_Pet& species, bool isFragment);
  Ref<TD_Pet> pet;
};

}  // namespace game
