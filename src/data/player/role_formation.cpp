// Formations: that of the defenders has a field of its own, the others lie in what the client keeps on the
// server.
#include <algorithm>

#include "core/text/split.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/rules/pets.h"

namespace game {

// An entry that was never saved comes back as "" instead of none.
String GD_Role::客户端保存数据获取(MySaveType type) const {
  String text = mysave.Get(int(type));
  return text.IsNone() ? String("") : text;
}

// The scene is ignored: the formation saved as the current one serves them all, and 阵型1 where that
// entry holds no number.
GD_Role::MySaveType GD_Role::GetFormationTypeBySceneType(SceneType) const {
  return MySaveType(ParseInt(mysave.Get(int(MySaveType::当前阵型))).value_or(int(MySaveType::阵型1)));
}

String GD_Role::GetFormation(SceneType type) const {
  MySaveType current = GetFormationTypeBySceneType(type);
  return current == MySaveType::防守阵型 ? MainData::role->myformation : 客户端保存数据获取(current);
}

const std::array<int, 9>& GD_Role::buzhenLevels() {
  static constexpr std::array<int, 9> kLevels = {14, 75, 30, 55, 1, 65, 100, 7, 100};
  return kLevels;
}

int GD_Role::可上阵个数() const {
  auto opened =
      std::count_if(buzhenLevels().begin(), buzhenLevels().end(), [this](int at) { return at <= level; });
  // At level 30 the entries 14, 30, 1 and 7 are open, so four pets may stand, or fewer if
  // FightAtMost is lower.
  return std::min(PetRules::FightAtMost(level), int(opened));
}

// Gives the pId of the pets, each once, however many formations they stand in.
List<int> GD_Role::GetFormationPids() const {
  GD_Role& player = *MainData::role;
  if (player.myformation.IsNone()) player.myformation = "";
  auto species = List<int>::NewEmpty();
  auto add = [&](const String& formation) {
    for (int id : SplitInts(formation, ',')) {
      Ref<TD_Pet> pet = player.mypets.Get(id);  // it may have been released since
      if (pet && !species.Contains(pet->pId)) species.Add(pet->pId);
    }
  };
  add(player.myformation);
  for (auto [type, text] : mysave) {
    // Other keys hold other things: 当前阵型 keeps the number of a formation, which would be read as a
    // pet id.
    if (type >= int(MySaveType::阵型1) && type <= int(MySaveType::阵型3)) add(text);
  }
  return species;
}

}  // namespace game
