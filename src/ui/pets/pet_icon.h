// A species' face in the frame of its rarity, and the ways to show stars.
#pragma once

#include "core/game.h"
#include "engine/tween/tween.h"
#include "ui/widgets/bars.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class SD_Pet;
class TD_Pet;

class PetIconUI : public Component {
  TYPE(PetIconUI, Component)
  FIELD(rare, Ptr<ImageGroupUI>);
  FIELD(rare2, Ptr<ImageGroupUI>);
  FIELD(icon, Ptr<Image>);
  FIELD(问号Icon, Ptr<Node>);  // for a species without a face
  FIELD(levelIcon, Ptr<Node>);
  void SetData(const Ref<SD_Pet>& species);  // none blanks it
};

// Its children are the stars.
class StarLevel : public Component {
  TYPE(StarLevel, Component)
  void SetStar(int stars);
};

class StarLevelPet : public Component {
  TYPE(StarLevelPet, Component)
  FIELD(val, Ptr<Text>);
  void SetStar(int stars);
};

// How far the next star is: copies held of those needed. The star pulses while it can be had.
class StarLevelNew : public Component {
  TYPE(StarLevelNew, Component)
  FIELD(经验条1, Ptr<Image>);
  FIELD(经验条2, Ptr<Node>);  // only when full
  FIELD(star, Ptr<Node>);
  FIELD(starLevelText, Ptr<Text>);
  FIELD(valueText, Ptr<Text>);
  static constexpr float dtime = 0.8f, delayTime = 0.2f;
  float rate = 0;
  void SetData(TD_Pet& pet);
  void SetData(int held, int needed, int starLevel);
  void Anim();
};

}  // namespace game
