/*
 * Keeps the servers' answers in one map, under the server's name, a space and the route, and finds
 * them there.
 */
#include "server/routes.h"

#include <map>

namespace server {

static std::map<std::string, Answer>& Routes() {
  // Made on first use, since static registrations in other sources may run before this source's
  // own statics are ready.
  static auto* routes = new std::map<std::string, Answer>;
  return *routes;
}

RouteRegistration::RouteRegistration(const char* server, const char* route, Answer answer) {
  Routes()[std::string(server) + " " + route] = std::move(answer);
}

const Answer* FindRoute(const std::string& server, const std::string& route) {
  auto found = Routes().find(server + " " + route);
  return found == Routes().end() ? nullptr : &found->second;
}

}  // namespace server
