/*
 * Finds which decorations and habitats stand close enough to affect each other, and the percentage
 * a habitat gains. A building's rectangle is grown by one cell and tested for overlap, among the
 * buildings in the village view if there is one, else among the player's records.
 * refreshAllDenRate writes the sums into the records, where the income estimate reads them.
 * getBuidMoveParam turns the same neighbours into entries for a request.
 */
#include "village/buildings/influence.h"

#include <cmath>
#include <set>

#include "core/main_data.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

// A record without a seed row counts as kind 0.
int KindOf(const TD_Building& build) {
  Ref<SD_Building> seed = build.GetSeed();
  return seed ? seed->bType : 0;
}

// With a ring of one cell around it.
Rect Grown(const TD_Building& build, int gx, int gy) {
  // A 2x2 building at (4, 5) gives {3, 4, 4, 4}, which covers x from 3 to 7 and y from 4 to 8.
  Vec2 size = build.GetSize();
  return {float(gx - 1), float(gy - 1), size.x + 2, size.y + 2};
}

Influmybuilding::Neighbours Around(const TD_Building& build, int gx, int gy, int kind) {
  auto found = Influmybuilding::Neighbours::NewEmpty();
  Rect area = Grown(build, gx, gy);
  for (BuildingLogic* other : FarmWorldView::instance->Buildings()) {
    const Ref<TD_Building>& record = other->buildingInfo;
    // Skips what isn't on the ground, and an mybId that was already found.
    if (other->Kind() != kind || !other->isOnTheGround || found.Has(record->mybId)) continue;
    if (Influmybuilding::IsRectTouchRect(record->GetGridRect(), area)) found.Set(record->mybId, record);
  }
  return found;
}

// The same search without a view: it goes by the kind and place in the player's records.
Influmybuilding::Neighbours InRecords(const TD_Building& build, int gx, int gy, int kind) {
  auto found = Influmybuilding::Neighbours::NewEmpty();
  Rect area = Grown(build, gx, gy);
  for (auto [id, record] : MainData::role->mybuildings) {
    if (KindOf(*record) == kind && Influmybuilding::IsRectTouchRect(record->GetGridRect(), area)) {
      found.Set(record->mybId, record);
    }
  }
  return found;
}

// One habitat with the ids of the decorations around that cell, joined like "12,15". `around`
// stays unset when there are none.
Ref<RE_Building> Entry(const TD_Building& habitat, int gx, int gy) {
  auto entry = New<RE_Building>();
  entry->mybId = habitat.mybId;
  std::string around;
  for (auto [id, ornament] : Influmybuilding::getOrnaments(habitat, gx, gy)) {
    around += Concat(around.empty() ? "" : ",", id);
  }
  if (!around.empty()) entry->around = around;
  return entry;
}

}  // namespace

bool Influmybuilding::IsRectTouchRect(const Rect& ra, const Rect& rb) {
  Vec2 way = ra.Centre() - rb.Centre();
  // Strictly less, so a shared edge doesn't count. An area from x 3 to 7 meets a one-cell
  // decoration at 6 (centres 1.5 apart, limit 2.5) but not one at 7 (2.5 apart).
  return std::abs(way.x) < (ra.w + rb.w) * 0.5f && std::abs(way.y) < (ra.h + rb.h) * 0.5f;
}

int Influmybuilding::getDenInfluRatio(const TD_Building& build, int gx, int gy) {
  if (KindOf(build) != Building_Type_巢穴) return 0;
  Rect area = Grown(build, gx, gy);
  std::set<int> counted;
  int sum = 0;
  for (BuildingLogic* other : FarmWorldView::instance->Buildings()) {
    const TD_Building& ornament = *other->buildingInfo;
    if (other->Kind() != Building_Type_装饰物 || ornament.mybId == FarmWorldView::SuperBid) continue;
    // Asks the building itself for its cells, where Around reads them from the record.
    if (!IsRectTouchRect(other->GetGridRect(true), area)) continue;
    // The percentages add up, 5 and 10 to 15, but an mybId counts once even if two buildings carry
    // it.
    if (counted.insert(ornament.mybId).second) sum += ornament.GetSeed()->influenceRatio;
  }
  return sum;
}

void Influmybuilding::refreshAllDenRate(bool 以实际位置为准) {
  for (BuildingLogic* building : FarmWorldView::instance->Buildings()) {
    // Habitats that aren't on the ground keep the ratio they had.
    if (building->Kind() != Building_Type_巢穴 || !building->isOnTheGround) continue;
    Rect cells = building->GetGridRect(以实际位置为准);
    building->buildingInfo->influenceRatio =
        getDenInfluRatio(*building->buildingInfo, int(cells.x), int(cells.y));
  }
}

Influmybuilding::Neighbours Influmybuilding::getDens(const TD_Building& build, int gx, int gy) {
  return FarmWorldView::instance ? Around(build, gx, gy, Building_Type_巢穴)
                                 : getDensOutsideVillage(build, gx, gy);
}

Influmybuilding::Neighbours Influmybuilding::getOrnaments(const TD_Building& build, int gx, int gy) {
  return FarmWorldView::instance ? Around(build, gx, gy, Building_Type_装饰物)
                                 : getOrnamentsOutsideVillage(build, gx, gy);
}

Influmybuilding::Neighbours Influmybuilding::getDensOutsideVillage(const TD_Building& build, int gx, int gy) {
  return InRecords(build, gx, gy, Building_Type_巢穴);
}

Influmybuilding::Neighbours Influmybuilding::getOrnamentsOutsideVillage(const TD_Building& build, int gx,
                                                                        int gy) {
  return InRecords(build, gx, gy, Building_Type_装饰物);
}

List<Ref<RE_Building>> Influmybuilding::getBuidMoveParam(const TD_Building& build, int targetX, int targetY) {
  int kind = KindOf(build);
  // Moving a habitat changes only its own bonus, so the decorations around the target cell are
  // enough.
  if (kind == Building_Type_巢穴) return {Entry(build, targetX, targetY)};
  if (kind != Building_Type_装饰物) return nullptr;
  Vec2 old = build.GetGPos();
  // A moved decoration concerns two groups: the habitats it leaves and those it comes to. One that
  // is near both places is listed once.
  Neighbours dens = getDens(build, int(old.x), int(old.y));
  if (Vec2{float(targetX), float(targetY)} != old) {
    for (auto [id, den] : getDens(build, targetX, targetY)) {
      if (!dens.Has(id)) dens.Set(id, den);
    }
  }
  List<Ref<RE_Building>> entries;
  for (auto [id, den] : dens) {
    Vec2 place = den->GetGPos();
    // The list is made with the first entry, so it stays null when no habitat is near.
    entries.Ensure().Add(Entry(*den, int(place.x), int(place.y)));
  }
  return entries;
}

List<Ref<RE_Building>> TD_Pet::Get升级影响的建筑() const {
  Ref<TD_Building> home = pStatusHabitat != 0 ? Habitat() : nullptr;
  if (!home) return List<Ref<RE_Building>>::NewEmpty();
  Vec2 place = home->GetGPos();
  // Unlike getBuidMoveParam, this gives an empty list and not null when there is nothing to name.
  return Influmybuilding::getBuidMoveParam(*home, int(place.x), int(place.y)).Ensure();
}

}  // namespace game
