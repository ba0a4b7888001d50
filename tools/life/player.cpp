// The day, and what tasks bring.
#include "life/player.h"

#include <algorithm>

#include "net/requests/manor.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"

namespace life {

using namespace game;  // the requests

Player::Player(const char* serverFolder, Habits habits)
    : world_(serverFolder, ""), me_(world_.NewPlayer(1)), habits_(std::move(habits)) {
  // The first day begins at the next whole day after now.
  start_ = (server::Now() / server::kDay + 1) * server::kDay;
}

bool Player::Ask(const std::string& address, const BonDocument& fields) {
  // The route is what follows the first blank. Without a blank, npos + 1 wraps to 0 and the whole
  // address is taken.
  const server::Answer* answer = server::FindRoute("gs", address.substr(address.find(' ') + 1));
  server::Call call{world_, fields, me_, "here"};
  // A refused request is rolled back, and reply_ keeps the last accepted answer. Other exceptions
  // are not caught here and pass to the caller.
  world_.BeginCall(me_);
  try {
    (*answer)(call);
  } catch (const server::Refusal&) {
    world_.RollBack();
    return false;
  }
  world_.Commit();
  reply_ = call.reply;
  return true;
}

void Player::TurnTo(int minute) {
  // The old clock has to go first: emplace works out its argument before it drops the old value,
  // so Now() would still be read under the last turn.
  clock_.reset();
  clock_.emplace(start_ + days_ * server::kDay + minute * server::kMinute - server::Now());
}

std::string Player::Live() {
  constexpr int kFights[] = {4, 9};  // minutes of each look: the arena wants five between two of them
  constexpr int kSaturday = 5, kLateEvening = 15 * 60 + 50;  // in China, where they play
  // Monday is 0, Saturday 5. The 3 fits a count of days from 1970, which began on a Thursday.
  int weekday = (start_ / server::kDay + days_ + 3) % 7;
  bool isFree = !habits_.onlyAtWeekends || weekday >= kSaturday;
  news_.clear();
  // Must come before Compete, which writes into the last entry.
  if (isFree) fights_.emplace_back();
  for (int minute : isFree ? habits_.looks : std::vector<int>()) {
    TurnTo(minute);
    if (minute == habits_.looks[0]) BeginDay();
    Play();
    for (int fight : kFights) {
      TurnTo(minute + fight);
      Compete();
    }
  }
  // 15:50 here is 23:50 in China. The clock is turned on days without play, too.
  TurnTo(kLateEvening);
  if (isFree) WatchCups();
  ++days_;
  int pets[5]{}, power = 0;
  // The species' rarity is the index, so it has to lie between 0 and 4.
  for (const BonDocument& pet : Mine("mypets")) ++pets[Species(pet).GetInt("rare")];
  for (int pet : BestPets(true)) power += Power(me_["mypets"][Concat(pet)].AsBonDocument());
  char line[250];
  std::snprintf(line, sizeof line, "%5d  %3d/%2d/%2d %9lld %9d  %2d %2d %2d %2d %2d %9d  %s%s  ", Level(),
                Won(0), Won(1), Won(2), static_cast<long long>(me_.GetLong("money")), Diamonds(), pets[0],
                pets[1], pets[2], pets[3], pets[4], power, Fights().c_str(), Cups().c_str());
  return line + news_;
}

void Player::BeginDay() {
  Do<UL_manor_index>({{"islogin", 1}, {"timezone", 8}});
  Do<UL_villagecp_wreward_getReward>();
  Do<UL_villagecp_user_loginReward>();
  DoAll<UL_villagecp_daylottery_lottery>({{"times", 1}});
  Do<UL_villagecp_ladder_getMyLadder>();
  Do<UL_villagecp_ladder_getLeagueReward>();
  for (int points : {30, 60, 90, 120})  // points that an hour can bring
    Do<UL_villagecp_dailytarget_getReward>({{"rewardProgress", points}});
}

void Player::Play() {
  // Sweep chooses its boss by this number.
  ++plays_;
  // Income comes before what spends it, and Sweep comes last, because it uses up the stamina that
  // Explore needs for new stages.
  Collect();
  Farm();
  FinishTasks();
  Build();
  MoveIn();
  if (habits_.isKeen) Breed();
  Hunt();
  for (int pet : BestPets(false)) Raise(pet);
  Research();
  for (int difficulty : {0, 1, 2}) Explore(difficulty);
  if (habits_.isKeen) ClimbTower();
  PassTrials();
  RaiseDragons();
  Sweep();
}

// "lv:8", "building:3008", "60055". What this player cannot judge counts as done.
bool Player::Holds(std::string_view condition) const {
  // A bare number is a task, looked up as a whole piece of the comma list of finished ones.
  if (ParseInt(condition)) {
    String finished = me_["myMission"]["finished"].AsString();
    return !finished.IsNone() && HasPiece(finished.view(), ',', condition);
  }
  auto parts = Split(condition, ':');
  auto numbers = SplitInts(parts.back(), ',');
  if (parts[0] == "lv") return Level() >= numbers.at(0);
  if (parts[0] == "building" && !numbers.empty()) return Owned(numbers[0]) > 0;
  if (parts[0] == "petonce") return int(Mine("mypets").size()) >= numbers.at(0);
  constexpr std::string_view kStages[] = {"dungeon", "dungeon1", "dungeon2"};
  for (int difficulty : {0, 1, 2}) {
    if (parts[0] != kStages[difficulty]) continue;
    // "dungeon1:30108,30208" holds when both stages have stars at difficulty 1.
    return std::ranges::all_of(numbers, [=, this](int stage) { return Stars(stage, difficulty) > 0; });
  }
  return true;
}

void Player::FinishTasks() {
  for (const char* table : {"Mission.MissionGuide", "Mission.Mission"}) {
    for (const BonValue& row : world_.Rows(table)) {
      std::string id = Concat(row["mId"].AsInt());
      // Starts false for a task that is finished already, so it is not sent again. A task finished
      // in this pass can fulfil a condition of a later row; earlier rows wait for the next call.
      bool isDone = !Holds(id);
      for (const char* list : {"parent", "condition"}) {
        String conditions = row.AsBonDocument().GetString(list, "");
        for (std::string_view each : SplitFilled(conditions.view(), ';')) isDone = isDone && Holds(each);
      }
      if (isDone) Do<UL_villagecp_mission_finishMission>({{"mid", row["mId"]}});
    }
  }
}

// --- what there is ---

std::vector<BonDocument> Player::Mine(const char* records) const {
  // Returns a list of its own, so callers can send requests that add or remove records while they
  // loop.
  std::vector<BonDocument> all;
  for (const BonElement& each : me_[records].AsBonDocument()) all.push_back(each.value.AsBonDocument());
  return all;
}

// An id without a name is shown as its number.
std::string Player::Name(int id) const {
  return world_.Row("Identify", "id", id).GetString("name", Concat(id)).str();
}

void Player::Note(const std::string& news) {
  // known_ lasts for the whole life, while Live empties news_ each day, so each piece of news
  // appears on one day only.
  if (known_.insert(news).second) news_ += (news_.empty() ? "" : ", ") + news;
}

}  // namespace life
