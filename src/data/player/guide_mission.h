// What requests tell the server of the guide.
#pragma once

namespace game {

// The guide's task in progress, else the first task that the player has accepted; 0 for none. Defined in
// tasks/.
int GetCurGuideMID();

}  // namespace game
