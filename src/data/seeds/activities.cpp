/*
 * Registers the tables of the side activities and computes what their rows can't hold alone. The
 * results depend on the player in MainData::role and on the loaded tables, so both must be in
 * place before these methods run. Nothing is cached: each call works from the present state.
 */
#include "data/seeds/activities.h"

#include "core/calendar.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/mission.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/player/side_game.h"
#include "data/seeds/bad_text.h"
#include "data/seeds/pets.h"
#include "data/seeds/register.h"
#include "data/seeds/rewards.h"

namespace game {

REGISTER_SEED(SD_YellowExchangeFB)
REGISTER_SEED(SD_Yellow)
REGISTER_SEED(SD_Flower)
REGISTER_SEED(SD_FruitOpeningTime)
REGISTER_SEED(SD_FruitItem)
REGISTER_SEED(SD_Fruit)
REGISTER_SEED(SD_MagicSpaceCellFBPrice)
REGISTER_SEED(SD_MagicSpaceNPC)
REGISTER_SEED(SD_MagicSpaceRefreshNPC)
REGISTER_SEED(SD_MagicSpaceItem)
REGISTER_SEED(SD_MagicSpace)
REGISTER_SEED(SD_MeditationItem)
REGISTER_SEED(SD_Meditation)
REGISTER_SEED(SD_MineBuyMineTimes)
REGISTER_SEED(SD_MineItem)
REGISTER_SEED(SD_Mine)
REGISTER_SEED(SD_ActMine)
REGISTER_SEED(SD_EscortRob)
REGISTER_SEED(SD_EscortNPC)
REGISTER_SEED(SD_Escort)
REGISTER_SEED(SD_BreedCellFBPrice)
REGISTER_SEED(SD_Breed)
REGISTER_SEED(SD_LevelRush)
REGISTER_SEED(SD_CaiShenReward)
REGISTER_SEED(SD_CaiShen)
REGISTER_SEED(SD_OnlineReward)

Ref<RE_MineStuff> SD_MineItem::GetMineStuff(const Ref<SD_MineItem>& row) {
  if (!row) return nullptr;
  const Ref<TD_Mine>& mine = MainData::role->myMine;
  auto stuff = New<RE_MineStuff>();
  stuff->id = row->mineId;
  // A row with num 5 gives 10 while isDouble is set, and 5 when it isn't or the player has no mine
  // record.
  stuff->num = mine && mine->isDouble ? row->num * 2 : row->num;
  return stuff;
}

String SD_EscortNPC::Name() const {
  return MainData::GetIdentifyName(Id);
}

int SD_LevelRush::key() const {
  const auto& rows = MainData::sd_allseeds()->LevelRush();
  for (int i = 1; i <= rows.Count(); ++i) {
    // Compares by identity, so a copy of a row isn't found and gets 0. The places run from 1 to
    // Count() inclusive.
    if (rows.Get(i) == this) return i;
  }
  return 0;
}

int SD_LevelRush::type() const {
  constexpr int kOpen = 3;
  const GD_Role& player = *MainData::role;
  const Ref<TD_NoviceLvReward>& taken = player.myNoviceLvReward;
  if (!taken) return 0;
  int place = key();
  int state = place == 1 ? taken->reward1 : place == 2 ? taken->reward2 : place == 3 ? taken->reward3 : 0;
  // The last second still counts. day is widened first so that the product can't overflow an int.
  bool open = MainData::ServerTimeInt() <= player.registerDate + int64_t(day) * kDay;
  // A recorded state other than 0 wins over the deadline; past it, an untouched reward stays 0.
  return state == 0 && open ? kOpen : state;
}

int SD_LevelRush::diamond() const {
  return reward ? reward->Diamond : 0;
}

Ref<SD_Pet> SD_LevelRush::pet() const {
  // The text may list several values: "12,3" gives pet 12.
  auto id = reward ? ParseInt(Split(reward->pet, ',')[0]) : std::nullopt;
  if (id) return RowOf(MainData::sd_allseeds()->pet_map(), *id, "LevelRush.reward.pet");
  ReportBadText("LevelRush", lv, "reward.pet", reward ? reward->pet : String());
  return nullptr;
}

}  // namespace game
