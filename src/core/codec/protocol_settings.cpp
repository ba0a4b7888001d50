#include "core/codec/protocol_settings.h"

#include <set>

#include "core/bon/bon.h"
#include "engine/log.h"
#include "engine/resource/resource.h"

namespace game {

const ProtocolSettings& ProtocolSettings::Get() {
  static const ProtocolSettings settings = [] {
    std::string text;
    if (!ReadResource("settings/protocol.json", text)) throw Fault("no settings/protocol.json");
    return Parse(text);
  }();
  return settings;
}

ProtocolSettings ProtocolSettings::Parse(std::string_view json) {
  BonDocument file = BonDocument::FromJsonString(json);
  ProtocolSettings settings{file.GetString("substitution"), file.GetString("checkKey"),
                            file.GetString("signKey")};
  std::string_view alphabet = settings.substitution;
  std::set<char> distinct(alphabet.begin(), alphabet.end());
  for (char reserved : {'=', '*', '-', '\r', '\n', '\0'}) distinct.erase(reserved);
  bool ascii = distinct.empty() || *distinct.begin() > 0;
  if (alphabet.size() != 64 || distinct.size() != 64 || !ascii) {
    throw Fault("settings/protocol.json: substitution is no alphabet");
  }
  if (settings.checkKey.size() != 8 || settings.signKey.size() != 6) {
    throw Fault("settings/protocol.json: checkKey takes 8 characters, signKey 6");
  }
  return settings;
}

}  // namespace game
