#include "kit/server.h"

#include <regex>

#include "core/random.h"
#include "core/reflect/bon_util.h"
#include "core/save/game_save.h"
#include "core/test_clock.h"
#include "data/player/role.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "places.h"
#include "platform/http.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"

namespace kit {

using namespace game;

const char* const ServerTest::kData = SOURCE_DIR "/server";

void ServerTest::BeforeFrame() {
  constexpr double kPatience = 30;
  constexpr int kTap = 2;  // frames
  if (!isServerSlow) {
    ClockRest rest;  // on a busy machine, too, answers come quickly enough to tell the client the time
    if (!platform::HttpRequest::AwaitAll(kPatience))
      ADD_FAILURE() << "the server was silent for " << kPatience << " seconds";
  }
  // Requests that began between two frames are the test's own: it may want the same twice, or a refusal.
  bool isAsked = HttpClient::IsAnythingAsked();
  bool hasBegun = isAsked && !isAnythingAsked_;
  isAsking_ = isAsked && (isAsking_ || hasBegun);
  bool isTouched = Input::IsPointerHeld() || Input::PointerWentUp() || Input::AnyKeyWentDown();
  if (hasBegun || isTouched || HasLeapt()) changed_.clear();
  waited_ = isAsked ? waited_ + 1 : 0;
  hasGoneOn_ = isAsked && (hasGoneOn_ || (isTouched && waited_ > kTap));
  server::LocalServer::Heard heard = server.TakeHeard();
  ExpectNothingTwice(heard.changes);
  if (isAsking_) return;
  for (const std::string& refusal : heard.refusals) engine::LogError("the server refuses ", refusal);
}

// Buildings further down the island cover those behind them, and their icons the others' icons. What is
// carried hangs in front of all.
static void ExpectNearerOnesInFront() {
  FarmWorldView* island = FarmWorldView::instance.Get();
  if (!island || !island->IsActive() || island->need排序建筑) return;
  if (!island->trsBuildingRoot || !island->trsBuildingUp) return;  // of a damaged template
  if (!MainData::role || !MainData::sd_allseeds()) return;         // a login page has cleared them
  struct Place {
    const Node* node;
    float middle;  // its height
  };
  std::vector<Place> drawn, icons;
  for (BuildingLogic* building : island->Buildings()) {
    bool isPlaced = building->buildingInfo && building->Owner().Z() != 0;  // not in its first moment
    if (!isPlaced || !building->isOnTheGround) continue;
    float half = building->buildingInfo->GetSize().y * FarmWorldView::FARM_GRILD_HEIGHT / 2;
    drawn.push_back({&building->Owner(), building->Owner().LocalPosition().y - half});
  }
  for (const Node* icon : island->trsBuildingUp->Children()) {
    auto below = std::ranges::find(drawn, icon->Name(), [](const Place& each) { return each.node->Name(); });
    if (below != drawn.end()) icons.push_back(*below);
  }
  std::ranges::sort(drawn, std::greater(), [](const Place& each) { return each.node->Z(); });
  for (const auto& [what, order] : {std::pair("building ", &drawn), {"the icon of building ", &icons}}) {
    auto wrong = std::ranges::adjacent_find(*order, std::less(), &Place::middle);
    if (wrong == order->end()) continue;
    ADD_FAILURE() << what << wrong[1].node->Name().str() << " covers that of " << wrong[0].node->Name().str()
                  << ", which stands before it";
  }
}

void ServerTest::AfterFrame() {
  isAnythingAsked_ = HttpClient::IsAnythingAsked();
  if (!HasFailure()) ExpectNearerOnesInFront();
}

static bool IsClock(std::string_view route) {
  return route.ends_with("/manaFree") || route.ends_with("/getMsg") || route.ends_with("/refreshByDay");
}

// The clock has leapt, as after sleep.
bool ServerTest::HasLeapt() {
  double before = std::exchange(clock_, TimeUtil::UnixTimestampNow());
  return std::abs(clock_ - before) > kMinute;
}

// The same change twice within a moment is a bug: its own answer has sent it again, or two handlers have. But
// a player who taps back and forth while an answer is late sends all of it at once when that comes; and a
// defence is sent each time until the first answer confirms it.
void ServerTest::ExpectNothingTwice(const std::vector<std::string>& changes) {
  constexpr int kMoment = 8;  // frames
  ++frame_;
  for (const std::string& change : changes) {
    std::string_view route = std::string_view(change).substr(0, change.find(' '));
    bool isMeant = IsClock(route) || route.ends_with("artifacts2/upLevel") ||  // a run goes on by itself
                   route.ends_with("mcard/buyMonth");  // without a receipt it only asks how the card stands
    auto [last, isNew] = changed_.try_emplace(change, frame_);
    bool isBack = hasGoneOn_ && (change != lastChange_ || route.ends_with("formation/update"));
    if (!isNew && !isMeant && !isBack && frame_ - last->second <= kMoment)
      ADD_FAILURE() << "asks twice for " << change;
    last->second = frame_;
    lastChange_ = change;
  }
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

// The price that it names; 0 when it names none.
static int DiamondsIn(const std::string& question) {
  static const std::regex price("(\\d+) *钻石");
  std::string plain = Plain({question});
  std::smatch found;
  return std::regex_search(plain, found, price) ? std::stoi(found[1]) : 0;
}

void ServerTest::Confirm(std::string_view button, std::source_location where) {
  WaitForAnswer([this] { return TryFind("MessageBox"); }, 15, where);
  std::string question = TextOf("MessageBox/window/msg");
  int diamonds = MainData::role ? MainData::role->FBMoney : 0;
  size_t before = server.Asked().size();
  Press("MessageBox", button);
  WaitForServer(where);
  int paid = MainData::role ? diamonds - MainData::role->FBMoney : 0;
  if (paid > 0 && paid != DiamondsIn(question))
    ADD_FAILURE_AT(where.file_name(), int(where.line())) << "pays " << paid << " diamonds for: " << question;
  std::map<std::string, int> times;
  std::vector<std::string> asked = server.Asked();
  for (size_t i = before; i < asked.size(); ++i) {
    if (!IsClock(asked[i]) && ++times[asked[i]] == 2)
      ADD_FAILURE_AT(where.file_name(), int(where.line())) << "asks twice for " << asked[i];
  }
}

void ServerTest::ExpectNotAsked(const std::function<void()>& hands, std::source_location where) {
  size_t before = AskedUntilNow().size();
  hands();
  std::vector<std::string> asked = AskedUntilNow();
  for (size_t i = before; i < asked.size(); ++i) {
    if (!IsClock(asked[i]) && asked[i].starts_with("gs "))
      ADD_FAILURE_AT(where.file_name(), int(where.line())) << "asked for " << asked[i];
  }
}

void ServerTest::ExpectSettingsAreKept() {
  if (!MainData::role) return;
  GameSave file;
  file.Load();
  const GameSave& held = *MainData::gameSave();
  for (const engine::Field& field : held.GetType().Fields()) {
    auto text = [&](const GameSave& save) {
      return BonUtil::ToBon(*field.type, field.At(save)).AsString().str();
    };
    if (GameSave::IsKept(field.name) && text(held) != text(file))
      ADD_FAILURE() << "the setting " << field.name << " is " << text(held) << ", but " << text(file)
                    << " was kept";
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
