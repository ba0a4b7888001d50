/*
 * Turns the dungeon tables and the player's scores into rows with stars and locks, which the
 * screens and the search for a task's goal share. RowsOfArea finds out how the area before ended
 * and passes that to MakeDungeonRows, which carries the stars along from row to row. The list item
 * then draws one row and the enemies in it.
 */
#include "dungeons/areas/dungeon_rows.h"

#include "core/main_data.h"
#include "data/player/dungeon.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(DunArearDunItemData, "DunArearDunItemData")
REGISTER(DunAreaNewPetListItem, "DunAreaNewPetListItem")
REGISTER(DunAreaNewListItem, "DunAreaNewListItem")

static int StarsOf(int dunId, int difficulty) {
  Ref<TD_DungeonScore> won = MainData::role->GetMyDungeonScores_Ex(difficulty).Get(dunId);
  // A dungeon without a score record counts as 0 stars.
  return won ? won->score : 0;
}

DunArearDunItemData::DunArearDunItemData(const Ref<SD_DunDungeon>& dungeon, int difficulty, int index)
    : dunSeed(dungeon), score(StarsOf(dungeon->DunId, difficulty)), index(index), _dunDiff(difficulty) {
  SetDirty(true);
}

bool IsOpenDungeon(int dunId) {
  GD_Role& me = *MainData::role;
  return me.openFuBens().contains(dunId) || me.preOpenFuBens().contains(dunId);
}

bool IsOpenArea(int areaId) {
  for (const Ref<SD_DunDungeon>& dungeon : DungeonsOfArea(areaId, 0)) {
    if (IsOpenDungeon(dungeon->DunId)) return true;
  }
  return false;
}

DungeonRows MakeDungeonRows(const List<Ref<SD_DunDungeon>>& dungeons, int difficulty, int before) {
  auto rows = DungeonRows::NewEmpty();
  for (const Ref<SD_DunDungeon>& dungeon : dungeons) {
    auto row = New<DunArearDunItemData>(dungeon, difficulty, rows.Count());
    int id = dungeon->DunId;
    bool isOpen = difficulty == 0 ? IsOpenDungeon(id) : StarsOf(id, difficulty - 1) > 0;
    // A closed dungeon is locked but leaves `before` alone. Take A open with 2 stars, B closed, C
    // open with none, D open: A is free, B locked, C free thanks to A's 2, and D locked by C's 0.
    row->isLock = !isOpen || before == 0;
    if (isOpen) before = row->score;
    rows.Add(row);
  }
  return rows;
}

List<Ref<SD_DunDungeon>> DungeonsOfArea(int areaId, int difficulty) {
  SD_AllSeeds& seeds = *MainData::sd_allseeds();
  const auto& areas = difficulty == 0   ? seeds.dunGroupByArea_map_PT()
                      : difficulty == 1 ? seeds.dunGroupByArea_map_H()
                                        : seeds.dunGroupByArea_map_M();
  return areas.Get(areaId);
}

DungeonRows RowsOfArea(int areaId, int difficulty) {
  constexpr int kFirstArea = 301;
  int before = 3;
  // Elite and legend run on across areas: the first row of 302 waits for a star in the last
  // dungeon of 301. If the area before has no dungeons, the 0 locks the first row. At normal
  // difficulty the chain starts afresh in each area.
  if (difficulty > 0 && areaId > kFirstArea) {
    auto last = DungeonsOfArea(areaId - 1, difficulty);
    before = last.Count() > 0 ? StarsOf(last[last.Count() - 1]->DunId, difficulty) : 0;
  }
  return MakeDungeonRows(DungeonsOfArea(areaId, difficulty), difficulty, before);
}

void DunAreaNewListItem::Refresh() {
  Owner().SetName(Concat(data->dunSeed->DunId));  // the guide looks for it
  dunName->SetText(Concat(data->index + 1, ". ", data->dunSeed->Name_EX()));
  score->SetStar(data->score);
  ShowPart(isNew, data->isTarget);
  if (switcherDiff) switcherDiff->SetIdx(data->DunDiff());
  petOrLock->SetIdx(data->isLock ? 1 : 0);
  text_Mana->SetText(Concat(data->dunSeed->ManaCost(data->DunDiff())));
  auto enemies = List<Ref<SD_Pet>>::NewEmpty();
  for (auto [place, enemy] : data->dunSeed->EnemyDatas()) {
    Ref<SD_Pet> species = MainData::sd_allseeds()->pet_map().Get(enemy->pId);
    // Each species is shown once, however many of it wait inside; an id without a species is
    // passed over.
    if (species && !enemies.Contains(species)) enemies.Add(species);
  }
  listView_ShowPet->SetDataSource(enemies);
}

}  // namespace game
