// A pet in a ready place of the magic space: how much it can take in now, and the choice to wait for better
// magic.
#pragma once

#include <functional>

#include "data/player/pet.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "ui/boxes/tooltip.h"
#include "ui/pets/pet_info.h"

namespace game {

class MagicSpace_ExpView : public Component {
  TYPE(MagicSpace_ExpView, Component)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  // One of each for every quality.
  FIELD(选中框, List<Ptr<Node>>);
  FIELD(NPC名字, List<Ptr<Text>>);
  FIELD(images_图标, List<Ptr<Image>>);
  FIELD(tipsPos, List<Ptr<Node>>);
  FIELD(空间品质, Ptr<Text>);
  FIELD(吸收经验, Ptr<Text>);
  FIELD(刷新, Ptr<Button>);
  FIELD(刷新花费, Ptr<Text>);
  FIELD(textEx_经验, Ptr<Text>);
  FIELD(mask_经验条, Ptr<Node>);

  using Complete = std::function<void(bool hasLevelUp)>;
  static void Show(const Ref<TD_Pet>& pet, int cellIndex, Complete onComplete,
                   std::function<void()> updateData);
  void UpdatePetIcon(const Ref<TD_Pet>& shown);
  void 刷新界面();
  static int64_t GetExp(int npcId);  // what magic of that quality brings
  static int GetFB();                // price of better magic
  ACTION(ShowTooltip, int idx);
  ACTION(确定按钮);
  ACTION(刷新按钮);
  ACTION(RemoveUI);
  void Started() override;

 private:
  void UpdateExperienceBar();
  void SetIndex(int idx);
  void HideTooltip();
  bool MayRise(int64_t exp) const;  // no pet grows above its owner's level
  void OnAbsorbed(int64_t exp, int level);

  int cellIndex = 0;
  Ref<TD_Pet> pet;
  Complete onComplete;
  std::function<void()> updateData;
  float mask_经验条_Width = 0;
  Ptr<Tooltip> lastToolTip;
};

}  // namespace game
