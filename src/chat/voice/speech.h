// The outside service that writes down what was said. "settings/speech.json" has its addresses and account.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

struct SpeechSettings {
  String tokenUrl, recogniseUrl, clientId, clientSecret;
  static SpeechSettings Read();
};

// One of the service's guesses without commas at its end and with forbidden words starred out; none when it
// understood nothing. Throws for text that is no reply.
String BestGuess(const String& reply);

}  // namespace game
