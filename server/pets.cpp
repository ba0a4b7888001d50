#include "server/pets.h"

#include "core/text/split.h"
#include "server/rewards.h"

namespace server {

BonDocument WinPet(Request& ask, int pId, int count) {
  String once = ask.player.GetString("myPetsOnce", "");
  std::string id = game::Concat(pId);
  bool hadOne = false;
  for (const BonElement& element : ask.player["mypets"].AsBonDocument()) {
    hadOne = hadOne || element.value["pId"].AsInt() == pId;
  }
  BonDocument won = CopyOf(GainPet(ask, pId, count));
  if (!game::HasPiece(once, ',', id))
    ask.player.Set("myPetsOnce", once.IsEmpty() ? id : game::Concat(once, ",", id));
  won.Set("isNew", hadOne ? 1 : 0);
  won.Set("deltaNum", count);
  return won;
}

}  // namespace server
