/*
 * Mirrors the hatchery's cells of the role being shown in a row of pictures beside it, by looking
 * at the data again every 30 frames.
 */
#include "village/buildings/custom_breed.h"

#include <algorithm>

#include "core/main_data.h"
#include "data/player/breed.h"
#include "data/player/role.h"

namespace game {

REGISTER(CustomBreed, "CustomBreed")

void CustomBreed::Frame() {
  constexpr int kPause = 30;
  // Counted after the test, so the first frame already refreshes, then frames 30 and 60.
  if (i++ % kPause == 0) Refresh();
}

void CustomBreed::Refresh() {
  bool isMine = !MainData::othersRole;
  const GD_Role& shown = isMine ? *MainData::role : *MainData::othersRole;
  auto cells = shown.myBreed ? shown.myBreed->BreedCellItems() : List<Ref<BreedCellItem>>();
  for (int k = 0; k < trsCells.Count(); ++k) {
    Node& place = *trsCells[k];
    Ref<BreedCellItem> cell = k < cells.Count() ? cells[k] : nullptr;
    // On a visit only the cells that are still locked are shown.
    place.SetActive(cell && (isMine || !cell->opened));
    if (!cell) continue;
    constexpr int kFirstRace = 100;
    // Type 102 gives picture 2. Locked and empty cells give picture 0, and the clamp below keeps
    // unknown types inside the list.
    int race = cell->opened && cell->hasEgg ? cell->EggType() - kFirstRace : 0;
    auto* egg = place.Find("egg") ? place.Find("egg")->Get<Image>() : nullptr;
    if (egg && res.Count() > 0) egg->SetPicture(res[std::clamp(race, 0, res.Count() - 1)]);
    if (Node* lock = place.FindDeep("lock")) lock->SetActive(!cell->opened);
  }
}

}  // namespace game
