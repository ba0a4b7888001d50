// The part of the toolbox that looks at the player's own pets and buildings.
#pragma once

#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

class SD_Pet;
class TD_Building;
class TD_Pet;

namespace GameUtil {

// The species to show for one: that of the first owned pet of the same line, or its own row.
Ref<SD_Pet> HasPet(int pid);
Ref<SD_Pet> HasPet(int pId, int addNum);  // of an owned pet of species pId + addNum, or none
Ref<SD_Pet> GetDragonSeedBypId(int pId);  // the growth form to show

// Below 0 when a comes first.
int PetCompare(const Ref<TD_Pet>& a, const Ref<TD_Pet>& b, bool 上阵优先);
int PetCompare_孵化所(const Ref<TD_Pet>& a, const Ref<TD_Pet>& b);
void SortPets(const List<Ref<TD_Pet>>& pets, bool 上阵优先);  // as PetCompare orders them

String GetBuildingLevel(const Ref<TD_Building>& building);  // a line of its name plate, or ""
// "$[user]" becomes the player's name, "$[1203]" the name of 1203, "$[petindex:0]" that of the first pet.
String ReplaceNameInText(const String& text, bool needColor, const String& colour);

}  // namespace GameUtil
}  // namespace game
