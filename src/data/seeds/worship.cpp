/*
 * Reads the cost and reward texts of the worship statue and builds its three offerings from them.
 * ValueOf finds a number by its key and serves the static getters as well as setExpense.
 * GetDonateList makes new offerings on each call and fills them through the two setters, so
 * changing one doesn't touch the row.
 */
#include "data/seeds/worship.h"

#include "core/lng.h"
#include "core/text/split.h"
#include "data/seeds/bad_text.h"
#include "data/seeds/register.h"

namespace game {

REGISTER(WorshipDonate, "WorshipDonate")
REGISTER_SEED(SD_WorshipItems)
REGISTER_SEED(SD_Worship)

// The number behind the first piece with that key, or 0.
static int ValueOf(const String& text, std::string_view key) {
  for (std::string_view piece : Split(text, ';')) {
    auto parts = Split(piece, ':');
    // The first piece with the key decides: a bad number there is reported and gives 0, even if a
    // later piece repeats the key. A missing key gives 0 without a report.
    if (parts[0] != key) continue;
    auto value = parts.size() > 1 ? ParseInt(parts[1]) : std::nullopt;
    if (!value) ReportBadText("Worship.Items", 0, key, text);
    return value.value_or(0);
  }
  return 0;
}

int SD_WorshipItems::GetexpenseYeli(const String& expense) {
  return ValueOf(expense, "YueLi");
}
int SD_WorshipItems::GetexpenseDiamond(const String& expense) {
  return ValueOf(expense, "Diamond");
}
int SD_WorshipItems::GetRewardTimes(const String& reward) {
  return ValueOf(reward, "times");
}
int SD_WorshipItems::GetRewardReputation(const String& reward) {
  return ValueOf(reward, "reputation");
}

void WorshipDonate::setReward(const String& text) {
  // Goes by position, not by key: "times:2;reputation:15" sets times to 2, and any other key in
  // front would be taken as times too.
  auto parts = Split(Split(text, ';')[0], ':');
  auto value = parts.size() > 1 ? ParseInt(parts[1]) : std::nullopt;
  if (!value) ReportBadText("Worship.Items", 0, "reward", text);
  times = value.value_or(0);
}

void WorshipDonate::setExpense(const String& text) {
  std::string_view kind = Split(text, ':')[0];
  // Text that starts with another key leaves both costs as they were.
  if (kind != "YueLi" && kind != "Diamond") return;
  // Both are set, so the cost not named falls to 0: "YueLi:500" gives YueLi 500 and Diamond 0.
  YueLi = ValueOf(text, "YueLi");
  Diamond = ValueOf(text, "Diamond");
}

List<Ref<WorshipDonate>> SD_WorshipItems::GetDonateList() const {
  auto offerings = List<Ref<WorshipDonate>>::NewEmpty();
  auto add = [&](const char* name, const String& reward, const String& expense) {
    auto offering = New<WorshipDonate>();
    // Counted before the offering is added, so the indexes run 0, 1, 2 in the order of the calls
    // below.
    offering->index = offerings.Count();
    offering->name = Lng::GetText(name);
    offering->setReward(reward);
    offering->setExpense(expense);
    offerings.Add(offering);
  };
  add("Worship.许愿", reward1, expense1);
  add("Worship.祈祷", reward2, expense2);
  add("Worship.膜拜", reward3, expense3);
  return offerings;
}

}  // namespace game
