// What the client and the game server must have in common, read by both from "settings/protocol.json" among
// the resources:
//
//   substitution   64 characters, the alphabet of QVBase64's substituted forms. Distinct, ASCII, without "=",
//                  "*", "-" and line ends. Stored texts use it too: with another one they become unreadable.
//   checkKey       8 characters, signed into "v" of each request
//   signKey        6 characters, signed into "jq_sig_key"
#pragma once

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

struct ProtocolSettings {
  String substitution, checkKey, signKey;

  // Read on first use; throws when the file is missing or breaks a rule above.
  static const ProtocolSettings& Get();
  static ProtocolSettings Parse(std::string_view json);
};

}  // namespace game
