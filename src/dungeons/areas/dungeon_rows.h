// A dungeon in a list: whether it is open, what the player has won there, who waits inside.
#pragma once

#include "data/seeds/dungeons.h"
#include "engine/draw/text.h"
#include "ui/lists/list_view.h"
#include "ui/pets/pet_icon.h"

namespace game {

class DunArearDunItemData : public ListViewItemDataDirtyable {
  TYPE(DunArearDunItemData, ListViewItemDataDirtyable)
  DunArearDunItemData() = default;
  DunArearDunItemData(const Ref<SD_DunDungeon>& dungeon, int difficulty, int index);
  bool isLock = false;
  bool isTarget = false;  // the one that the player is led to
  Ref<SD_DunDungeon> dunSeed;
  int score = 0;  // stars, up to 3
  int index = 0;
  int DunDiff() const { return _dunDiff; }

 private:
  int _dunDiff = 0;  // 0 normal, 1 elite, 2 legend
};

using DungeonRows = List<Ref<DunArearDunItemData>>;

// In the table's order. A dungeon opens by the tasks, a harder one with the first star of the easier one; and
// each waits until the open one before it has a star. `before`: the stars of the one before the first.
DungeonRows MakeDungeonRows(const List<Ref<SD_DunDungeon>>& dungeons, int difficulty, int before);
DungeonRows RowsOfArea(int areaId, int difficulty);
List<Ref<SD_DunDungeon>> DungeonsOfArea(int areaId, int difficulty);

bool IsOpenDungeon(int dunId);  // or about to open, at normal difficulty
bool IsOpenArea(int areaId);    // a dungeon of it is

// --- on the screen ---

class DunAreaNewPetListItem : public ListRow<SD_Pet> {
  TYPE(DunAreaNewPetListItem, ListViewItem)
  FIELD(icon, Ptr<PetIconUI>);
  void Refresh() override { icon->SetData(data); }
};

class DunAreaNewListItem : public ListRow<DunArearDunItemData> {
  TYPE(DunAreaNewListItem, ListViewItem)
  FIELD(listView_ShowPet, Ptr<ListView>);
  FIELD(dunName, Ptr<Text>);
  FIELD(score, Ptr<StarLevel>);
  FIELD(isNew, Ptr<Node>);
  FIELD(petOrLock, Ptr<ContentSwitcherUI>);
  FIELD(text_Mana, Ptr<Text>);
  FIELD(switcherDiff, Ptr<ContentSwitcherUI>);
  void Refresh() override;
};

}  // namespace game
