// The two events with stages: monsters are fenced in, and treasures are dug up. Both begin anew every week.
#include <algorithm>

#include "core/codec/codec_error.h"
#include "core/game_util.h"
#include "core/text/split.h"
#include "server/draws.h"
#include "server/events.h"
#include "server/pets.h"
#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

// The client's report: numbers between bars. The last one may have a fraction.
std::vector<int> Report(Call& call, size_t count) {
  std::vector<int> numbers;
  try {
    String text = game::GameUtil::字符串解密(call.p.GetString("record"));
    // Only what stands before the point is read, so "12.7" counts as 12. A part that isn't a
    // number becomes -1, which makes the check below refuse the whole report.
    for (std::string_view part : game::Split(text.view(), '|'))
      numbers.push_back(game::ParseInt(game::Split(part, '.')[0]).value_or(-1));
  } catch (const game::CodecError&) {
    // A text that can't be decrypted leaves no numbers and so ends in the same refusal as a report
    // that is too short.
    numbers.clear();
  }
  if (numbers.size() < count || std::ranges::count(numbers, -1) > 0) throw Refusal(1, "成绩无法识别");
  return numbers;
}

Standing StandingOf(Call& call, const BonDocument& from) {
  return {call.uId(), from.GetInt("stage"), from.GetInt("steps"), from.GetInt("seconds")};
}

// --- monsters ---

// The pets of the nine stages, rarer and rarer: "10101,1|10203,1".
std::string PetsToCatch(const World& world) {
  std::vector<int> chosen;
  for (int rare : {0, 0, 1, 1, 1, 2, 2, 2, 3}) {
    int species = DrawSpecies(world, rare);
    // A species that was already chosen is drawn again, at most 20 times. After that the repeat
    // stands, so a rarity with few species can't keep the loop running for ever.
    for (int tries = 0; tries < 20 && std::ranges::count(chosen, species) > 0; ++tries)
      species = DrawSpecies(world, rare);
    chosen.push_back(species);
  }
  std::string text;
  for (int species : chosen) text += Concat(text.empty() ? "" : "|", species, ",1");
  return text;
}

// The record counts as begun once it has "pets", so the nine are drawn a single time and stay the
// same until EventRecord hands out an empty record. The routes change the returned document
// without storing it again: they rely on it sharing its data with the player's record.
BonDocument Chase(Call& call) {
  constexpr int kAttempts = 5;
  BonDocument chase = EventRecord(call, "myCatchCat");
  if (chase.Contains("pets")) return chase;
  chase.Set("pets", PetsToCatch(call.world));
  // The stage that is open now, not the last one passed; the ranking therefore subtracts 1.
  chase.Set("maxStage", 1);
  chase.Set("rebornTimes", kAttempts);
  chase.Set("totalStep", 0);
  return chase;
}

BonDocument WithChase(const BonDocument& chase) {
  return BonDocument{{"myCatchCat", chase}};
}

ROUTE_BY_NAME(catchcat_getInfo, "gs", "villagecp/catchcat/getInfo",
              [](Call& call) { return WithChase(Chase(call)); })

ROUTE_BY_NAME(catchcat_start, "gs", "villagecp/catchcat/start", [](Call& call) {
  BonDocument chase = Chase(call);
  // Starting only checks that an attempt is left. The attempt itself is taken in catchcat_end, and
  // only when the monster got away.
  if (chase.GetInt("rebornTimes") < 1) throw Refusal(1, "没有剩余的机会了");
  chase.Set("isEntry", 1);
  return WithChase(chase);
})

ROUTE_BY_NAME(catchcat_buyTimes, "gs", "villagecp/catchcat/buyTimes", [](Call& call) {
  BonDocument chase = Chase(call);
  // The price depends on the open stage. Beyond the last stage the table has no row, and the
  // missing price is taken as the sign that all is done.
  BonValue price = call.world.Tables()["catchCat"][chase["maxStage"].AsString()]["buyTimesPrice"];
  if (!price) throw Refusal(1, "已经全部通关了");
  Pay(call, {.diamonds = price.AsInt()});
  chase.Set("rebornTimes", chase.GetInt("rebornTimes") + 1);
  return BonDocument{{"myCatchCat", chase}, {"user", Purse(call.me)}};
})

// "caught|steps|when|stage|seconds". A monster that got away costs an attempt.
ROUTE_BY_NAME(catchcat_end, "gs", "villagecp/catchcat/end", [](Call& call) {
  BonDocument chase = Chase(call);
  auto report = Report(call, 5);
  int stage = chase.GetInt("maxStage");
  auto pets = game::Split(chase.GetString("pets").view(), '|');
  // Only the open stage can be reported. After a win in stage 3 the open stage is 4, so the same
  // win sent again is refused. Stage 10 is refused too, since there are nine pets.
  if (report[3] != stage || stage > int(pets.size())) throw Refusal(1, "这一关已经结束了");
  if (report[0] != 1) {
    chase.Set("rebornTimes", std::max(0, chase.GetInt("rebornTimes") - 1));
    return WithChase(chase);
  }
  chase.Set("maxStage", stage + 1);
  // Steps and seconds are summed over the stages won; a lost round has returned above and adds
  // nothing.
  chase.Set("totalStep", chase.GetInt("totalStep") + report[1]);
  chase.Set("seconds", chase.GetInt("seconds") + report[4]);
  // Stages count from 1 and the list from 0. For stage 1 and "10101,1|10203,1" this takes
  // "10101,1", and WinPet gets 10101 and 1.
  auto pet = game::SplitInts(pets[size_t(stage) - 1], ',');
  return BonDocument{{"newPets", BonArray{WinPet(call, pet.at(0), pet.at(1))}},
                     {"myPetsOnce", call.me["myPetsOnce"]},
                     {"myCatchCat", chase},
                     {"user", Purse(call.me)}};
})

