/*
 * Builds addresses from hosts that Host looks up anew on each call, in the environment first and
 * then in the settings resource. The user centre's host also decides whether ForSecrets puts http
 * or https before it.
 */
#include "net/urls.h"

#include <algorithm>
#include <cstdlib>

#include "core/bon/bon.h"
#include "core/text_util.h"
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

bool Urls::IsOwnMachine() {
  std::string host = GucHost().str();
  // Cuts off the port: "localhost:8080" becomes "localhost". Without a colon rfind gives npos, and
  // the minimum keeps the whole host.
  host.resize(std::min(host.size(), host.rfind(':')));
  return host == "localhost" || host == "127.0.0.1" || host == "[::1]";
}

String Urls::ForSecrets(const String& address) {
  String server = Concat(IsOwnMachine() ? "http://" : "https://", GucHost());
  String url = Replace(address, "{server}", server);
  if (url.view().starts_with("https://") || url.view().starts_with(Concat(server, "/"))) return url;
  LogError("passwords need https: ", address);
  return "";  // which fails like any lost connection
}

String Urls::MapProxy() {
  return Concat("http://", Host("map"), "/");
}

String Urls::ContentRoot() {
  return Concat("http://", Host("content"), "/rudbek/AssetBundle/");
}

}  // namespace game
