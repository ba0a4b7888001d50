// The design tables of the local server: each becomes what its class wants.
#include "server/tables.h"

#include <gtest/gtest.h>

#include <fstream>
#include <set>
#include <sstream>

#include "core/text/split.h"
#include "data/player/enable.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "data/seeds/dragons.h"
#include "data/seeds/dungeons.h"
#include "data/seeds/items.h"
#include "data/seeds/pets.h"
#include "data/seeds/rewards.h"
#include "data/seeds/server_config.h"
#include "data/seeds/skills.h"
#include "data/seeds/social.h"
#include "data/seeds/talents.h"
#include "data/seeds/tasks.h"
#include "data/seeds/vip.h"
#include "data_seeds_check.h"
#include "kit/kit.h"
#include "places.h"

namespace game {
namespace {

// Table names and field names have to match exactly, since each table is looked up as a field of
// SD_AllSeeds. Faults are gathered over all tables and reported at the end, so one run shows the
// whole list.
TEST(Tables, FitTheirClasses) {
  BonDocument tables = server::ReadTables(SOURCE_DIR "/server/tables");
  std::vector<std::string> faults;
  const Type& type = TypeOf<SD_AllSeeds>();
  for (const BonElement& table : tables) {
    const Field* field = type.FindField(table.name);
    if (!field) {
      faults.push_back(table.name.str() + ": no such table");
      // Without a field there is no type to compare with, and the call below would follow a null
      // pointer.
      continue;
    }
    FindFaults(table.value, *field->type, table.name.str(), faults);
  }
  for (const std::string& fault : faults) ADD_FAILURE() << fault;
}

// The descriptions are written by hand beside the numbers they quote, so a change to a level's
// yield or to a forge row has to be made in bDesc too.
TEST(Tables, BuildingsSayWhatTheirLevelsBring) {
  BonDocument tables = server::ReadTables(SOURCE_DIR "/server/tables");
  // Cuts one level's text out of bDesc. In "||2级：产量 120%||3级：产量 140%", level 2 gives "产量 120%".
  // The search for the closing bars starts at + 2, past the section's own opening bars. For the
  // last section it finds nothing, and the huge length that results makes substr run to the end of
  // the text. A level without a section gives an empty string.
  auto line = [](const BonDocument& building, int level) {
    std::string text = building.GetString("bDesc").str(), start = Concat("||", level, "级：");
    size_t at = text.find(start);
    return at == std::string::npos
               ? ""
               : text.substr(at + start.size(), text.find("||", at + 2) - at - start.size());
  };
  for (const BonValue& field : tables["farms"].AsBonArray()) {
    for (int level = 2; level <= 5; ++level) {
      // The seventh comma part of an upgrade text is the yield the description has to quote. A
      // text with fewer parts makes at(6) throw, which fails the test as well.
      auto step = Split(field[Concat("upLevel", level)].AsString().view(), ',');
      EXPECT_EQ(line(field.AsBonDocument(), level), Concat("产量 ", step.at(6), "%")) << field["bId"].AsInt();
    }
  }
  std::map<int, std::string> names;
  for (const BonValue& row : tables["Identify"].AsBonArray())
    names[row["id"].AsInt()] = row["name"].AsString().str();
  for (const BonValue& building : tables["buildings"].AsBonArray()) {
    if (building["bId"].AsInt() != Building_铁匠铺) continue;
    // A forge row names an artifact and the building level that brings it. The name only has to
    // occur somewhere in that level's text, so one level can list several artifacts.
    for (const BonValue& row : tables["Artifacts"]["Forge"].AsBonArray())
      EXPECT_NE(line(building.AsBonDocument(), row["bLv"].AsInt()).find(names[row["id"].AsInt()]),
                std::string::npos)
          << row["id"].AsInt();
  }
}

TEST(Tables, ConfigurationFitsItsClass) {
  std::ifstream file(SOURCE_DIR "/server/config.json");
  std::stringstream text;
  text << file.rdbuf();
  std::vector<std::string> faults;
  BonDocument config = BonDocument::FromJsonString(text.str());
  for (const BonElement& entry : config) {
    if (entry.name == "client") continue;  // the client's version, asked for before these are read
    const Field* field = TypeOf<SD_AllSeeds2>().FindField(entry.name);
    // The field is used on the next line, so an unknown entry has to end the test here instead of
    // being collected like the other faults.
    ASSERT_TRUE(field) << entry.name.str();
    FindFaults(entry.value, *field->type, entry.name.str(), faults);
  }
  for (const std::string& fault : faults) ADD_FAILURE() << fault;

  // What the client waits for, each with a price for going on at once.
  std::set<std::string> waits;
  for (const BonValue& row : config.GetBonArray("TimeFBPrice"))
    waits.insert(row.AsBonDocument().GetString("type").str());
  // Only the presence of these kinds is asked for; further rows in TimeFBPrice do no harm.
  for (const char* type : {"build", "feed", "radar", "arena", "hunt", "plant", "trade", "rob", "escort",
                           "magicspace", "mine", "breed", "treasure", "pettrade"})
    EXPECT_TRUE(waits.contains(type)) << type;
}

// Each call reads the folder again into a new object, so tests don't see one another's seeds.
Ref<SD_AllSeeds> Seeds() {
  auto seeds = New<SD_AllSeeds>();
  seeds->__lazy = server::ReadTables(SOURCE_DIR "/server/tables");
  return seeds;
}

// Takes a path below the source content folder, without its ending: "Village/Building/4001" stands
// for content/Village/Building/4001.prefab.
bool HasTemplate(const std::string& path) {
  return std::filesystem::exists(Concat(SOURCE_DIR "/content/", path, ".prefab"));
}

TEST(Tables, BuildingsAreWhole) {
  auto seeds = Seeds();
  const auto& buildings = seeds->buidings_map();
  // The joined map holds one entry for an id, while the five lists keep their rows. If two of ten
  // rows share an id, the lists add up to 10 and the map to 9.
  size_t rows = 0;
  for (const auto& list :
       {seeds->habitats(), seeds->buildings(), seeds->farms(), seeds->ornamental(), seeds->roadblock()})
    rows += list.Count();
  EXPECT_EQ(rows, buildings.Count()) << "two buildings with one id";

  for (const auto& [id, row] : buildings) {
    SCOPED_TRACE(id);
    EXPECT_TRUE(seeds->identify_map().Has(id)) << "no name";
    EXPECT_TRUE(HasTemplate(Concat("Village/Building/", row->bSkinId)));
    EXPECT_TRUE(HasTemplate(Concat("Village/Building/Icon/", row->bSkinId)));
    // Index 0 is the step to level 2, hence next - 2 below. The array ends with the step to level
    // 6, so maxLevel may not exceed 6 unless a further upLevel field is added here.
    const String* steps[] = {&row->upLevel2, &row->upLevel3, &row->upLevel4, &row->upLevel5, &row->upLevel6};
    // For this type upLevel2 is not a list of needs but the id of another building. It may be
    // empty; a text that is no number is looked up as id 0.
    if (row->bType == 5) {  // a fence
      if (!row->upLevel2.IsEmpty()) {
        EXPECT_TRUE(buildings.Has(ParseInt(row->upLevel2).value_or(0))) << row->upLevel2.view();
      }
      continue;
    }
    // The player level a step needs may stay the same but not fall, beginning with the level of
    // the building itself. With level 3, needs of 3, 5, 5 pass, while 3, 5, 4 fail at the step to
    // level 4.
    int level = row->level;
    for (int next = 2; next <= row->maxLevel; ++next) {
      BuildLevelUpNeed need;
      // Construct fills need from the text, so it has to run before needPlayerLevel is read.
      EXPECT_TRUE(need.Construct(*steps[next - 2])) << "level " << next;
      EXPECT_GE(need.needPlayerLevel, level) << "level " << next;
      level = need.needPlayerLevel;
    }
  }
}

TEST(Tables, CropsGrowAndPetsHaveHomes) {
  auto seeds = Seeds();
  for (const auto& crop : seeds->crops()) {
    EXPECT_TRUE(HasTemplate(Concat("Village/Building/", crop->cId)));
    EXPECT_TRUE(seeds->identify_map().Has(crop->cId)) << crop->cId;
  }
  // Only habitats that are online count as homes. Taking the last one of a race offline makes this
  // fail for each species of that race.
  std::set<int> races;
  for (const auto& habitat : seeds->habitats()) {
    if (habitat->isOnline) races.insert(habitat->petRace);
  }
  for (const auto& pet : seeds->pet()) EXPECT_TRUE(races.contains(pet->pFamilyId)) << pet->pId;
}

// Pictures are looked for in the build folder, not in the sources as templates are, so the content
// has to be built before these tests run. The path below content is lowered first:
// "UI/PetIcon/10101" becomes ui/peticon/10101.png, which matters where file names are
// case-sensitive.
bool HasPicture(const std::string& path) {
  return std::filesystem::exists(Concat(BUILD_DIR "/content/", ToLower(path), ".png"));
}

// What one list of stages names: areas, species, enemies, items.
void CheckStages(SD_AllSeeds& seeds, const List<Ref<SD_DunDungeon>>& stages,
                 const List<Ref<SD_DunEnemy>>& enemies) {
  // Filled from the enemies before the stages are walked, because the stages refer to enemies by
  // these ids.
  std::set<int> known;
  for (const auto& enemy : enemies) {
    SCOPED_TRACE(enemy->EnemyId);
    EXPECT_TRUE(known.insert(enemy->EnemyId).second) << "twice";
    EXPECT_TRUE(seeds.pet_map().Has(enemy->pId));
    EXPECT_TRUE(seeds.skill_map().Has(enemy->JueZhaoId));
  }
  // An empty list would pass the loop below without a single check.
  EXPECT_GT(stages.Count(), 0);
  for (const auto& stage : stages) {
    SCOPED_TRACE(stage->DunId);
    // The last two digits of a stage's id number it within its area: 30102 / 100 is 301.
    EXPECT_EQ(stage->DunId / 100, stage->AreaId);
    EXPECT_TRUE(seeds.identify_map().Has(stage->NameId)) << "no name";
    EXPECT_TRUE(seeds.pet_map().Has(stage->HeroId));
    // Begun anew for each stage, since places only have to differ within one fight.
    std::set<int> places;
    for (std::string_view text : Split(stage->Enemys, '|')) {
      auto enemy = SplitInts(text, ',');
      // Both numbers are read below. A failure leaves this function at once, so the remaining
      // stages of this list go unchecked, but the caller carries on with its next list.
      ASSERT_EQ(enemy.size(), 2u) << text;
      EXPECT_TRUE(known.contains(enemy[0])) << text;
      // Places run from 0 to 8. The insert comes last and gives false when another enemy of the
      // stage already stands there: "5001,4|5002,4" fails at its second piece.
      EXPECT_TRUE(enemy[1] >= 0 && enemy[1] < 9 && places.insert(enemy[1]).second) << text;
    }
    for (const SD_DunDrop& drop : SD_DunDrop::CreateListFromStr(stage->Drops)) {
      EXPECT_TRUE(seeds.GiftStuff_map().Has(drop.sdId)) << drop.sdId;
      EXPECT_LE(drop.min, drop.max);
    }
  }
}

TEST(Tables, StagesAreWhole) {
  auto seeds = Seeds();
  auto dungeons = seeds->Dungeon();
  // The three lists of dungeon stages share one list of enemies, whereas the furnace and the gate
  // below bring their own.
  for (const auto& stages : {dungeons->dungeon, dungeons->dungeon1, dungeons->dungeon2}) {
    CheckStages(*seeds, stages, dungeons->dunEnemy);
    for (const auto& stage : stages) EXPECT_TRUE(seeds->dunArea_map().Has(stage->AreaId)) << stage->DunId;
  }
  for (const auto& area : dungeons->dunArea) {
    EXPECT_TRUE(seeds->identify_map().Has(area->AreaId)) << area->AreaId;
    EXPECT_TRUE(HasPicture(Concat("UI/FightBgs/", area->AreaId))) << area->AreaId;
  }
  CheckStages(*seeds, seeds->Furnace()->furnace, seeds->Furnace()->furnaceEnemy);
  CheckStages(*seeds, seeds->gate()->dun, seeds->gate()->enemy);
  // A door leads to stage 1 of its area, so area 301 needs stage 30101.
  for (const auto& door : seeds->Furnace()->furnaceDoor)
    EXPECT_TRUE(seeds->furnaceDungeon_map().Has(door->AreaId * 100 + 1)) << door->AreaId;
}

// The rows of a list or map: "pet", "Gem.Item".
std::vector<BonDocument> Rows(const BonDocument& tables, std::string_view path) {
  // Without a dot the first substr takes the whole path and the second lookup is skipped. With
  // "Gem.Item" the table Gem is found first, then Item inside it.
  size_t dot = path.find('.');
  const BonValue* found = tables.Find(path.substr(0, dot));
  if (found && dot != path.npos) found = found->AsBonDocument().Find(path.substr(dot + 1));
  std::vector<BonDocument> rows;
  // Rows may stand in an array or under keys in a document; the keys are dropped. A path that
  // leads nowhere gives no rows, which the test below reports as an empty list.
  if (found && found->IsBonArray()) {
    for (const BonValue& row : found->AsBonArray()) rows.push_back(row.AsBonDocument());
  } else if (found) {
    for (const BonElement& row : found->AsBonDocument()) rows.push_back(row.value.AsBonDocument());
  }
  return rows;
}

// Goes through the raw tables and not the seeds' maps, because a map keyed by id could no longer
// show that an id came twice. The seeds serve only to look up names.
TEST(Tables, IdsAreUniqueAndCanBeSeen) {
  struct {
    const char *rows, *id;
    // With 0 the name stands under the row's own id. With 50100, as for GiftColor, colour 3 is
    // named by entry 50103. Below zero no name is asked for.
    int nameFrom = -1;  // its name is that of id + nameFrom
    std::vector<const char*> pictures = {};
  } lists[] = {
      {"pet", "pId", 0, {"UI/PetIcon/"}},
      {"petfamily", "pFamilyId", 0},
      {"petLevel", "pLevel"},
      {"petUpStar", "rare"},
      {"Skill", "skillId", 0},
      {"bdskill", "bdsId", 0},
      {"Contract", "contractId", 0},
      {"roleSkill", "Id", 0, {"UI/RoleSkillIcon/"}},
      {"Tech", "techId", 0, {"UI/TechIcon/"}},
      {"GiftStuff", "giftStuffId", 0, {"UI/GiftStuffIcon/"}},
      {"GiftColor", "Color", 50100},
      {"GiftLevel", "gLevel"},
      {"Gift.Formula", "color", 50100},
      {"Identify", "id"},
      {"NPC", "npcId", 0, {"UI/NPC/"}},
      {"Nation", "nationId"},
      {"VipPrivilege", "vipLevel"},
      {"DailyTarget.items", "index"},
      {"DailyTarget.reward", "index"},
      {"Mission.MissionAchievement", "mId"},
      {"ladder", "ladderId", 0},
      {"ladderLeague", "ladderId", 0},
      {"escort.NPC", "Id", 0},
      {"MagicSpace.NPC", "Id", 0},
      {"MagicSpace.Items", "id"},
      {"MagicSpace.CellFBPrice", "index"},
      {"Breed.CellFBPrice", "index"},
      {"Meditation.Items", "Id"},
      {"Mine.Item", "mineId", 0, {"UI/GiftStuffIcon/"}},
      {"Fruit.Item", "fruitId"},
      {"Worship.Items", "wId"},
      {"dragon_venation", "vId"},
      {"dragon_evolution", "pId", 0},
      {"dragon_clone", "pId", 0},
  };
  BonDocument tables = server::ReadTables(SOURCE_DIR "/server/tables");
  auto seeds = Seeds();
  for (const auto& list : lists) {
    SCOPED_TRACE(list.rows);
    std::set<int> ids;
    for (const BonDocument& row : Rows(tables, list.rows)) {
      int id = row.GetInt(list.id);
      EXPECT_TRUE(ids.insert(id).second) << id << " twice";
      EXPECT_TRUE(list.nameFrom < 0 || seeds->identify_map().Has(id + list.nameFrom)) << id << ": no name";
      for (const char* folder : list.pictures) EXPECT_TRUE(HasPicture(Concat(folder, id))) << folder << id;
    }
    // Catches a misspelt path in the list above, which would otherwise check nothing and pass.
    EXPECT_FALSE(ids.empty());
  }
}

// Every reward in any table, wherever it stands.
void CheckRewards(SD_AllSeeds& seeds, const BonValue& value, const ValueType& type) {
  // Walks a value side by side with its declared type, since the raw documents don't say which
  // class they belong to. Arrays and maps hand on their element type, records the type of the
  // field.
  if (value.IsBonArray()) {
    for (const BonValue& item : value.AsBonArray()) CheckRewards(seeds, item, *type.element);
  } else if (value.IsBonDocument()) {
    const Type* record = type.kind == Kind::Ref ? *type.target : nullptr;
    for (const BonElement& entry : value.AsBonDocument()) {
      SCOPED_TRACE(entry.name.str());
      // The field is used without a check, so a record may hold only names its class knows.
      // Entries are descended into before they are judged, which reaches rewards nested at any
      // depth.
      CheckRewards(seeds, entry.value, record ? *record->FindField(entry.name)->type : *type.element);
      bool isList = entry.name == "pet" || entry.name == "stuff" || entry.name == "gem";
      // The same names may mean something else in other classes, so only fields of SD_Reward
      // itself are judged, and only when they are written as text.
      if (record != &TypeOf<SD_Reward>() || !isList || !entry.value.IsString()) continue;
      int id = SplitInts(entry.value.AsString(), ',').at(0);
      // Each of these three lines bites for its own name and passes for the other two. The id is
      // the first comma part: "10101,1" asks for species 10101.
      EXPECT_TRUE(entry.name != "pet" || seeds.pet_map().Has(id)) << id;
      EXPECT_TRUE(entry.name != "stuff" || seeds.GiftStuff_map().Has(id)) << id;
      EXPECT_TRUE(entry.name != "gem" || seeds.gem_map().Has(id)) << id;
    }
  }
}

TEST(Tables, RewardsAndMaterialsExist) {
  auto seeds = Seeds();
  for (const BonElement& table : server::ReadTables(SOURCE_DIR "/server/tables")) {
    SCOPED_TRACE(table.name.str());
    CheckRewards(*seeds, table.value, *TypeOf<SD_AllSeeds>().FindField(table.name)->type);
  }
  // vipReward is a text that has to be parsed first, so the walk above doesn't recognise the pets
  // in it.
  for (const auto& row : seeds->VipPrivilege()) {
    for (const String& pet : SD_Reward().GetPetRewardList(row->vipReward))
      EXPECT_TRUE(seeds->pet_map().Has(SplitInts(pet, ',').at(0))) << row->vipLevel;
  }
  for (const auto& row : seeds->Gift()->Formula) {
    for (const char* key : {"HP", "PG", "PF", "FG", "FF", "JG", "JF"}) {
      // Colours below ten are padded to two digits: colour 3 with HP is 03HP, colour 12 is 12HP.
      EXPECT_TRUE(HasPicture(Concat("UI/GiftIcon/", row->color < 10 ? "0" : "", row->color, key)))
          << row->color << key;
      for (const auto& item : row->GetStuffs(key).材料)
        EXPECT_TRUE(seeds->GiftStuff_map().Has(item.id)) << item.id;
    }
  }
  for (const auto& [id, boss] : seeds->gboss()->gboss_bosses) {
    EXPECT_TRUE(seeds->pet_map().Has(boss->res_id)) << id;
    EXPECT_TRUE(seeds->skill_map().Has(boss->JueZhaoId)) << id;
  }
}

TEST(Tables, DragonsCanGrow) {
  auto seeds = Seeds();
  for (const auto& row : seeds->dragon_evolution()) {
    SCOPED_TRACE(row->pId);
    // The next stage of a dragon has the following id, and its age has to be one higher. Both
    // species must be there before their ages are compared.
    ASSERT_TRUE(seeds->pet_map().Has(row->pId) && seeds->pet_map().Has(row->pId + 1));
    EXPECT_EQ(seeds->pet_map()[row->pId + 1]->age, seeds->pet_map()[row->pId]->age + 1);
  }
  for (const auto& row : seeds->dragon_clone()) {
    SCOPED_TRACE(row->formula.view());
    auto parts = Split(row->formula, '|');
    ASSERT_EQ(parts.size(), 4u);
    // The parents follow the colon of the first part. Without a colon find gives npos, and npos +
    // 1 wraps to 0, so the whole part is read.
    for (int parent : SplitInts(parts[0].substr(parts[0].find(':') + 1), ','))
      EXPECT_TRUE(seeds->pet_map().Has(parent)) << parent;
    for (int i : {1, 2}) EXPECT_TRUE(seeds->GiftStuff_map().Has(SplitInts(parts[size_t(i)], ':').at(0)));
  }
  for (const auto& dragon : seeds->pet()) {
    if (!dragon->IsDragon()) continue;
    SCOPED_TRACE(dragon->pId);
    EXPECT_TRUE(seeds->GiftStuff_map().Has(dragon->Get血脉ID()));
    for (const auto& node : seeds->dragon_venation()) {
      auto gain = node->Get职业对应的增值对像(dragon->ZhiYeId, nullptr);
      // value1 counts from one. For JueZhao, 1 means the dragon's own skill and 3 the skill two
      // ids further on. For BeiDong it must not exceed the number of skills the dragon lists. Any
      // other key has to yield a text different from the one that reports an unknown field.
      if (gain->key == "JueZhao")
        EXPECT_TRUE(seeds->skill_map().Has(dragon->JueZhaoId + gain->value1 - 1)) << node->vId;
      else if (gain->key == "BeiDong")
        EXPECT_GE(SplitInts(dragon->BeiDong, ',').size(), size_t(gain->value1)) << node->vId;
      else
        EXPECT_NE(gain->GetText(), "无法识别的字段") << node->vId;
    }
  }
}

// Tasks name other things in short texts: "60012;building:2001", "dungeon:30101,30102".
struct TaskTexts {
  SD_AllSeeds& seeds;
  // Has to hold the ids of all tasks before Check runs, since a task may name one that stands
  // further down.
  std::set<int> tasks;
  Enable features;

