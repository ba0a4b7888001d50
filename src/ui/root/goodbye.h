// The end of the game. What the player did last is still sent to the servers: all panels go, and send what
// they have kept to themselves so far; then frames go on until everything is answered, for two seconds at
// most.
#pragma once

namespace game {

void SayGoodbye();

// Back to the login page, which drops whatever the servers haven't answered yet. So the player waits for the
// answers first, for ten seconds at most.
void LogOut();

}  // namespace game
