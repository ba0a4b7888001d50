// The two events with stages: monsters are fenced in, and treasures are dug up. Both start afresh every week.
#include <algorithm>

#include "core/codec/codec_error.h"
#include "core/game_util.h"
#include "core/text/split.h"
#include "net/requests/village_a_to_f.h"
#include "server/draws.h"
#include "server/events.h"
#include "server/pets/pets.h"
#include "server/rewards/rewards.h"

namespace server {
namespace {

using namespace game;  // its requests

// The client's report: numbers between bars. The last one may have a fraction.
std::vector<int> Report(const String& record, size_t count) {
  // Cuts each part at its point, so "12.7" counts as 12. A part that is no number becomes -1, and
  // one such part has the whole report refused.
  std::vector<int> numbers;
  try {
    String text = GameUtil::字符串解密(record);
    for (std::string_view part : Split(text.view(), '|'))
      numbers.push_back(ParseInt(Split(part, '.')[0]).value_or(-1));
  } catch (const CodecError&) {
    // An empty list fails the count below, so a record that can't be decoded gets the same refusal
    // as a short one.
    numbers.clear();
  }
  Need(numbers.size() >= count && std::ranges::count(numbers, -1) == 0, "成绩无法识别");
  return numbers;
}

// --- monsters ---

// The pets of the nine stages, rarer and rarer: "10101,1|10203,1".
std::string PetsToCatch(const World& world) {
  std::vector<int> chosen;
  // One rarity for each of the nine stages, in their order.
  for (int rare : {0, 0, 1, 1, 1, 2, 2, 2, 3}) {
    int species = DrawSpecies(world, rare);
    // A species already chosen is drawn again up to 20 times. After that the repetition stands, as
    // a rarity with too few species would otherwise never let the loop end.
    for (int tries = 0; tries < 20 && std::ranges::count(chosen, species) > 0; ++tries)
      species = DrawSpecies(world, rare);
    chosen.push_back(species);
  }
  std::string text;
  for (int species : chosen) text += Concat(text.empty() ? "" : "|", species, ",1");
  return text;
}

BonDocument Chase(Call& call) {
  constexpr int kAttempts = 5;
  BonDocument chase = EventRecord(call, "myCatchCat");
  // The pets mark a record that was set up, so later calls return it as it is, with attempts and
  // stage unchanged.
  if (chase.Contains("pets")) return chase;
  chase.Set("pets", PetsToCatch(call.world));
  chase.Set("maxStage", 1);
  chase.Set("rebornTimes", kAttempts);
  chase.Set("totalStep", 0);
  return chase;
}

ROUTE([](Call& call, const UL_villagecp_catchcat_getInfo&) { call.reply.Set("myCatchCat", Chase(call)); })

ROUTE([](Call& call, const UL_villagecp_catchcat_start&) {
  BonDocument chase = Chase(call);
  // Starting takes no attempt away; only the report of a monster that escaped does.
  Need(chase.GetInt("rebornTimes") > 0, "没有剩余的机会了");
  chase.Set("isEntry", 1);
})

ROUTE([](Call& call, const UL_villagecp_catchcat_buyTimes&) {
  BonDocument chase = Chase(call);
  // The price depends on the stage the player has reached, and a stage without a price means there
  // is none left to play.
  BonValue price = call.world.Tables()["catchCat"][chase["maxStage"].AsString()]["buyTimesPrice"];
  Need(bool(price), "已经全部通关了");
  Pay(call, {.diamonds = price.AsInt()});
  Gain(chase, "rebornTimes", 1);
})

// "caught|steps|when|stage|seconds". A monster that got away costs an attempt.
ROUTE([](Call& call, const UL_villagecp_catchcat_end& asked) {
  BonDocument chase = Chase(call);
  auto report = Report(asked.record, 5);
  int stage = chase.GetInt("maxStage");
  auto pets = Split(chase.GetString("pets").view(), '|');
  // The report must be for the stage that is open now. A win moves `maxStage` on, so the same
  // report sent twice can't win a second pet.
  Need(report[3] == stage && stage <= int(pets.size()), "这一关已经结束了");
  if (report[0] != 1) return Gain(chase, "rebornTimes", -1);
  chase.Set("maxStage", stage + 1);
  Gain(chase, "totalStep", report[1]);
  Gain(chase, "seconds", report[4]);
  // Stages count from 1 and the list from 0. An entry "10203,1" holds the species and the number
  // that WinPet takes with it.
  auto pet = SplitInts(pets[size_t(stage) - 1], ',');
  call.reply.Set("newPets", BonArray{WinPet(call, pet.at(0), pet.at(1))});
})

ROUTE([](Call& call, const UL_villagecp_catchcat_showRanking&) {
  BonDocument chase = Chase(call);
  // `maxStage` is the stage still to be won, so one less has been completed.
  Standing own{call.uId(), chase.GetInt("maxStage") - 1, chase.GetInt("totalStep"), chase.GetInt("seconds")};
  call.reply.Set("myCatchCat", BonDocument{{"ranking", Ranking(call, "catchCat", own)}});
})

// --- treasures ---

BonDocument Digging(Call& call) {
  return EventRecord(call, "myActMine");
}

// The first part of `diff`, up to the bar, lists how many treasures each stage holds.
std::vector<int> TreasuresByStage(const World& world) {
  String rules = world.Tables()["actMine"]["diff"].AsString();
  return SplitInts(Split(rules.view(), '|')[0], ',');
}

// What lies in a chest of this stage.
std::string DrawTreasure(int stage) {
  struct Kind {
    const char* name;
    int weight, count;  // the count of the first stage
  };
  // The weights add up to 100, so each is a percentage.
  static const std::vector<Kind> kKinds = {{"gold", 35, 600}, {"food", 20, 300}, {"yueli", 12, 60},
                                           {"monball", 8, 1}, {"diamond", 5, 1}, {"811", 8, 2},
                                           {"812", 6, 1},     {"905", 4, 1},     {"900", 2, 1}};
  std::vector<int> weights;
  for (const Kind& kind : kKinds) weights.push_back(kind.weight);
  const Kind& drawn = kKinds[size_t(Draw(weights))];
  // The count grows by a third of the first stage's with each stage, rounded down: gold is 600 in
  // stage 1 and 1200 in stage 4, while a single diamond stays one until stage 4 makes it two.
  return Concat(drawn.name, ",", drawn.count * (2 + stage) / 3);
}

void Give(Call& call, const std::string& treasure) {
  auto parts = Split(treasure, ',');
  // A numeric name is the id of a thing: "811,2" is granted as "stuff:811,2", but "gold,600" as
  // "gold:600".
  bool isThing = ParseInt(parts[0]).has_value();
  Grant(call, isThing ? Concat("stuff:", treasure) : Concat(parts[0], ":", parts[1]));
}

// A player who starts over keeps the place reached this week.
Standing Best(Call& call) {
  BonDocument best = Private(call.me).EnsureBonDocument("bestDigging");
  // A record from another week counts as no result at all, so it needs no clearing when the week
  // changes.
  if (best.GetInt("week") != call.world.Week()) return {call.uId()};
  return {call.uId(), best.GetInt("stage"), best.GetInt("steps"), best.GetInt("seconds")};
}

void NoteBest(Call& call, const Standing& now) {
  Standing best = Best(call);
  // Compares stages first, then steps, then seconds; the minus signs make fewer steps and seconds
  // the better result. An equal result leaves the record alone.
  if (std::tuple(now.stage, -now.steps, -now.seconds) <= std::tuple(best.stage, -best.steps, -best.seconds))
    return;
  Private(call.me).Set(
      "bestDigging",
      BonDocument{
          {"week", call.world.Week()}, {"stage", now.stage}, {"steps", now.steps}, {"seconds", now.seconds}});
}

// What the client keeps of its game also counts treasures whose reports were lost.
void NoteKept(Call& call) {
  constexpr int kDigging = 11;  // among the kept games
  String kept = call.me["mysave"][Concat(kDigging)].AsString();
  if (kept.IsEmpty()) return;
  try {
    BonDocument game = BonDocument::FromJsonString(GameUtil::字符串解密(kept));
    // A save from before this event began belongs to an earlier round and must not count in this
    // one.
    if (game.GetInt("curTime") < EventStart(call.world, "actMine")) return;
    int seconds = 0;
    for (const BonValue& time : game["times"].AsBonArray()) seconds += time.AsInt();
    // The seconds of all stages are added up, and the stage still being played is left out.
    NoteBest(call, {call.uId(), game.GetInt("maxStage") - 1, game.GetInt("totalStep"), seconds});
  } catch (const std::exception&) {  // an unreadable save
  }
}

ROUTE([](Call& call, const UL_villagecp_actMine_getInfo&) { call.reply.Set("myActMine", Digging(call)); })

// "stage|steps|seconds|when", for each treasure.
ROUTE([](Call& call, const UL_villagecp_actMine_digUp& asked) {
  BonDocument digging = Digging(call);
  auto report = Report(asked.record, 4);
  auto treasures = TreasuresByStage(call.world);
  int stage = report[0], before = 0;
  Need(stage > 0 && stage <= int(treasures.size()), "成绩无法识别");
  // The treasures of all earlier stages, which must have been found for the player to be in this
  // one.
  for (int i = 0; i < stage - 1; ++i) before += treasures[size_t(i)];
  // A report that was lost on the way doesn't hold the player back.
  int found = std::max(before, digging.GetInt("found")) + 1, all = before + treasures[size_t(stage) - 1];
  Need(found <= all, "这一关的宝藏已经挖完了");
  digging.Set("found", found);
  digging.Set("isEntry", 1);
  digging.Set("totalStep", report[1]);
  // The stage counts as completed only with its last treasure: in that example `found` has to
  // reach 7 for stage 2, and until then the standing is 1.
  NoteBest(call, {call.uId(), stage - 1 + (found == all), report[1], report[2]});
  std::string treasure = DrawTreasure(stage);
  Give(call, treasure);
  call.clientBooks = {"myGiftStuff"};
  call.reply.Set("reward", treasure);
})

ROUTE([](Call& call, const UL_villagecp_actMine_reset&) {
  BonDocument digging = Digging(call);
  Pay(call, {.diamonds = call.world.Tables()["actMine"]["rDiamond"].AsInt()});
  // The kept game is noted before the count goes back to 0, so that the place it reached isn't
  // lost with the new start.
  NoteKept(call);
  digging.Set("found", 0);
  Gain(digging, "rTimes", 1);
})

ROUTE([](Call& call, const UL_villagecp_actMine_showRanking&) {
  // This may raise the best result, so it has to come before Best is read for the ranking.
  NoteKept(call);
  call.reply.Set("myActMine", BonDocument{{"ranking", Ranking(call, "actMine", Best(call))}});
})

}  // namespace
}  // namespace server
