/*
 * Orders pets for lists, finds which form of a species the player holds, and writes building
 * levels and names into texts. Both pet orders build a row of differences, most important first,
 * and the first that is not 0 decides. The species lookups and the text replacement read the
 * player's record at each call, so their answers change with it.
 */
#include "data/player/pet_order.h"

#include <algorithm>

#include "core/lng.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/building.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "data/seeds/pets.h"

namespace game::GameUtil {

namespace {

Ref<SD_Pet> SeedOf(int pid) {
  return RowOf(MainData::sd_allseeds()->pet_map(), pid, "species");
}

// 0 when equal, else -1 when the higher, or the lower, number is a's.
int HigherFirst(int a, int b) {
  return a == b ? 0 : a > b ? -1 : 1;
}
int LowerFirst(int a, int b) {
  return HigherFirst(b, a);
}

// A negative result puts a in front, a positive one b, and 0 means that no criterion tells them
// apart.
int FirstDifference(std::initializer_list<int> differences) {
  for (int difference : differences) {
    if (difference != 0) return difference;
  }
  return 0;
}

int Compare(const TD_Pet& a, const TD_Pet& b, const List<int>& preferred) {
  Ref<SD_Pet> seedA = a.Seed(), seedB = b.Seed();
  // A default List tests false and switches the formation criterion off. Otherwise Contains gives
  // 1 or 0, so a pet whose species is in the formation comes first. The last criterion puts the
  // smaller dateline in front.
  return FirstDifference({preferred ? HigherFirst(preferred.Contains(a.pId), preferred.Contains(b.pId)) : 0,
                          HigherFirst(a.pLevel, b.pLevel), HigherFirst(seedA->rare, seedB->rare),
                          HigherFirst(a.starLevel, b.starLevel), HigherFirst(a.petNum, b.petNum),
                          LowerFirst(seedA->pFamilyId, seedB->pFamilyId), a.dateline - b.dateline});
}

List<int> Preferred(bool 上阵优先) {
  return 上阵优先 ? MainData::role->GetFormationPids() : List<int>();
}

}  // namespace

Ref<SD_Pet> HasPet(int pid) {
  Ref<SD_Pet> seed = SeedOf(pid);
  for (auto [id, pet] : MainData::role->mypets) {
    Ref<SD_Pet> owned = pet->Seed();
    // Species with the same pBase count as one, and the first such pet found decides. The answer
    // falls back to the species asked for, so it does not prove that the player has one.
    if (owned->pBase == seed->pBase) return owned;
  }
  return seed;
}

Ref<SD_Pet> HasPet(int pId, int addNum) {
  for (auto [id, pet] : MainData::role->mypets) {
    // Here the exact id must match, and the answer is empty when no pet has it.
    if (pet->pId == pId + addNum) return pet->Seed();
  }
  return nullptr;
}

Ref<SD_Pet> GetDragonSeedBypId(int pId) {
  Ref<SD_Pet> seed = SeedOf(pId);
  if (!seed->IsDragon()) return seed->is橙怪() ? HasPet(pId) : seed;
  // The stages of a dragon have ids in a row: it and then its neighbours.
  static constexpr int kOffsets[4][3] = {{0, 0, 0}, {0, 1, 2}, {0, -1, 1}, {0, -1, -2}};
  // The age picks the order of search. For id 2002 at age 2 it is 2002, 2001, 2003; at age 1 it is
  // the id and the two above, at age 3 the two below. Other ages use row 0, which tries only the
  // id itself.
  for (int offset : kOffsets[seed->age >= 1 && seed->age <= 3 ? seed->age : 0]) {
    if (Ref<SD_Pet> owned = HasPet(pId, offset)) return owned;
  }
  return seed;
}

int PetCompare(const Ref<TD_Pet>& a, const Ref<TD_Pet>& b, bool 上阵优先) {
  return Compare(*a, *b, Preferred(上阵优先));
}

void SortPets(const List<Ref<TD_Pet>>& pets, bool 上阵优先) {
  // Fetched once for the whole sort, where PetCompare fetches it for each pair.
  List<int> preferred = Preferred(上阵优先);
  // Sorts the caller's own list. The comparison must be strictly below 0, since a sort needs equal
  // pets to answer false both ways.
  pets.Sort([&](const Ref<TD_Pet>& a, const Ref<TD_Pet>& b) { return Compare(*a, *b, preferred) < 0; });
}

int PetCompare_孵化所(const Ref<TD_Pet>& a, const Ref<TD_Pet>& b) {
  Ref<SD_Pet> seedA = a->Seed(), seedB = b->Seed();
  return FirstDifference({HigherFirst(seedA->rare, seedB->rare),
                          LowerFirst(seedA->pFamilyId, seedB->pFamilyId),
                          LowerFirst(seedA->ZhiYeId, seedB->ZhiYeId), a->pId - b->pId});
}

String GetBuildingLevel(const Ref<TD_Building>& building) {
  static constexpr int kWithLevel[] = {Building_铁匠铺,   Building_全知馆, Building_贸易站,
                                       Building_宝石奇遇, Building_矿井,   Building_首饰殿,
                                       Building_繁殖中心, Building_镖局,   Building_魔力空间};
  Ref<SD_Building> seed = building->GetSeed();
  if (!seed) return "";
  // Decorations show the level from the table, and only if it is above 1 or they have a
  // description. Others show the building's own level if their type is 2 or 4 or their id is in
  // the list above.
  bool decoration = seed->bType == 5;
  bool shown = decoration ? seed->initLevel > 1 || !seed->bDesc.IsEmpty()
                          : seed->bType == 2 || seed->bType == 4 ||
                                std::find(std::begin(kWithLevel), std::end(kWithLevel), seed->bId) !=
                                    std::end(kWithLevel);
  if (!shown) return "";
  return Concat(多语言替换X级(Concat(decoration ? seed->initLevel : building->bLevel)), "\n");
}

String ReplaceNameInText(const String& text, bool needColor, const String& colour) {
  constexpr std::string_view kPetIndex = "petindex:";
  const String& own = MainData::role->uName;
  String name = own.IsEmpty() ? Lng::GetText("Task.没有名字") : own;
  // The player's name gets its colour whatever needColor says; that flag is for pet names only.
  std::string out = Replace(text, "$[user]", Concat("`cffff00", name, "`C")).str();
  for (size_t at = 0; (at = out.find("$[", at)) != std::string::npos;) {
    size_t end = out.find(']', at);
    if (end == std::string::npos) break;
    // This view points into out and is void once out is changed, so the id is read from it before
    // the replacement.
    std::string_view inner(out.data() + at + 2, end - at - 2);
    auto id = ParseInt(inner.starts_with(kPetIndex) ? inner.substr(kPetIndex.size()) : inner);
    if (id && inner.starts_with(kPetIndex)) {
      // With the prefix the number is a place in the sorted pets, counted from 0, and is exchanged
      // for that pet's species id. A place outside the list clears the id, so the text stays as it
      // is.
      List<Ref<TD_Pet>> pets = MainData::role->我的怪兽Sorted(false);
      id = *id >= 0 && *id < pets.Count() ? std::optional(pets[*id]->pId) : std::nullopt;
    }
    if (!id) {  // other texts stay as they are
      at = end + 1;
      continue;
    }
    std::string name = (needColor ? GetColorName(*id, colour) : MainData::GetIdentifyName(*id)).str();
    // The length covers both brackets: in "a$[12]b", at is 1 and end is 5, so 5 characters go.
    out.replace(at, end + 1 - at, name);
    // Goes on behind the inserted name, so that the name itself is not searched for marks.
    at += name.size();
  }
  return out;
}

}  // namespace game::GameUtil
