/*
 * Reads a reward written as a word and a number; a word found in the table of resources is one of
 * them, and whatever else is taken for an item.
 */
#include "data/player/treasure_reward.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"

namespace game {

REGISTER(TreasureMapRewardMember, "kestrin.palu.TreasureMapRewardMember")

namespace {

// The text of a resource's name; none for an item.
const char* NameKey(const String& kind) {
  static constexpr std::pair<std::string_view, const char*> kNames[] = {
      {"gold", "Main.金币"},       {"exp", "Main.经验"},     {"yueli", "Main.魔晶"},
      {"reputation", "Main.声望"}, {"mana", "Main.体力"},    {"soul", "Main.灵识"},
      {"food", "Main.食物"},       {"diamond", "Main.钻石"}, {"monball", "Main.怪兽球"}};
  for (auto [word, key] : kNames) {
    if (kind == word) return key;
  }
  return nullptr;
}

}  // namespace

bool TreasureMapRewardMember::Read(std::string_view entry, char separator) {
  auto parts = Split(entry, separator);
  auto amount = parts.size() > 1 ? ParseInt(parts[1]) : std::nullopt;
  // Tested before either assignment, which is what keeps the old values on failure.
  if (!amount) return false;
  // The table and isThis() compare exactly, so "Gold|500" has to become "gold" here.
  rewardType = ToLower(parts[0]);
  num = *amount;
  return true;
}

bool TreasureMapRewardMember::isProp() const {
  return !NameKey(rewardType);
}
int TreasureMapRewardMember::getItemID() const {
  // "1203" gives 1203. An unknown word such as "abc" gives 0, though isProp() is true for it.
  return ParseInt(rewardType).value_or(0);
}

String TreasureMapRewardMember::GetName() const {
  const char* key = NameKey(rewardType);
  return key ? Lng::GetText(key) : MainData::GetIdentifyName(getItemID());
}

}  // namespace game