  void Check(const String& texts) {
    for (std::string_view text : SplitFilled(texts, ';')) {
      size_t colon = text.find(':');
      if (colon == text.npos) {
        // A piece without a colon is the id of a task. One that isn't a number passes unchecked.
        auto task = ParseInt(text);
        EXPECT_TRUE(!task || tasks.contains(*task)) << text;
        continue;
      }
      std::string_view kind = text.substr(0, colon), rest = text.substr(colon + 1);
      // Only the first number names a thing; what follows it are amounts or levels. "2001|5|2"
      // gives 2001.
      int first = ParseInt(rest.substr(0, rest.find_first_of("|,"))).value_or(0);
      EXPECT_TRUE(kind != "building" || seeds.buidings_map().Has(first)) << text;
      // A species may be left out, as in "pet:|9|5", and then there is nothing to look up.
      EXPECT_TRUE(kind != "pet" || rest[0] == '|' || seeds.pet_map().Has(first)) << text;
      EXPECT_TRUE(kind != "stuff" || seeds.GiftStuff_map().Has(first)) << text;
      if (kind == "dungeon" || kind == "Dungeon") {
        for (int id : SplitInts(rest, ',')) EXPECT_TRUE(seeds.dunDungeon_map_PT().Has(id)) << text;
      }
    }
  }
  // Only the part before the colon names the feature, so "trade:0" is looked up as "trade".
  // Dungeon is followed by stages and goes through Check with its whole text. No feature at all is
  // fine.
  void CheckFeature(const String& text) {
    std::string_view name = text.view().substr(0, text.view().find(':'));
    if (name == "Dungeon") return Check(text);
    EXPECT_TRUE(name.empty() || features.GetEnableInfoByName(name)) << name;
  }
  void CheckSpeakers(std::string_view dialogue) {
    // Each round cuts the text off behind the mark it found, so the search moves forward and ends.
    // "${501}再见" leaves "501}再见", and the number up to the bar or brace is speaker 501. A mark
    // without a number counts as speaker 0.
    for (size_t mark; (mark = dialogue.find("${")) != dialogue.npos;) {
      dialogue = dialogue.substr(mark + 2);
      CheckSpeaker(ParseInt(dialogue.substr(0, dialogue.find_first_of("|}"))).value_or(0));
    }
  }
  void CheckSpeaker(int id) {
    EXPECT_TRUE(seeds.identify_map().Has(id) && HasPicture(Concat("UI/NPC/", id))) << id;
  }
};

TEST(Tables, TasksNameWhatThereIs) {
  auto seeds = Seeds();
  auto all = seeds->Mission();
  TaskTexts texts{*seeds, {}, {}};
  // Both loops fill one set, so an id may not be used by a task and a lesson at once.
  for (const auto& row : all->Mission) EXPECT_TRUE(texts.tasks.insert(row->mId).second) << row->mId;
  for (const auto& row : all->MissionGuide) EXPECT_TRUE(texts.tasks.insert(row->mId).second) << row->mId;
  for (const auto& row : all->Mission) {
    SCOPED_TRACE(row->mId);
    texts.CheckSpeaker(row->npcId);
    for (const auto& text : {row->parent, row->condition, row->reward}) texts.Check(text);
    texts.CheckFeature(row->enable);
    for (const auto& text : {row->dialog, row->dialogEnd, row->Dundialog, row->DunDialogEnd})
      texts.CheckSpeakers(text);
  }
  for (const auto& row : all->MissionGuide) {
    SCOPED_TRACE(row->mId);
    texts.Check(row->parent);
    texts.Check(row->reward);
    texts.CheckFeature(row->enable);
    texts.CheckSpeakers(row->dialog);
  }
}

// Whoever is told 「来，我教你第一门奇术。」 is taught it right then, and for the first time.
TEST(Tables, LessonsOfABuildingWaitForItsTask) {
  auto all = Seeds()->Mission();
  int lessons = 0;
  for (const auto& task : all->Mission) {
    // A lesson that waits for the same building as a task must wait for the task too. With task
    // 60012 asking for building:2001, the lesson's parent has to hold both, as in
    // "60012;building:2001".
    if (!task->condition.view().starts_with("building:")) continue;
    for (const auto& lesson : all->MissionGuide) {
      if (!HasPiece(lesson->parent, ';', task->condition)) continue;
      EXPECT_TRUE(HasPiece(lesson->parent, ';', Concat(task->mId))) << lesson->mId;
      ++lessons;
    }
  }
  // Keeps the test from passing when no lesson matches, for instance after the texts change their
  // form.
  EXPECT_GE(lessons, 5);
}

TEST(Tables, SayWhereTheyAreBroken) {
  auto folder = std::filesystem::temp_directory_path() / "island_tables_test";
  std::filesystem::create_directories(folder);
  // The stream is a temporary, so the file is flushed and closed at the end of this statement,
  // before it is read.
  std::ofstream(folder / "pet.txt") << "pId  pName\n\n1  小火龙\n2\n";
  try {
    server::ReadTables(folder);
    ADD_FAILURE() << "read a row without all its columns";
  } catch (const std::runtime_error& error) {
    // Lines are counted as they stand in the file, from one and with the empty one: the header is
    // 1, the good row 3 and the short row 4.
    EXPECT_STREQ(error.what(), "pet.txt:4: 1 columns, not 2");
  }
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace game
