// Whether the player can pay, and wants to. Nothing is taken here: the server does that with the request that
// the released action sends.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

struct Action_GiveMeMoney {
  using Callback = std::function<void()>;
  // Runs `onOk` when the price is covered; otherwise the way to the shop is offered. A price in gold comes
  // before one in diamonds. With a title and a text the player is asked first; without `ask` diamonds are not
  // looked at.
  static void NaQuHua(Callback onOk, Callback onCancel, int needFBMoney, int needMoney, bool ask = true,
                      const String& msgTitle = nullptr, const String& msgContext = nullptr,
                      const String& yesText = nullptr, const String& noText = nullptr);
};

struct Action_SpendFB {
  // Asks, then runs `ok` if the player has enough diamonds.
  static void 花钻石(const String& title, const String& text, int fb, std::function<void()> ok);
};

}  // namespace game
