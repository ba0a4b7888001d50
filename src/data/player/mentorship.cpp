#include "data/player/mentorship.h"

namespace game {

REGISTER(TD_MentorShip, "kestrin.palu.data.gs.TD_MentorShip")

}  // namespace game
