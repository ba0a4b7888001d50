// Whether the player can pay. Nothing is taken: the server does that with the request that follows.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

struct Price {
  int diamonds = 0, gold = 0;
  String title, text;  // of the question before diamonds are spent; none asks nothing
};

// Runs `then` when it is agreed and affordable; else the player learns what is missing.
void Pay(const Price& price, std::function<void()> then);

int BuildTimeCost(int seconds);  // diamonds for skipping a wait

}  // namespace game
