/*
 * Reads the speech service's settings and turns its JSON reply into text fit for chat.
 * SpeechSettings::Read comes first, as its addresses and account are needed to make the request
 * whose reply BestGuess takes. Both throw on broken input, so a caller has to catch.
 */
#include "chat/voice/speech.h"

#include "core/bon/bon.h"
#include "core/random.h"
#include "core/sensitive_words.h"
#include "engine/log.h"
#include "engine/resource/resource.h"
#include "net/request.h"
#include "net/urls.h"

namespace game {

SpeechSettings SpeechSettings::Read() {
  std::string text;
  if (!ReadResource("settings/speech.json", text)) throw Fault("no settings/speech.json");
  auto settings = BonDocument::FromJsonString(text);
  auto url = [&](const char* name) { return Urls::ForSecrets(settings.GetString(name)); };
  return {url("tokenUrl"), url("recogniseUrl"), settings.GetString("clientId"),
          settings.GetString("clientSecret")};
}

String BestGuess(const String& reply) {
  auto document = BonDocument::FromJsonString(reply.view());
  if (document.IsNone()) throw BonException("no document");
  if (document.GetInt("err_no") != 0) {
    LogWarning(document.GetString("err_msg"));
    return nullptr;
  }
  BonArray guesses = document.GetBonArray("result");
  if (guesses.IsNone() || guesses.Count() == 0) return nullptr;
  std::string guess = guesses[Random::Below(guesses.Count())].AsString().str();
  constexpr std::string_view kWide = "，";
  // The wide comma has three bytes in UTF-8 and the plain one has one, so each turn cuts by the
  // size of the comma it found. A guess that ends in a wide and then a plain comma loses one byte,
  // then three.
  while (guess.ends_with(',') || guess.ends_with(kWide)) {
    guess.resize(guess.size() - (guess.ends_with(',') ? 1 : kWide.size()));
  }
  return DataManager_Sensitiveword::instance()->替换敏感词(guess);
}

}  // namespace game
