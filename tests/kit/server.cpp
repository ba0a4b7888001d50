#include "kit/server.h"

#include "core/random.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "platform/http.h"

namespace kit {

using namespace game;

const char* const ServerTest::kData = SOURCE_DIR "/server";

void ServerTest::BeforeFrame() {
  constexpr double kPatience = 30;
  if (!isServerSlow && !platform::HttpRequest::AwaitAll(kPatience))
    ADD_FAILURE() << "the server was silent for " << kPatience << " seconds";
}

// Requests go one after the other: once one more is answered, the server has seen all before it.
std::vector<std::string> ServerTest::AskedUntilNow() {
  bool isAnswered = false;
  Frames(2);
  Ask(New<UL_villagecp_user_manaFree>(), [&] { isAnswered = true; },
      {.on = On::AnyReply, .modal = false, .showsErrors = false, .merges = false});
  WaitForAnswer([&] { return isAnswered; });
  return server.Asked();
}

void ServerTest::ExpectNotAsked(const std::function<void()>& hands, std::source_location where) {
  size_t before = AskedUntilNow().size();
  hands();
  std::vector<std::string> asked = AskedUntilNow();
  for (size_t i = before; i < asked.size(); ++i) {
    bool isClock = asked[i].ends_with("/manaFree") || asked[i].ends_with("/getMsg");
    if (!isClock && asked[i].starts_with("gs "))
      ADD_FAILURE_AT(where.file_name(), int(where.line())) << "asked for " << asked[i];
  }
}

void ServerTest::SetLuck(const std::string& route, const std::function<bool()>& draws) {
  for (uint32_t seed = 1;; ++seed) {
    Random::Seed(seed);
    if (Random::Dice dice(route); !draws()) continue;
    return Random::Seed(seed);
  }
}

}  // namespace kit
