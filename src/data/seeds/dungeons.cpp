/*
 * Turns the packed texts of dungeon rows into lists and maps, and answers what a stage costs,
 * drops, is called and belongs to. ReadEntries is the shared parser; DropDatas and EnemyDatas keep
 * its result inside the row, so Drops and Enemys must be final before the first call. Enemies,
 * difficulties, areas and furnace floors are found through MainData::sd_allseeds(), so those
 * tables have to be loaded by then.
 */
#include "data/seeds/dungeons.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/rows.h"
#include "data/seeds/register.h"
#include "data/seeds/talents.h"

namespace game {

REGISTER_SEED(SD_DunEnemy)
REGISTER_SEED(SD_DunArea)
REGISTER_SEED(SD_DunDungeon)
REGISTER_SEED(SD_DunDiff)
REGISTER_SEED(SD_Dungeon)
REGISTER_SEED(SD_FurnaceDoor)
REGISTER_SEED(SD_Furnace)
REGISTER_SEED(SD_Gate)

// The numbers of each entry of "1,2|3,4"; an entry with fewer is reported and left out.
static std::vector<std::vector<int>> ReadEntries(const String& text, size_t numbers, const char* field) {
  std::vector<std::vector<int>> entries;
  for (std::string_view entry : SplitFilled(text, '|')) {
    std::vector<int> read = SplitInts(entry, ',');
    // The count is a minimum, and numbers beyond it stay in the entry. With a minimum of 2,
    // "101,3|102" keeps {101, 3} and reports "102".
    if (read.size() < numbers) {
      ReportOnce(Concat("Dungeon.", field, ": cannot read \"", entry, "\""));
    } else {
      entries.push_back(std::move(read));
    }
  }
  return entries;
}

std::vector<SD_DunDrop> SD_DunDrop::CreateListFromStr(const String& drops) {
  std::vector<SD_DunDrop> list;
  for (const auto& entry : ReadEntries(drops, 4, "Drops")) {
    // ReadEntries has dropped entries with fewer than four numbers, so these indexes exist.
    // "50,7,1,3" becomes rate 50, sdId 7, min 1, max 3.
    list.push_back({entry[0], entry[1], entry[2], entry[3]});
  }
  return list;
}

const std::vector<SD_DunDrop>& SD_DunDungeon::DropDatas() const {
  // The optional tells "not read yet" from "read, and empty", so a stage without drops is not
  // parsed on every call.
  if (!dropDatas_) dropDatas_ = SD_DunDrop::CreateListFromStr(Drops);
  return *dropDatas_;
}

const Map<int, Ref<SD_DunEnemy>>& SD_DunDungeon::EnemyDatas() const {
  if (enemyDatas_.IsNone()) {
    // Creates the map before filling it, so that a stage whose enemies are all unknown still
    // counts as read.
    enemyDatas_.Ensure();
    const auto& enemies = MainData::sd_allseeds()->dunEnemy_map();
    for (const auto& entry : ReadEntries(Enemys, 2, "Enemys")) {
      // The text has the enemy first and the position second, the reverse of the map: "101,3"
      // stores enemy 101 under key 3. An unknown enemy is skipped without a report.
      if (Ref<SD_DunEnemy> enemy = enemies.Get(entry[0])) enemyDatas_.Set(entry[1], enemy);
    }
  }
  return enemyDatas_;
}

// The difficulty is an index from 0 into dunDiff. When the table or the index is missing, that is
// reported and a new row is returned, so callers can read a field without a null check.
static Ref<SD_DunDiff> Difficulty(int diff) {
  const Ref<SD_Dungeon>& table = MainData::sd_allseeds()->Dungeon();
  if (table && diff >= 0 && diff < table->dunDiff.Count()) return table->dunDiff[diff];
  ReportMissingRow("Dungeon.dunDiff", diff);
  return New<SD_DunDiff>();
}
int SD_DunDungeon::ManaCost(int diff) const {
  return Difficulty(diff)->mana;
}
int SD_DunDungeon::Star3Reward(int diff) const {
  return Difficulty(diff)->star3Reward;
}

String SD_DunDungeon::Name_EX() const {
  return MainData::GetIdentifyName(NameId);
}
String SD_DunDungeon::GetExpString() const {
  return Replace(Lng::GetText("Fight.经验"), "{0}", Exp);
}
String SD_DunDungeon::GetMoJingString() const {
  return Replace(Lng::GetText("Fight.魔晶"), "{0}", YueLi);
}
String SD_DunDungeon::GetMoneyString() const {
  return Replace(Lng::GetText("Fight.金钱"), "{0}", Money);
}
String SD_DunDungeon::GetItemTitleString() const {
  return Lng::GetText("Fight.战利品");
}

String SD_DunDungeon::GetItemString() const {
  std::string text = "<color=#0606c9ff>";
  const auto& stuffs = MainData::sd_allseeds()->GiftStuff_map();
  for (const SD_DunDrop& drop : DropDatas()) {
    // A drop names a GiftStuff row, and that row's giftStuffId leads to the name; sdId itself is
    // not the id of a name. A missing row is reported and the other names still appear.
    if (Ref<SD_GiftStuff> stuff = stuffs.Get(drop.sdId)) {
      AppendTo(text, MainData::GetIdentifyName(stuff->giftStuffId));
      text += ' ';
    } else {
      ReportMissingRow("Dungeon.Drops", drop.sdId);
    }
  }
  return text + "</color>";
}

Ref<SD_DunArea> SD_DunDungeon::GetArea() const {
  return RowOf(MainData::sd_allseeds()->dunArea_map(), AreaId, "Dungeon.AreaId");
}

String SD_DunArea::Name_EX() const {
  return MainData::GetIdentifyName(AreaId);
}
String SD_FurnaceDoor::Name() const {
  return MainData::GetIdentifyName(AreaId);
}

// Goes through the furnace stages and keeps their table order. Without a furnace table the list is
// empty, not null.
List<Ref<SD_DunDungeon>> SD_FurnaceDoor::Floors() const {
  auto floors = List<Ref<SD_DunDungeon>>::NewEmpty();
  if (const Ref<SD_Furnace>& table = MainData::sd_allseeds()->Furnace()) {
    for (const Ref<SD_DunDungeon>& stage : table->furnace) {
      if (stage->AreaId == AreaId) floors.Add(stage);
    }
  }
  return floors;
}

}  // namespace game
