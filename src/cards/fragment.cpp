/*
 * Turns a card's script number into a skill and a part, and back again. With three parts, script 7
 * is skill number 2 and part 1, and GetScript gives 2 * 3 + 1 = 7.
 */
#include "cards/fragment.h"

#include "cards/manager.h"
#include "data/seeds/skills.h"

namespace game {

REGISTER(BeastlordSkillFragmentData, "BeastlordSkillFragmentData")

using Manager = DataManager_BeastlordSkill;
constexpr int kParts = Manager::BeastlordSkill_COUNT_技能品质;

Card BeastlordSkillFragmentData::Make(int script, int state) {
  auto card = New<BeastlordSkillFragmentData>();
  card->Setting(script);
  card->state = state;
  return card;
}

// The state is left as it was; Make sets it afterwards.
void BeastlordSkillFragmentData::Setting(int script) {
  seed = Manager::instance()->GetSeedByID(script / kParts + Manager::BeastlordSkill_第一个技能ID);
  starLevel = script % kParts;
}

void BeastlordSkillFragmentData::SettingEx(const BeastlordSkillFragmentData& data) {
  seed = data.seed;
  starLevel = data.starLevel;
  state = data.state;
}

// Reads the seed, so Setting or SettingEx has to come first.
int BeastlordSkillFragmentData::GetScript() const {
  return (seed->Id - Manager::BeastlordSkill_第一个技能ID) * kParts + starLevel;
}

String BeastlordSkillFragmentData::GetID() const {
  // Parts count from 0 but are written from 1, so part 0 ends in "_1".
  return Concat(seed->Id, "_", starLevel + 1);
}

bool BeastlordSkillFragmentData::Is可以参与麻将检测() const {
  return state == Manager::BeastlordSkill_碎片状态_翻牌 || state == Manager::BeastlordSkill_碎片状态_亮了;
}

String JoinIDs(const Cards& cards) {
  String ids = "";
  for (const Card& card : cards) ids = Concat(ids, ids.IsEmpty() ? "" : ",", card->GetID());
  return ids;
}

}  // namespace game
