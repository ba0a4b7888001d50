// Sells one more cell of the bag. Each one costs more than the last, up to a limit.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/object/object.h"

namespace game {

class Action_ExpandBagSpace : public Object {
 public:
  using Callback = std::function<void()>;
  static inline Ptr<Action_ExpandBagSpace> instance;  // while its question is open

  static void Ask(Callback buySuccess, Callback buyFaild);
  static int Price();  // of the next cell

 private:
  void Buy(int price);
  Callback callback_buySuccess, callback_buyFaild;
};

}  // namespace game
