// From the texts of the tables to conditions.
#include <unordered_map>

#include "core/text/split.h"
#include "engine/log.h"
#include "tasks/conditions/achievements.h"
#include "tasks/conditions/dungeons.h"

namespace game {

// Shows a line on the card even though the goal can't be done, so an unknown text is visible to
// the player.
String TaskCondition_Unknown::GetShowText() {
  return ConditionText("Task.未知条件");
}

namespace {

using Made = Ref<TaskCondition>;

// Most take one number, an amount, or numbers.
template <class Condition>
Made Make(std::string_view argument) {
  // Picks the constructor at compile time, trying the richest argument first. The tests stay apart
  // because Amount's constructor from ConditionNumbers is explicit: a condition that takes an
  // Amount doesn't pass for one that takes the numbers. "sms:5" reaches the int branch and gives a
  // target of 5; "clear:1001|3" goes through Amount. A condition with no such constructor ignores
  // the argument.
  ConditionNumbers numbers(argument);
  if constexpr (std::is_constructible_v<Condition, const ConditionNumbers&>)
    return New<Condition>(numbers);
  else if constexpr (std::is_constructible_v<Condition, const Amount&>)
    return New<Condition>(Amount(numbers));
  else if constexpr (std::is_constructible_v<Condition, int>)
    return New<Condition>(numbers.Get(0));
  else
    return New<Condition>();
}

// A Maker receives nothing but the text, so the difficulty is fixed as a template argument and
// each prefix gets a function of its own. The list is passed on unparsed, because its commas are
// split by the condition itself.
template <int kDifficulty>
Made MakeDungeon(std::string_view argument) {
  return New<TaskCondition_Dungeon>(argument, kDifficulty);
}

using Maker = Made (*)(std::string_view argument);
// For texts with a colon. The keys must be in lower case, since Create lowers the name before it
// searches. "enable" needs a lambda because its argument is a name and not a number; the cast to
// Made gives the lambda the return type that Maker asks for.
const std::unordered_map<std::string_view, Maker> kWithArgument = {
    {"accepttrade", Make<TaskCondition_AcceptTrade>},
    {"arena", Make<TaskCondition_Arena>},
    {"arenaranking", Make<TaskCondition_ArenaRank>},
    {"building", Make<TaskCondition_Build>},
    {"dungeon", MakeDungeon<0>},
    {"dungeon1", MakeDungeon<1>},
    {"dungeon2", MakeDungeon<2>},
    {"fragment", Make<TaskCondition_Fragment>},
    {"friend", Make<TaskCondition_Friend>},
    {"gem", Make<TaskCondition_Gem>},
    {"gemquality", Make<TaskCondition_GemQuality>},
    {"giftstuff", Make<TaskCondition_GiftStuff>},
    {"habitat", Make<TaskCondition_Habitat>},
    {"login", Make<TaskCondition_Login>},
    {"monster", Make<TaskCondition_Monster>},
    {"pet", Make<TaskCondition_Pet>},
    {"petfamily", Make<TaskCondition_PetFamily>},
    {"petonce", Make<TaskCondition_PetOnce>},
    {"petupstar", Make<TaskCondition_PetUpStar>},
    {"play", Make<TaskCondition_Play>},
    {"radar", Make<TaskCondition_Radar>},
    {"formation", Make<TaskCondition_Formation>},
    {"clear", Make<TaskCondition_RemoveObstacle>},
    {"reputation", Make<TaskCondition_Reputation>},
    {"sms", Make<TaskCondition_SMS>},
    {"sns", Make<TaskCondition_SNS>},
    {"accepttask", Make<TaskCondition_TaskActived>},
    {"trade", Make<TaskCondition_Trade>},
    {"tradebeacc", Make<TaskCondition_TradeBeacc>},
    {"tradebonus", Make<TaskCondition_TradeBonus>},
    {"train", Make<TaskCondition_Train>},
    {"lv", Make<TaskCondition_UserLevel>},
    {"crystal", Make<TaskCondition_Crystal>},
    {"enable", [](std::string_view name) { return Made(New<TaskCondition_Enable>(String(name))); }},
    {"petgift", Make<TaskCondition_PetGift>},
    {"petgiftcolor", Make<TaskCondition_PetGiftColor>},
    {"vip", Make<TaskCondition_Vip>},
    {"mentormorality", Make<TaskCondition_MentorMorality>},
    {"guild", Make<TaskCondition_NewGuild>},
};

// For texts without a colon. "guild" stands in both tables, so it is known with and without an
// argument.
const std::unordered_map<std::string_view, Maker> kAlone = {
    {"avatar", Make<TaskCondition_Avatar>},       {"tollvane", Make<TaskCondition_Tollvane>},
    {"rename", Make<TaskCondition_Rename>},       {"resex", Make<TaskCondition_Resex>},
    {"graduate", Make<TaskCondition_Graduate>},   {"securitycode", Make<TaskCondition_SecurityCode>},
    {"gateclean", Make<TaskCondition_GateClean>}, {"guild", Make<TaskCondition_NewGuild>},
};

using Row = AchievementCondition::Row;
// Passes on the whole row instead of an argument, because the condition reads its text again at
// each grade.
template <class Condition>
Made MakeAchievement(const Row& row, int diff) {
  return New<Condition>(row, diff);
}
// Kept apart from the tables above because the same name makes another class here: "clear" gives
// TaskCondition_NewClear, which carries its count on across grades.
const std::unordered_map<std::string_view, Made (*)(const Row& row, int diff)> kAchievements = {
    {"clear", MakeAchievement<TaskCondition_NewClear>},
    {"friend", MakeAchievement<TaskCondition_NewFriend>},
    {"habitat", MakeAchievement<TaskCondition_NewHabitat>},
    {"accepttrade", MakeAchievement<TaskCondition_NewAcceptTrade>},
    {"trade", MakeAchievement<TaskCondition_NewTrade>},
    {"tradebeacc", MakeAchievement<TaskCondition_NewTradeBeacc>},
    {"gem", MakeAchievement<TaskCondition_NewGem>},
    {"arena", MakeAchievement<TaskCondition_NewArena>},
    {"arenal", MakeAchievement<TaskCondition_NewArenaL>},
    {"pet", MakeAchievement<TaskCondition_NewPet>},
    {"petonce", MakeAchievement<TaskCondition_NewPetOnce>},
    {"breed", MakeAchievement<TaskCondition_NewBreed>},
    {"escort", MakeAchievement<TaskCondition_NewEscort>},
    {"rob", MakeAchievement<TaskCondition_NewRob>},
    {"mine", MakeAchievement<TaskCondition_NewMine>},
};

// Logs the text and still returns a condition, so a mistake in the tables leaves a goal that stays
// open instead of a null reference.
Made Unknown(std::string_view script) {
  LogWarning("未识别条件 ", script);
  return New<TaskCondition_Unknown>();
}

}  // namespace

Ref<TaskCondition> TaskCondition::Create(const String& script) {
  constexpr int kLastTask = 99999;
  auto parts = Split(script, ':');
  // The colon alone decides which table is searched; a name known only to the other one isn't
  // found.
  const auto& makers = parts.size() > 1 ? kWithArgument : kAlone;
  if (auto found = makers.find(ToLower(parts[0])); found != makers.end())
    return found->second(parts.size() > 1 ? parts[1] : "");
  // Names are tried first, then the whole text as the number of a task. "10023" becomes a task
  // condition, while "100000" is above the limit and ends as unknown.
  if (auto task = ParseInt(script); task && *task <= kLastTask) return New<TaskCondition_Task>(*task);
  return Unknown(script);
}

Ref<TaskCondition> TaskCondition::CreateAchievement(const Row& achievement, int diff) {
  // The name in this grade's text decides the class for good. RefreshTagetCount later reads only
  // what follows the colon, so all grades of a row must use the same name.
  String script = achievement->GetCondition(diff);
  auto parts = Split(script, ':');
  auto found = kAchievements.find(ToLower(parts[0]));
  // An achievement needs an argument, so a known name without a colon is unknown as well.
  if (parts.size() < 2 || found == kAchievements.end()) return Unknown(parts[0]);
  return found->second(achievement, diff);
}

}  // namespace game
