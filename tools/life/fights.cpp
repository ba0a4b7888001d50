// Stages, rivals, the tower, and the sky behind its trials.
#include <algorithm>

#include "data/seeds/building_type.h"
#include "life/player.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "server/battle/battle.h"

namespace life {

using namespace game;  // the requests

// Indexed by difficulty, 0 to 2: the table of stages, the field with this player's scores, and
// what is added to an area's name in the news.
constexpr struct {
  const char *rows, *scores, *mark;
} kStages[] = {{"Dungeon.dungeon", "Dun", ""},
               {"Dungeon.dungeon1", "Dun1", " II"},
               {"Dungeon.dungeon2", "Dun2", " III"}};

constexpr const char* kCups[] = {"MasterFight", "NewFight"};

// Nine places, each followed by a comma. The best pet takes place 4, the next 7, then 0, 2, 3 and
// 5, so pets 11 and 12 give ",,,,11,,,12,,". BestPets returns six at most, as many as kPlaces
// holds.
std::string Player::Formation() const {
  constexpr int kPlaces[] = {4, 7, 0, 2, 3, 5};
  std::string slots[9], text;
  std::vector<int> pets = BestPets(true);
  for (size_t i = 0; i < pets.size(); ++i) slots[kPlaces[i]] = Concat(pets[i]);
  for (const std::string& slot : slots) text += slot + ",";
  return text;
}

// --- stages ---

int Player::Stars(int stage, int difficulty) const {
  for (const BonValue& score : me_["myDungeon"][kStages[difficulty].scores].AsBonArray()) {
    if (score["DunId"].AsInt() == stage) return score["score"].AsInt();
  }
  return 0;
}

int Player::Won(int difficulty) const {
  int won = 0;
  for (const BonValue& row : world_.Rows(kStages[difficulty].rows))
    won += Stars(row["DunId"].AsInt(), difficulty) > 0;
  return won;
}

// From stage to stage, until one is too hard.
void Player::Explore(int difficulty) {
  for (const BonValue& row : world_.Rows(kStages[difficulty].rows)) {
    int stage = row["DunId"].AsInt(), area = stage / 100;
    if (Stars(stage, difficulty) > 0) continue;
    // A stage opens only when the same stage is won one difficulty lower. The later rows are left
    // for another time.
    if (difficulty > 0 && Stars(stage, difficulty - 1) == 0) return;
    Do<UL_villagecp_dungeon_updatedun>(
        {{"dunId", stage}, {"dunDiff", difficulty}, {"formation", Formation()}});
    // Do tells only that the server took the request. Whether the fight was won shows in the
    // stars, which are read again here.
    if (Stars(stage, difficulty) == 0) return;
    // Stage 30108 belongs to area 301 and leaves 8, so winning it puts the area in the news.
    if (stage % 100 == 8) Note(Name(area) + kStages[difficulty].mark);
    Do<UL_villagecp_dungeon_star3Reward>({{"AreaId", area}, {"dunDiff", difficulty}});
  }
}

// Spends what stamina is left on the last boss that was won, or in turn on the others for what they drop.
// Without three stars it takes a fight.
void Player::Sweep() {
  // The highest difficulty with at least eight stages won, or else 0.
  int difficulty = 2;
  while (difficulty > 0 && Won(difficulty) < 8) --difficulty;
  int bosses = Won(difficulty) / 8;
  // With 20 stages won there are 2 bosses. An odd plays_ takes the last, 30208; an even one goes
  // round all of them: 4 gives 30108 and 6 gives 30208. Before the first boss it is stage 30101.
  int stage = bosses == 0 ? 30101 : 30008 + 100 * (plays_ % 2 ? bosses : 1 + plays_ / 2 % bosses);
  BonDocument run{{"dunId", stage}, {"dunDiff", difficulty}, {"formation", Formation()}};
  for (int fight = 0; fight < 6 && Stars(stage, difficulty) < 3; ++fight)
    Do<UL_villagecp_dungeon_updatedun>(run);
  run.Set("isSaoDang", 1);
  DoAll<UL_villagecp_dungeon_updatedun>(run);
}

// --- rivals ---

void Player::Compete() {
  Do<UL_villagecp_formation_update>({{"myformation", Formation()}});
  // Live has added today's entry before it calls this, so back() exists. The result must be read
  // before the next Do, since each accepted request replaces reply_.
  if (Owned(Building_竞技场) > 0 && Do<UL_villagecp_ladder_attack>({{"formation", Formation()}})) {
    auto& [fought, lost] = fights_.back();
    ++fought;
    lost += !server::IsWon(reply_["result"].AsBonDocument());
  }
  Do<UL_villagecp_ladder_getStarReward>();
  Do<UL_villagecp_mfight_enroll>();
  Do<UL_villagecp_newfight_enroll>();
}

// Cups, and how many of the last fifteen days' fights the rivals have won.
std::string Player::Fights() const {
  constexpr size_t kDays = 15;
  int fought = 0, lost = 0;
  // With 20 entries this starts at 5, with 4 at 0; the minimum keeps the unsigned subtraction from
  // wrapping. Only days of play have an entry.
  for (size_t i = fights_.size() - std::min(kDays, fights_.size()); i < fights_.size(); ++i)
    fought += fights_[i].first, lost += fights_[i].second;
  char text[40];
  std::snprintf(text, sizeof text, "%5d %3d/%3d", me_["myLadder"]["cup"].AsInt(), lost, fought);
  return text;
}

// Called at the day's end: one cup is over then, and the other still has yesterday's champion.
void Player::WatchCups() {
  Do<UL_villagecp_mfight_getmfInfo>();
  Do<UL_villagecp_newfight_getnfInfo>();
  for (int i : {0, 1}) {
    BonValue cup = me_[server::kPrivate]["cups"][kCups[i]], champion = cup["champion"],
             last = cup["finals"]["1"][0];  // the final
    // The champion carries the number of his own cup, which may differ from the current one, so he
    // is entered under that.
    if (champion) cups_[i][champion["no"].AsInt()].champion = champion["uId"].AsInt();
    if (last) cups_[i][cup["no"].AsInt()].champion = last[last["win"].AsBoolean() ? "a" : "b"].AsInt();
    // A cup that has not started yet has no fights to judge, so no enrolment is recorded for it.
    if (cup["times"]["MassStart"].AsInt() > server::Now()) continue;  // tomorrow's
    CupDay& today = cups_[i][cup["no"].AsInt()];
    int lost = 0;
    for (const BonValue& fight : cup["fights"].AsBonArray()) lost += !fight["win"].AsBoolean();
    today.isIn = cup["Enrolled"].AsBoolean();
    // The third lost fight ends the selection for him.
    today.isThrough = today.isIn && lost < 3;
  }
}

// For the last thirty cups of each kind: how often he got through the selection, and out of how many; how
// often he was the champion, and how often the best of the others was.
std::string Player::Cups() const {
  constexpr int kDays = 30;
  std::string text;
  for (const auto& cup : cups_) {
    int in = 0, through = 0, best = 0;
    std::map<int, int> champions;
    for (auto& [no, day] : cup) {
      // Counts by the number of the cup, not by entries: if the newest is 45, cups 16 to 45 are
      // in.
      if (no <= cup.rbegin()->first - kDays) continue;
      in += day.isIn, through += day.isThrough, ++champions[day.champion];
    }
    // Champion 0 stands for a cup whose winner was not seen, so it must not pass for a rival.
    for (auto& [uId, times] : champions)
      if (uId != 0 && uId != me_.GetInt("uId")) best = std::max(best, times);
    char each[40];
    std::snprintf(each, sizeof each, "  %2d/%2d %2d %2d", through, in, champions[me_.GetInt("uId")], best);
    text += each;
  }
  return text;
}

void Player::ClimbTower() {
  if (Owned(Building_历练塔) == 0) return;
  auto now = [&](const char* what) { return me_["myFurnace"][what].AsInt(); };
  // Asks for the first floor of each door, from the highest down to 401, until one is open: door
  // 403 is asked for as floor 40301.
  for (int door = now("doorIdMax"); door > 400 && now("doorId") == 0; --door)
    Do<UL_villagecp_furnace_update>({{"floorId", door * 100 + 1}});
  // Goes on while floorId changes. A refusal, or a fight that leaves the floor as it was, makes
  // both numbers equal and ends the loop.
  for (int floor = 0; floor != now("floorId");) {
    floor = now("floorId");
    Do<UL_villagecp_furnace_update>({{"floorId", floor}, {"formation", Formation()}});
    // Floor 40110 is the tenth behind door 401, so the news then names that door.
    if (floor != now("floorId") && floor % 100 == 10) Note(Name(floor / 100));
  }
}

// --- the sky ---

constexpr int kLastTrial = 49009;

// DunId is the trial that comes next. When a fight does not move it, trial equals next() and the
// loop ends; beyond kLastTrial nothing is left to fight.
void Player::PassTrials() {
  auto next = [&] { return me_["myGate"]["DunId"].AsInt(); };
  for (int trial = 0; Holds("50034") && trial != next() && next() <= kLastTrial;) {
    trial = next();
    Do<UL_villagecp_dragon_fight>({{"DunId", trial}, {"formation", Formation()}});
    if (trial != next()) Note(Name(trial));
  }
}

void Player::RaiseDragons() {
  constexpr int kDragon = 8;
  // Dragons wait until DunId has gone past the last trial.
  if (me_["myGate"]["DunId"].AsInt() <= kLastTrial) return;
  String offers = me_["myDragonShop"]["items"].AsString();
  for (std::string_view offer : SplitFilled(offers.view(), '|')) {
    bool isForDragons = offer.starts_with("999") || offer.starts_with("20");
    if (isForDragons) Do<UL_villagecp_dragon_buyShop>({{"item", Split(offer, ',')[0]}});
  }
  std::set<int> lines;
  for (const BonDocument& dragon : Mine("mypets")) {
    if (Species(dragon).GetInt("takeType") != kDragon) continue;
    BonDocument it{{"mypId", dragon["mypId"]}};
    int form = dragon.GetInt("pId");
    // Forms that differ only in the last digit are one line: 1231 and 1232 both give 123. The loop
    // over clones below skips lines that are already here.
    lines.insert(form / 10);
    Feed(dragon.GetInt("mypId"));
    if (Do<UL_villagecp_dragon_evolution>(it)) Note(Name(form + 1));
    if (!world_.Row("dragon_evolution", "pId", form).IsNone()) continue;  // saves for the next form
    DoAll<UL_villagecp_dragon_upVenation>(it);
    it.Set("isBeiDong", 1);
    DoAll<UL_villagecp_dragon_upVenation>(it);
  }
  for (const BonValue& row : world_.Rows("dragon_clone")) {
    int form = row["pId"].AsInt();
    if (!lines.contains(form / 10) && Do<UL_villagecp_dragon_clone>({{"pId", form}})) Note(Name(form));
  }
}

}  // namespace life
