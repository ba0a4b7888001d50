// Whether the server knows what the client's records can hold.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

#include "core/text/split.h"
#include "data/player/role.h"
#include "places.h"

namespace game {
namespace {

// All words of the server's sources and settings.
std::set<std::string> WordsOfTheServer() {
  // Collects unbroken runs of letters, digits and underscores. Comments and strings count as well,
  // so a field is taken as known wherever its name turns up.
  std::set<std::string> words;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/server")) {
    if (!entry.is_regular_file()) continue;
    std::stringstream text;
    text << std::ifstream(entry.path()).rdbuf();
    std::string word;
    // get() hands over white space, too, which >> would skip; words couldn't be told apart then.
    for (char c; text.get(c);) {
      // The cast keeps bytes above 127 from reaching isalnum as negative numbers, for which it
      // isn't defined.
      if (isalnum(uint8_t(c)) || c == '_') {
        word += c;
      } else if (!word.empty()) {
        words.insert(std::exchange(word, ""));
      }
    }
  }
  return words;
}

// Walks from one record type through the types its fields refer to, and gathers in unknown each
// field whose name the server's words lack.
class Fields {
 public:
  std::set<std::string> unknown;

  void Visit(const engine::Type& type) {
    bool isRecord = !type.IsEngine() && !type.Name().starts_with("SD_");
    // Marked before its fields are followed, so that records which refer to each other in a circle
    // don't keep the walk going.
    if (!isRecord || !seen_.insert(&type).second) return;
    for (const engine::Field& field : type.Fields()) {
      if (!IsKnown(field.name)) unknown.insert(std::string(type.Name()) + "." + field.name);
      // Goes down through containers to what they hold: a list of lists of a record still leads to
      // that record. A target that is null is passed over.
      for (const engine::ValueType* value = field.type; value; value = value->element) {
        if (value->kind == engine::Kind::Ref && *value->target) Visit(**value->target);
      }
    }
  }

 private:
  // "cell2" is written as "cell" and a number, and "1End" arrives as "_1End".
  bool IsKnown(std::string name) const {
    if (name[0] == '_') return true;
    // The whole name is tried first, since a name may end in a digit on the server as well.
    if (words_.contains(name)) return true;
    while (isdigit(uint8_t(name.back()))) name.pop_back();
    return words_.contains(name);
  }

  std::set<std::string> words_ = WordsOfTheServer();
  std::set<const engine::Type*> seen_;
};

// One record with its fields, which are parted by single spaces.
struct Absent {
  const char *record, *fields;
};
const Absent kClientsOwn[] = {{"GD_Role", "SearchUserTimes TempUsers curGuideMID removeFriends 显示公告"},
                              {"TD_Building", "OldBid"},
                              {"TD_MasterFight_Mass", "isNull"},
                              {"TD_NewFight_Mass", "isNull"},
                              {"TD_Pet", "pStatusTemp zOnUI"},
                              {"TD_Trade", "changeRefreshNPCTimes"}};
// The protocol has these, but nothing on a screen depends on them.
const Absent kUnread[] = {{"GD_Role",
                           "fightForce knapsackNum knapsackNumMax mycsfight newIW newPM tradePetDateline "
                           "Yellow"},
                          {"TD_Breed", "breedGold luckNum1 luckNum2 luckNum3 luckNum4"},
                          {"TD_Building", "landId usedTimes"},
                          {"TD_CsFight", "defTimes leftTimes revTimes"},
                          {"TD_DungeonActivity", "ExpAddRate MoneyAddRate YueLiAddRate"},
                          {"TD_Escort", "refreshNPCTimes"},
                          {"TD_FightPet", "bdSkills"},
                          {"TD_FightRole", "rskills"},
                          {"TD_Furnace", "refTimes"},
                          {"TD_Gacha", "maxFreeTime1"},
                          {"TD_GuildBuilding", "bName"},
                          {"TD_Ladder", "attackTimes defenseTimes hasLadderIds"},
                          {"TD_MasterFight_MF", "enrollNum enrollTime enrollTimeEnd heatsTimes"},
                          {"TD_NewFight_NF", "enrollNum enrollTime enrollTimeEnd heatsTimes"},
                          {"TD_NewFight_NFTime", "Eligibility EligibilityEnd"},
                          {"TD_PetExchange", "reSellIds"},
                          {"TD_PetExchangeSell", "tTime"},
                          {"TD_RewardEntire", "reason"},
                          {"TD_RewardPrivate", "reason"},
                          {"TD_Trade", "refreshNPCTimes tradeInviteDateline"},
                          {"TD_Treasure", "ver"}};

// A new field that nothing fills, or one that is filled by now, changes the lists above.
TEST(ServerFields, AreWrittenUnlessTheirAbsenceIsMeant) {
  // Takes the form that Fields writes: TD_Pet with "pStatusTemp zOnUI" gives TD_Pet.pStatusTemp
  // and TD_Pet.zOnUI.
  std::set<std::string> absent;
  auto add = [&](const Absent& each) {
    for (std::string_view field : Split(each.fields, ' ')) absent.insert(Concat(each.record, ".", field));
  };
  std::ranges::for_each(kClientsOwn, add);
  std::ranges::for_each(kUnread, add);
  Fields fields;
  // Only records that can be reached from GD_Role are looked at; a listed field of another record
  // would make the test fail, as nothing adds it to unknown.
  fields.Visit(engine::TypeOf<GD_Role>());
  EXPECT_EQ(fields.unknown, absent);
}

}  // namespace
}  // namespace game