ROUTE_BY_NAME(catchcat_showRanking, "gs", "villagecp/catchcat/showRanking", [](Call& call) {
  BonDocument chase = Chase(call);
  Standing own{call.uId(), chase.GetInt("maxStage") - 1, chase.GetInt("totalStep"), chase.GetInt("seconds")};
  return WithChase(BonDocument{{"ranking", Ranking(call, "catchCat", own)}});
})

// --- treasures ---

BonDocument Digging(Call& call) {
  return EventRecord(call, "myActMine");
}

// Only the part of "diff" before the first bar is used: "3,4|9" would mean 3 treasures in the
// first stage and 4 in the second.
std::vector<int> TreasuresByStage(const World& world) {
  String rules = world.Tables()["actMine"]["diff"].AsString();
  return game::SplitInts(game::Split(rules.view(), '|')[0], ',');
}

// What lies in a chest of this stage.
std::string DrawTreasure(int stage) {
  struct Kind {
    const char* name;
    int weight, count;  // the count of the first stage
  };
  // The weights add up to 100, so each can be read as a percentage as long as a change keeps that
  // sum.
  static const std::vector<Kind> kKinds = {{"gold", 35, 600}, {"food", 20, 300}, {"yueli", 12, 60},
                                           {"monball", 8, 1}, {"diamond", 5, 1}, {"811", 8, 2},
                                           {"812", 6, 1},     {"905", 4, 1},     {"900", 2, 1}};
  std::vector<int> weights;
  for (const Kind& kind : kKinds) weights.push_back(kind.weight);
  const Kind& drawn = kKinds[size_t(Draw(weights))];
  // Each stage adds a third of the first count: gold is 600, then 800, then 1000. The division
  // rounds down, so a count of 1 stays 1 up to stage 3 and becomes 2 at stage 4.
  return Concat(drawn.name, ",", drawn.count * (2 + stage) / 3);
}

// A numeric name is a thing from the bag: "811,2" is granted as "stuff:811,2", but "gold,600" as
// "gold:600".
void Give(Call& call, const std::string& treasure) {
  auto parts = game::Split(treasure, ',');
  bool isThing = game::ParseInt(parts[0]).has_value();
  Grant(call, isThing ? Concat("stuff:", treasure) : Concat(parts[0], ":", parts[1]));
}

// Who begins anew keeps the place that he has reached.
void NoteBest(Call& call, BonDocument digging, const Standing& now) {
  Standing best = StandingOf(call, digging["best"].AsBonDocument());
  // More stages win, then fewer steps, then fewer seconds, hence the minus signs. Three stages in
  // 40 steps beat three stages in 45, however long they took. An equal result changes nothing.
  if (std::tuple(now.stage, -now.steps, -now.seconds) <= std::tuple(best.stage, -best.steps, -best.seconds))
    return;
  digging.Set("best", BonDocument{{"stage", now.stage}, {"steps", now.steps}, {"seconds", now.seconds}});
}

ROUTE_BY_NAME(actMine_getInfo, "gs", "villagecp/actMine/getInfo", [](Call& call) {
  return BonDocument{{"myActMine", Digging(call)}};
})

// "stage|steps|seconds|when", for each treasure.
ROUTE_BY_NAME(actMine_digUp, "gs", "villagecp/actMine/digUp", [](Call& call) {
  BonDocument digging = Digging(call);
  auto report = Report(call, 4);
  int found = digging.GetInt("found") + 1, passed = 0, needed = 0;
  // A stage is passed when the treasures found reach the running sum. With stages of 3, 4 and 5
  // treasures and 7 found, the sums are 3, 7 and 12, so two are passed. After the loop `needed` is
  // the total of all stages.
  for (int treasures : TreasuresByStage(call.world)) {
    needed += treasures;
    passed += found >= needed;
  }
  // Refused before anything is written, so the record stays at the full count.
  if (found > needed) throw Refusal(1, "这次活动的宝藏已经挖完了");
  digging.Set("found", found);
  digging.Set("isEntry", 1);
  // The reported steps replace the old number here, whereas the monsters' event adds them up.
  digging.Set("totalStep", report[1]);
  NoteBest(call, digging, {call.uId(), passed, report[1], report[2]});
  std::string treasure = DrawTreasure(report[0]);
  Give(call, treasure);
  BonDocument state{{"isEntry", 1}, {"totalStep", report[1]}};
  return BonDocument{{"reward", treasure}, {"myActMine", state}, {"user", Purse(call.me)}};
})

ROUTE_BY_NAME(actMine_reset, "gs", "villagecp/actMine/reset", [](Call& call) {
  BonDocument digging = Digging(call);
  Pay(call, {.diamonds = call.world.Tables()["actMine"]["rDiamond"].AsInt()});
  // Digging starts again from the first treasure, but "best" is left alone, so a reset can't lower
  // the place in the ranking.
  digging.Set("found", 0);
  digging.Set("rTimes", digging.GetInt("rTimes") + 1);
  return BonDocument{{"myActMine", BonDocument{{"rTimes", digging["rTimes"]}}}, {"user", Purse(call.me)}};
})

ROUTE_BY_NAME(actMine_showRanking, "gs", "villagecp/actMine/showRanking", [](Call& call) {
  // The ranking goes by the best result, not by the round that is being dug now.
  Standing own = StandingOf(call, Digging(call)["best"].AsBonDocument());
  return BonDocument{{"myActMine", BonDocument{{"ranking", Ranking(call, "actMine", own)}}}};
})

}  // namespace
}  // namespace server
