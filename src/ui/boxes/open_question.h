#pragma once

namespace game {

// A MessageBox waits for the player's answer. What goes on by itself and costs something waits meanwhile,
// since its stop button is covered.
bool IsQuestionOpen();

// Of a Canvas that no waiting question hides; 0 while there is none.
int OrderOfQuestions();

}  // namespace game
