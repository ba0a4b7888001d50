#pragma once

namespace game {

// A MessageBox waits for the player's answer. What goes on by itself and costs something waits meanwhile,
// since its stop button is covered.
bool IsQuestionOpen();

}  // namespace game
