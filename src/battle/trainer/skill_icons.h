// The icons of a side's trainer skills: a mask that shrinks and a number that counts down until each is
// ready.
#pragma once

#include <climits>

#include "battle/trainer/role_skill_data.h"
#include "core/game.h"
#include "engine/tree/component.h"
#include "engine/tween/tween.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

class RSIconItem : public Component {
  TYPE(RSIconItem, Component)
  FIELD(icon, Ptr<Image>);
  FIELD(cdMask, Ptr<Image>);
  FIELD(cdNum, Ptr<Text>);
  FIELD(silence, Ptr<Node>);
  Ref<RoleSkillDataItem> data;
  bool isSilence = false;
  int oldCd = INT_MAX;  // as last shown

  void SetData(const Ref<RoleSkillDataItem>& skill);  // none hides it
  Tween StartShake();
  void Reset();
  void Frame() override;

 private:
  void ShowNumber();
  void ShowMask();
};

class RSIconGroup : public Component {
  TYPE(RSIconGroup, Component)
  FIELD(items, List<Ptr<RSIconItem>>);
  RSIconItem* GetRSIconItem(int skill) const;  // none when it is not shown
  RSIconItem* GetNextRSIconItem() const;       // the one that can be used first
  void Reset();
};

// The banner with a skill's name.
class FightRoleSkillText : public Component {
  TYPE(FightRoleSkillText, Component)
  FIELD(text, Ptr<Text>);
};

}  // namespace game
