#include "net/urls.h"

#include <cstdlib>

#include "core/bon/bon.h"
#include "engine/log.h"
#include "engine/resource/resource.h"

namespace game {
namespace {

String Host(const char* server) {
  if (const char* host = std::getenv("ISLAND_SERVER")) return host;
  std::string text;
  if (!ReadResource("settings/servers.json", text)) throw Fault("no settings/servers.json");
  return BonDocument::FromJsonString(text).GetString(server, "");
}

}  // namespace

String Urls::GucHost() {
  return Host("userCentre");
}

String Urls::gucUrl() {
  return Concat("http://", GucHost(), "/guc/do.php");
}

String Urls::MapProxy() {
  return Concat("http://", Host("map"), "/");
}

String Urls::ContentRoot() {
  return Concat("http://", Host("content"), "/content/rudbek/AssetBundle/");
}

}  // namespace game
