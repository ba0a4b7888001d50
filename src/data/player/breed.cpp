/*
 * Runs the hatchery's four cells and works out the rewards and prices of the meditation house. The
 * hatchery record keeps numbered fields for each cell; CellAt turns an index into pointers to
 * them, through which the changes write and BreedCellItems builds its list for the screen. The
 * meditation methods read the beads from one text, count their faces and look up the rewards in
 * the table that Rules supplies.
 */
#include "data/player/breed.h"

#include <algorithm>

#include "core/lng.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/activities.h"
#include "data/seeds/pets.h"

namespace game {

REGISTER(BreedCellItem, "kestrin.palu.BreedCellItem")
REGISTER(TD_Breed, "kestrin.palu.data.gs.TD_Breed")
REGISTER(TD_Meditation, "kestrin.palu.data.gs.TD_Meditation")

int BreedCellItem::孵化剩余时间() const {
  return int(hatchedTime - MainData::ServerTime());
}

int BreedCellItem::EggType() const {
  Ref<SD_Pet> seed = MainData::sd_allseeds()->pet_map().Get(petType);
  return seed ? seed->pFamilyId : 0;
}

// The record numbers its cells' fields.
struct TD_Breed::Cell {
  int TD_Breed::*cell, TD_Breed::*cdEndTime, TD_Breed::*status, TD_Breed::*pId, TD_Breed::*pIdParent;
};

// The null beyond the last cell also ends the loop in BreedCellItems, so a fifth cell needs a row
// here and a higher limit below.
const TD_Breed::Cell* TD_Breed::CellAt(int index) {
  using B = TD_Breed;
  static constexpr Cell kCells[] = {
      {&B::cell1, &B::cdEndTime1, &B::status1, &B::pId1, &B::pIdParent1},
      {&B::cell2, &B::cdEndTime2, &B::status2, &B::pId2, &B::pIdParent2},
      {&B::cell3, &B::cdEndTime3, &B::status3, &B::pId3, &B::pIdParent3},
      {&B::cell4, &B::cdEndTime4, &B::status4, &B::pId4, &B::pIdParent4},
  };
  return index >= 0 && index < 4 ? &kCells[index] : nullptr;
}

// The items are fresh copies made on each call: changing one does not change the record, and a
// list taken earlier does not follow later changes.
List<Ref<BreedCellItem>> TD_Breed::BreedCellItems() const {
  auto items = List<Ref<BreedCellItem>>::NewEmpty();
  for (int i = 0; const Cell* at = CellAt(i); ++i) {
    Ref<BreedCellItem> item = New<BreedCellItem>();
    item->index = i;
    item->opened = this->*at->cell != 0;
    item->hasEgg = this->*at->status != 0;
    item->viewed = this->*at->status == 2;
    item->hatchedTime = this->*at->cdEndTime;
    item->parentType = this->*at->pIdParent;
    item->petType = this->*at->pId;
    items.Add(item);
  }
  return items;
}

int TD_Breed::FirstCellOpenedWithoutEggIndex() const {
  for (const Ref<BreedCellItem>& cell : BreedCellItems()) {
    if (cell->opened && !cell->hasEgg) return cell->index;
  }
  return -1;
}

int TD_Breed::CellOpenedCount() const {
  return (cell1 != 0) + (cell2 != 0) + (cell3 != 0) + (cell4 != 0);
}

void TD_Breed::OpenCell(int index) {
  if (const Cell* at = CellAt(index)) this->*at->cell = 1;
}
void TD_Breed::ViewEgg(int index) {
  if (const Cell* at = CellAt(index)) this->*at->status = 2;
}
void TD_Breed::ClearCD(int index) {
  if (const Cell* at = CellAt(index)) this->*at->cdEndTime = 0;
}
// The parent's species stays as it was. Without a breeding table the hatching time is now, so the
// egg can be viewed at once.
void TD_Breed::SetEgg(int index, int pId) {
  const Cell* at = CellAt(index);
  if (!at) return;
  const Ref<SD_Breed>& table = MainData::sd_allseeds()->Breed();
  this->*at->status = 1;
  this->*at->pId = pId;
  this->*at->cdEndTime = MainData::ServerTimeInt() + (table ? table->breedTime : 0);
}
// Just the status is cleared; the species and the hatching time stay behind, so they mean
// something only while hasEgg is true.
void TD_Breed::置空Egg(int index) {
  if (const Cell* at = CellAt(index)) this->*at->status = 0;
}

bool TD_Breed::NeedShowIcon(double) const {
  for (const Ref<BreedCellItem>& cell : BreedCellItems()) {
    // The egg is asked about first, because an empty cell may still carry the past hatching time
    // of its last egg.
    if (cell->hasEgg ? cell->CanView() : cell->opened) return true;
  }
  return false;
}

namespace {

// An empty row stands in for a missing table, so the callers can read its fields without a test.
Ref<SD_Meditation> Rules() {
  const Ref<SD_Meditation>& table = MainData::sd_allseeds()->Meditation();
  return table ? table : New<SD_Meditation>();
}

}  // namespace

int TD_Meditation::meditationCountMax() const {
  return Rules()->Times;
}

// Without beads there is no list at all, rather than an empty one, which is why GetGoodIdearCount
// tests it before counting.
List<int> TD_Meditation::Get冥想转念珠() const {
  if (file.IsEmpty()) return {};
  auto beads = List<int>::NewEmpty();
  beads.Data() = SplitInts(file, '|');
  return beads;
}

int TD_Meditation::GetGoodIdearCount() const {
  List<int> beads = Get冥想转念珠();
  return beads ? int(std::count(beads.Data().begin(), beads.Data().end(), 0)) : 0;
}

// Counts the beads on each face, then asks for the reward of each count. For "2|2|2|5|5|1", face 2
// comes up three times and earns reward3 of Items[2], while two fives and a single one earn
// nothing. Two faces with three beads each would both earn.
List<String> TD_Meditation::GetCurMeditationRewards() const {
  constexpr int kFaces = 6;
  int shown[kFaces] = {};
  int beads = 0;
  for (int face : Get冥想转念珠()) {
    // A face outside 0 to 5 would write past the end of the array.
    if (face < 0 || face >= kFaces) continue;
    ++shown[face];
    ++beads;
  }
  auto rewards = List<String>::NewEmpty();
  Ref<SD_Meditation> rules = Rules();
  for (int face = 0; face < std::min(kFaces, rules->Items.Count()); ++face) {
    String reward = GetMeditationRewardManager(rules->Items[face], shown[face]);
    if (!reward.IsNone()) rewards.Add(reward);
  }
  // The consolation reward needs at least one readable bead, so an empty table earns nothing.
  if (beads > 0 && rewards.Count() == 0) rewards.Add(rules->reward);
  return rewards;
}

String TD_Meditation::GetMeditationRewardManager(const Ref<SD_MeditationItem>& seed, int count) {
  switch (count) {
    case 3:
      return seed->reward3;
    case 4:
      return seed->reward4;
    case 5:
      return seed->reward5;
    case 6:
      return seed->reward6;
    default:
      return {};
  }
}

String TD_Meditation::GetRewardShowText() const {
  List<String> rewards = GetCurMeditationRewards();
  if (rewards.Count() == 0) return {};
  std::string text;
  for (const String& reward : rewards) text += Concat(text.empty() ? "" : " ", GetShowText(reward));
  return text;
}

// Turns "gold|500;soul|20" into the two names followed by +500 and +20, with a space between them.
// Kinds match in any case of letters; an unknown kind or an item without an amount adds no text.
String TD_Meditation::GetShowText(const String& text) {
  static constexpr std::pair<std::string_view, const char*> kNames[] = {
      {"soul", "Main.灵识"}, {"gold", "Main.金币"}, {"yueli", "Main.魔晶"}, {"reputation", "Main.声望"}};
  std::string shown;
  bool first = true;
  for (std::string_view item : Split(text, ';')) {
    if (!first) shown += " ";
    first = false;
    auto parts = Split(item, '|');
    std::string kind = ToLower(parts[0]);
    for (auto [name, key] : kNames) {
      if (kind == name && parts.size() > 1) shown += Concat(Lng::GetText(key), "+", parts[1]);
    }
  }
  return shown;
}

// With 3 free changes, the fourth throw finds changeTimes at 3 and costs ChangeFBPrice; the sixth
// finds it at 5 and costs two spans more. A free count that cannot be read is taken as 0.
int TD_Meditation::GetChangeDiamond() const {
  Ref<SD_Meditation> rules = Rules();
  int paid = changeTimes - ParseInt(rules->FreeChangeTimes).value_or(0);
  return paid < 0 ? 0 : rules->ChangeFBPrice + paid * rules->ChangeFBPriceSpan;
}

int TD_Meditation::GetFreeChangeCount() const {
  return std::max(0, ParseInt(Rules()->FreeChangeTimes).value_or(0) - changeTimes);
}

}  // namespace game
