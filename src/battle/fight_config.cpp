/*
 * Builds the settings for each kind of battle. The public operations pass through one private
 * Create, which fills the common fields, and then add what their kind needs, such as a record, a
 * reward or the attacking side. Fields they leave alone keep the defaults of the class, so a
 * screen reading them must accept null or zero. The role must be loaded first, because its level
 * is read for each battle.
 */
#include "battle/fight_config.h"

#include "core/main_data.h"
#include "data/player/dungeon.h"
#include "data/player/ladder.h"
#include "data/player/role.h"
#include "data/seeds/vip.h"

namespace game {

Ref<FightConfig> FightConfig::Create(FightType type, Report report, Background bg, bool canSkipFight,
                                     Callback callback, bool changePos) {
  constexpr int kQuickFrom = 10;
  auto config = New<FightConfig>();
  config->fType = type;
  // The raw report is parsed here, and changePos decides on which side the player stands.
  config->report = New<FightReport>(report, changePos);
  config->bg = bg;
  config->canSkipFight = canSkipFight;
  // Depends on level alone, apart from skipping: level 9 cannot speed a battle up, level 10 can.
  config->canQuickBattle = MainData::role->level >= kQuickFrom;
  config->callback = std::move(callback);
  return config;
}

Ref<FightConfig> FightConfig::Create玩家打怪(Report report, Background bg,
                                             const Ref<TD_DunFightRecord>& record, int dungeonID,
                                             bool skipFight, Callback callBack) {
  // The skipFight argument goes straight into canSkipFight; it permits skipping and does not
  // itself skip.
  auto config = Create(FightType::打副本, report, bg, skipFight, std::move(callBack));
  config->record = record;
  config->dungeonID = dungeonID;
  return config;
}

Ref<FightConfig> FightConfig::Create天界(Report report, Background bg, Callback callBack) {
  // Shares the dungeon type but leaves record null and dungeonID 0, which is how such a battle
  // differs from one in a dungeon.
  return Create(FightType::打副本, report, bg, false, std::move(callBack));
}

Ref<FightConfig> FightConfig::Create历练塔(Report report, Background bg, const Ref<TD_DunFightRecord>& record,
                                           bool canSkipFight) {
  // No callback can be passed in, so nothing is called at the end unless the caller sets one on
  // the result.
  auto config = Create(FightType::历练塔, report, bg, canSkipFight, {});
  config->record = record;
  return config;
}

Ref<FightConfig> FightConfig::Create藏宝阁(Report report, Background bg, int exp, Callback callback) {
  auto config = Create(FightType::藏宝阁, report, bg, false, std::move(callback));
  config->exp = exp;
  return config;
}

Ref<FightConfig> FightConfig::Create天梯(Report report, Background bg, const Ref<TD_Reward>& reward,
                                         bool is主动, Callback callback) {
  // A fresh ladder battle cannot be skipped, unlike its replay below.
  auto config = Create(FightType::天梯, report, bg, false, std::move(callback));
  config->reward = reward;
  config->is主动 = is主动;
  return config;
}

Ref<FightConfig> FightConfig::Create天梯回放复仇战报(Report report, Background bg, bool is主动,
                                                     Callback callback) {
  // The final true swaps the sides, which no other operation here requests. The replay sets no
  // reward, so that field stays null.
  auto config = Create(FightType::天梯, report, bg, true, std::move(callback), true);
  config->is主动 = is主动;
  config->isReplay = true;
  return config;
}

Ref<FightConfig> FightConfig::Create新人王(Report report, Background bg, bool canSkipFight,
                                           Callback callback) {
  return Create(FightType::新人王, report, bg, canSkipFight, std::move(callback));
}

Ref<FightConfig> FightConfig::Create武道大会(Report report, Background bg, bool canSkipFight,
                                             Callback callback) {
  return Create(FightType::武道大会, report, bg, canSkipFight, std::move(callback));
}

Ref<FightConfig> FightConfig::Create劫镖(Report report, Background bg, const Ref<TD_Reward>& reward) {
  auto config = Create(FightType::劫镖, report, bg, false, {});
  // The player is always the attacker in this kind, so callers are not asked.
  config->is主动 = true;
  config->reward = reward;
  return config;
}

Ref<FightConfig> FightConfig::Create切磋(Report report, Background bg, Callback callback) {
  auto privilege = MainData::role->GetVipPrivilege();
  // Skipping depends on the VIP privilege here; a player without one has to watch the battle.
  auto config = Create(FightType::切磋, report, bg, privilege && privilege->skipFight, std::move(callback));
  config->is主动 = true;
  return config;
}

}  // namespace game
