/*
 * Sends the server, in one request, the species of the player's pets that aren't recorded as
 * owned.
 */
#include "core/main_data.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "net/ask.h"
#include "net/requests/manor.h"

namespace game {

void TD_Pet::FixPetOnce() {
  std::vector<int> unnoted;
  for (auto [mypId, pet] : MainData::role->mypets) {
    int species = pet->pId;
    // Several pets may share a species: 4, 9 and 4, none owned, give "4,9".
    if (!IsOwned(species) && std::find(unnoted.begin(), unnoted.end(), species) == unnoted.end())
      unnoted.push_back(species);
  }
  if (unnoted.empty()) return;
  std::string pids;
  for (int species : unnoted) pids += Concat(pids.empty() ? "" : ",", species);
  Ask(New<UL_manorcp_pet_addPetsOnce>(1, pids), [] {});
}

}  // namespace game
