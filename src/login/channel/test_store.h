// The store of a machine without a channel: whoever plays on a server of his own can buy everything, and no
// money is spent. It sells for no other server.
#pragma once

#include "platform/channel_sdk.h"

namespace game {

class TestStore : public platform::DesktopChannelSdk {
 public:
  using DesktopChannelSdk::DesktopChannelSdk;
  void pay(const std::string& json) override;  // asks the player

  // What comes of the player's "yes". Tests choose; a lost answer never comes.
  enum class Outcome { Paid, Failed, Cancelled, Lost };
  static inline Outcome outcome = Outcome::Paid;
};

}  // namespace game
