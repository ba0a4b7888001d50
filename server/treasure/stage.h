// A stage of the treasure maps: one line of text, which the client writes when the stage begins and reads
// when the player comes back to it. In between the server keeps it, piece by piece:
//
//   pets;uses of the items 603, 602, 601;blessings;map;cells;direction, column, row;rush;
#pragma once

#include <map>

#include "server/battle/battle.h"

namespace server {

struct Stage {
  struct Pet {
    int slot, id, life;
    bool IsDown() const { return life < 2; }
  };
  struct Cell {  // of the road, row after row
    int what;    // its kind, below 100; 100 and the kind of a blessing; or a treasure's id
    std::string with;
    bool isUsed;
  };

  explicit Stage(const String& text);  // refuses what is no stage
  String Text() const;

  void SetPets(const String& text);  // "slot, id, life" of each, all in one row
  void Bless(int kind, int amount);  // in place of an older one of that kind
  void SpringTrap();                 // a charge against traps is used up
  LineUp PetsLineUp(const World& world, const BonDocument& player) const;  // those who can stand, blessed

  std::vector<Pet> pets;
  std::vector<int> uses;
  std::map<int, int> blessings;  // amounts by kind, as the client numbers them
  int map = 0;
  std::vector<Cell> cells;
  std::string place, rush;
};

}  // namespace server
