// Where the servers are. The user centre is a setting; it names the others at login.
//
// "settings/servers.json" has the hosts of a release; ISLAND_SERVER, "host:port", puts one server in the
// place of them all.
#pragma once

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

struct Urls {
  static inline String gsUrl;  // game server
  static inline String gwUrl;  // world server
  static String gucUrl();      // user centre
  static String GucHost();
  static bool IsOwnMachine();  // the servers run where the game does
  // Where passwords and keys may go, or an empty text: over an open network only by https. In the address
  // "{server}" stands for the user centre.
  static String ForSecrets(const String& address);
  static String MapProxy();     // pictures of maps, with a slash at its end
  static String ContentRoot();  // resource packages, with a slash at its end
};

}  // namespace game
