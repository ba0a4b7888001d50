/*
 * Turns the document of design tables into typed rows on demand and builds lookup maps over them.
 * A getter that finds its member still at the default calls Decode, which merges that one key of
 * __lazy into the field and then drops the key. The maps by id go through FindRows, which decodes
 * the table first, so callers need not load anything beforehand. Maps and groups hold references
 * to the same row objects as the tables.
 */
#include "data/seeds/all_seeds.h"

#include "core/reflect/bon_util.h"
#include "data/player/rows.h"
#include "data/seeds/activities.h"
#include "data/seeds/buildings.h"
#include "data/seeds/dungeons.h"
#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_AllSeeds)

// A row that is no document would be none, where every reader expects a row.
static void FillGaps(const ValueType& type, const void* place, const std::string& path) {
  Object* held = type.kind == Kind::List || type.kind == Kind::Ref ? type.get(place) : nullptr;
  if (!held) return;
  // A record leads to its lists and a list to its rows, but lists inside a row are not searched.
  // The path grows on the way, so a gap is reported under a name such as "Dungeon.dunArea".
  if (type.kind == Kind::Ref) {
    for (const Field& field : held->GetType().Fields()) {
      if (field.type->kind == Kind::List)
        FillGaps(*field.type, field.At(*held), Concat(path, ".", field.name));
    }
  } else if (type.element->kind == Kind::Ref) {
    auto& rows = static_cast<ListBase&>(*held);
    for (int i = 0; i < rows.Count(); ++i) {
      if (rows.ObjectAt(i)) continue;
      ReportOnce(Concat("table ", path, ", row ", i, ": no record"));
      // An empty record takes the place, so the rows after it keep their index.
      type.element->set(rows.ItemAt(i), (*type.element->target)->Create());
    }
  }
}

void SD_AllSeeds::Decode(std::string_view name) {
  const BonValue* found = __lazy.IsNone() ? nullptr : __lazy.Find(name);
  if (!found) return;
  const Field& field = *GetType().FindField(name);
  void* place = field.At(*this);
  // Kept for the catch below, which puts it back when the merge throws partway.
  Ref<Object> before = field.type->get ? field.type->get(place) : nullptr;
  try {
    BonUtil::Merge(BonValue(*found), *field.type, place);
  } catch (const BonException& error) {
    field.type->set(place, before.Get());
    // Leaving here skips Forget, so the key stays in the document and the next request tries it
    // again.
    return ReportOnce(Concat("table ", name, ": ", error.what()));
  }
  // Once the key is gone, a table whose value equals the default, such as a number 0, still calls
  // Decode on each request, but Find ends it at once.
  Forget(name);
  FillGaps(*field.type, place, std::string(name));
}

void SD_AllSeeds::UnLazy() {
  // The fields include the maps by id; Decode passes over a name that the document does not have.
  for (const Field& field : GetType().Fields()) Decode(field.name);
}

ListBase* SD_AllSeeds::FindRows(std::string_view path) {
  size_t dot = path.find('.');
  // Without a dot the count is npos and the whole path is the table: "pet" is a list itself, while
  // "Gem.Item" is the list Item in the record Gem.
  std::string_view table = path.substr(0, dot);
  // The field is read directly below, not through its getter, so it has to be decoded here.
  Decode(table);
  const Field& held = *GetType().FindField(table);
  Object* object = held.type->get(held.At(*this));
  if (object && dot != path.npos) {
    const Field& list = *object->GetType().FindField(path.substr(dot + 1));
    object = list.type->get(list.At(*object));
  }
  return static_cast<ListBase*>(object);
}

void SD_AllSeeds::BuildMap(std::string_view name, std::string_view path, std::string_view id) {
  ListBase* rows = FindRows(path);
  if (!rows) return;
  const Field& cache = *GetType().FindField(name);
  // Filled aside and stored only at the end, so a duplicate id never leaves half a map in the
  // cache.
  Ref<Object> made = cache.type->create();
  auto* map = static_cast<MapBase*>(made.Get());
  for (int i = 0; i < rows->Count(); ++i) {
    Object* row = rows->ObjectAt(i);
    if (!row) continue;
    const void* key = row->GetType().FindField(id)->At(*row);
    if (map->FindValue(key)) {
      // The cast relies on the id being an int field, as the int keys of the BY_ID maps require.
      ReportOnce(Concat("table ", path, ": two rows with ", id, " ", *static_cast<const int*>(key)));
      return;
    }
    map->ElementType().set(map->EnsureValue(key), row);
  }
  cache.type->set(cache.At(*this), made.Get());
}

const Map<int, Ref<SD_Building>>& SD_AllSeeds::buidings_map() {
  if (buidings_map_.IsNone()) {
    // Made before the tables are read, so the map counts as built even when they hold no rows.
    buidings_map_.Ensure();
    for (const auto* table : {&habitats(), &buildings(), &farms(), &ornamental(), &roadblock()}) {
      for (const Ref<SD_Building>& row : *table) {
        if (row) buidings_map_.Set(row->bId, row);
      }
    }
  }
  return buidings_map_;
}

const Map<int, Ref<SD_EscortNPC>>& SD_AllSeeds::EscortNPC_map() {
  // While the escort table or its NPC list is none, the map stays none and a later call tries
  // again.
  if (EscortNPC_map_.IsNone() && escort() && escort()->NPC) {
    const auto& ships = escort()->NPC;
    ships.Sort([](const Ref<SD_EscortNPC>& a, const Ref<SD_EscortNPC>& b) { return a->Id < b->Id; });
    EscortNPC_map_.Ensure();
    for (const Ref<SD_EscortNPC>& ship : ships) EscortNPC_map_.Set(ship->Index(), ship);
  }
  return EscortNPC_map_;
}

Map<int, Ref<SD_DunDungeon>> SD_AllSeeds::dunDungeon_map(int diff) {
  switch (diff) {
    case 0:
      return dunDungeon_map_PT();
    case 1:
      return dunDungeon_map_H();
    case 2:
      return dunDungeon_map_M();
  }
  return Map<int, Ref<SD_DunDungeon>>::NewEmpty();
}

const SD_AllSeeds::DungeonGroups& SD_AllSeeds::Group(DungeonGroups& groups,
                                                     List<Ref<SD_DunDungeon>> SD_Dungeon::* rows) {
  // The member pointer chooses the difficulty's list. Nothing is cached until that list exists.
  if (groups.IsNone() && Dungeon() && (*Dungeon()).*rows) {
    groups.Ensure();
    for (const Ref<SD_DunDungeon>& row : (*Dungeon()).*rows) groups[row->AreaId].Ensure().Add(row);
    // Only the new lists of each area are sorted; the dungeon table keeps its own order.
    for (auto [area, dungeons] : groups) {
      dungeons.Sort(
          [](const Ref<SD_DunDungeon>& a, const Ref<SD_DunDungeon>& b) { return a->DunId < b->DunId; });
    }
  }
  return groups;
}
const SD_AllSeeds::DungeonGroups& SD_AllSeeds::dunGroupByArea_map_PT() {
  return Group(dunGroupByArea_map_PT_, &SD_Dungeon::dungeon);
}
const SD_AllSeeds::DungeonGroups& SD_AllSeeds::dunGroupByArea_map_H() {
  return Group(dunGroupByArea_map_H_, &SD_Dungeon::dungeon1);
}
const SD_AllSeeds::DungeonGroups& SD_AllSeeds::dunGroupByArea_map_M() {
  return Group(dunGroupByArea_map_M_, &SD_Dungeon::dungeon2);
}

}  // namespace game
