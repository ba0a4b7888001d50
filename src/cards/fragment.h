// A card of the academy's game: one of the three parts of a trainer's skill.
//
// It is written as "9503_2", part 2 of skill 9503, to the server, and as a number, its script, among
// effects: three for each skill, from 0 for the first part of the first skill.
#pragma once

#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

class SD_RoleSkill;

class BeastlordSkillFragmentData : public Object {
  TYPE(BeastlordSkillFragmentData, Object)
  FIELD(seed, Ref<SD_RoleSkill>);
  FIELD(starLevel, int);  // 0, 1 or 2
  FIELD(state, int);      // BeastlordSkill_碎片状态_… of the manager

  static Ref<BeastlordSkillFragmentData> Make(int script, int state);
  void Setting(int script);  // below 0: a card whose face is never seen
  void SettingEx(const BeastlordSkillFragmentData& data);
  int GetScript() const;
  String GetID() const;
  bool Is可以参与麻将检测() const;
};

using Card = Ref<BeastlordSkillFragmentData>;
using Cards = List<Card>;

String JoinIDs(const Cards& cards);  // "9503_1,9503_2"

}  // namespace game
