/*
 * Moves currencies, experience and levels on a player's document and reads prices and privileges
 * from the tables. A Price is spread into four parts, each tied to a field and a refusal text. Pay
 * checks them through NeedInPurse and then hands them to Gain as negative counts, and
 * GainExperience uses Gain for the diamonds that come with a level.
 */
#include "server/purse.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "core/text/split.h"
#include "server/activities/activities.h"

namespace server {
namespace {

// The last range that holds the level gives the factor; outside the ranges it is 0 and only D is
// left. With B 2, a factor of 5 and D 10, level 3 needs 9 * 5 + 10 = 55.
int NeededExperience(const World& world, int level) {
  const BonValue rule = world.Tables()["UserUpLevel"];
  int factor = 0;
  for (const BonValue& range : rule["C1"].AsBonArray()) {
    if (range["levelStart"].AsInt() <= level && level <= range["levelEnd"].AsInt())
      factor = range["value"].AsInt();
  }
  return int(std::pow(level, rule["B"].AsInt())) * factor + rule["D"].AsInt();
}

struct Part {
  const char* field;
  int64_t count;
  const char* missing;
};

std::array<Part, 4> PartsOf(const Price& price) {
  return {{{"money", price.gold, "金币不足"},
           {"FBMoney", price.diamonds, "钻石不足"},
           {"goodsNum", price.food, "食物不足"},
           {"YueLi", price.crystals, "魔晶不足"}}};
}

}  // namespace

const char* FieldOf(std::string_view currency) {
  // The keys have to be in lower case, since the asked name is lowered before the search.
  static const std::map<std::string, const char*> kFields = {
      {"diamond", "FBMoney"},       {"gold", "money"},     {"food", "goodsNum"},
      {"yueli", "YueLi"},           {"mana", "mana"},      {"soul", "soul"},
      {"monball", "monBallNum"},    {"vipexp", "vipExp"},  {"orange", "Orange"},
      {"reputation", "reputation"}, {"exstone", "exStone"}};
  auto found = kFields.find(game::ToLower(currency));
  return found == kFields.end() ? nullptr : found->second;
}

void NeedInPurse(const Call& call, const Price& price) {
  for (const Part& part : PartsOf(price)) {
    if (part.count > 0 && call.me.GetLong(part.field) < part.count) throw Refusal(1, part.missing);
  }
}

void Pay(Call& call, const Price& price) {
  // The whole price is checked first, so that a lack of crystals is found before the gold is gone.
  NeedInPurse(call, price);
  for (const Part& part : PartsOf(price)) {
    if (part.count > 0) Gain(call.me, part.field, -part.count);
  }
}

void Gain(BonDocument player, const char* what, int64_t count) {
  // Taking 50 from 30 leaves 0 and refuses nothing, so whoever needs the full amount asks
  // NeedInPurse first.
  player.Set(what, std::max<int64_t>(0, player.GetLong(what) + count));
}

bool HasMonthCard(const BonDocument& player) {
  return player["mymcard"]["endTime"].AsInt() >= Now();
}

int HurryPrice(const World& world, const char* what, int seconds, bool hasFreeEnd) {
  if (seconds <= (hasFreeEnd ? world.Tables()["freeCDTime"].AsInt() : 0)) return 0;
  for (const BonValue& rule : world.Config()["TimeFBPrice"].AsBonArray()) {
    int unit = std::max(1, rule["timeUnit"].AsInt());
    // A started unit costs as much as a whole one: with a unit of 60, 61 seconds cost FBPrice
    // twice.
    if (rule["type"].AsString() == what) return rule["FBPrice"].AsInt() * ((seconds + unit - 1) / unit);
  }
  return 0;
}

void GainExperience(Call& call, int points) {
  int level = call.me.GetInt("level"), highest = call.world.Config().GetInt("userLevelMax");
  if (level >= highest) points = 0;
  int held = call.me.GetInt("levelExp") + points, needed = NeededExperience(call.world, level);
  // One gain can bring several levels: 250 points against needs of 100 and 120 bring two and leave
  // 30. A need of 0 ends the climb, which would otherwise run on to the highest level.
  while (level < highest && needed > 0 && held >= needed) {
    held -= needed;
    needed = NeededExperience(call.world, ++level);
    Gain(call.me, "FBMoney", 10);
  }
  // Compared before the new level is written, as the two would be equal afterwards.
  bool isHigher = level != call.me.GetInt("level");
  call.experience += points;
  call.me.Set("level", level);
  call.me.Set("levelExp", std::min(held, needed));  // what is left over has no level to go to
  call.me.Set("uplevelExp", needed);
  if (!isHigher) return;
  Private(call.me).Set("lvTime", Now());
  NoteLevelRush(call);  // now, since its time may run out before the next login
}

BonDocument VipRow(const Call& call) {
  return call.world.Row("VipPrivilege", "vipLevel", call.me.GetInt("vipLevel"));
}

}  // namespace server
