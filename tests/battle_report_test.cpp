// Reading what the game server says about a battle.
#include "battle/fight_config.h"
#include "battle/report/fight_words.h"
#include "battle/report/round_item.h"
#include "kit/island.h"

namespace game {
namespace {

// Checks how a battle report from the server is turned into typed data, and how one that cannot be
// played is found out. Each test writes its report as text in which apostrophes stand for double
// quotes; Json swaps them all before parsing, so no value may hold an apostrophe itself. The first
// tests pass a whole report to FightReport and read its sides or the path kept in fault, while the
// later ones give a single entry of Process to RoundItem.
BonDocument Json(std::string text) {
  std::replace(text.begin(), text.end(), '\'', '"');
  return BonDocument::FromJsonString(text);
}

// A null among the Monsters is an empty place and still takes up an index. The fractions are there
// to show how numbers are rounded, and the entry at Process.1 is the one that later tests replace.
const char* const kReport = R"({
  'Init': {'A': {'uId': 5, 'uName': 'A', 'ZL': 80, 'Monsters': [{'ResId': 10101, 'HP': 30, 'HPMax': 30.9}, null]},
           'B': {'uId': 6, 'uName': 'Bea', 'Monsters': [null, {'ResId': 10102, 'HP': 20}],
                 'RSkills': [{'RSId': 9504, 'Lv': 2, 'CD': 3}]}},
  'Process': [{'Round': 1}, {'From': {'Side': 'A', 'Index': 0}, 'To': [{'Side': 'BB', 'HP': 0}]}],
  'Result': {'Win': 1, 'Score': 3},
  'HpRemain': {'A': [{'HP': 12.9}, {'HP': 7}], 'B': [{'HP': 1}, {'HP': 4}]}})";

TEST(BattleReport, ReadsBothSides) {
  FightReport report(Json(kReport));
  ASSERT_TRUE(report.fault.IsNone());
  EXPECT_TRUE(report.win);
  EXPECT_EQ(report.score, 3);
  EXPECT_EQ(report.crown, 0);
  EXPECT_EQ(report.process.Count(), 2);
  EXPECT_EQ(report.a->ZL, 80);
  ASSERT_EQ(report.a->Monsters.Count(), 2);
  EXPECT_EQ(report.a->Monsters[0]->HPMax, 30);
  // Matched by index with the list under HpRemain, and cut rather than rounded: 12.9 gives 12.
  EXPECT_EQ(report.a->Monsters[0]->HpRemain, 12);
  EXPECT_FALSE(report.a->Monsters[1]);
  EXPECT_EQ(report.b->Monsters[1]->HpRemain, 4);
  EXPECT_EQ(report.b->RSkills[0]->CD, 3);
}

TEST(BattleReport, ChangesSides) {
  // With true as second argument the two sides change places along with all that belongs to them:
  // Win 1 becomes a defeat, and Bea's remaining 4 is now found under a.
  FightReport report(Json(kReport), true);
  EXPECT_FALSE(report.win);
  EXPECT_EQ(report.a->uName, "Bea");
  EXPECT_EQ(report.a->Monsters[1]->HpRemain, 4);
  EXPECT_EQ(report.b->ZL, 80);
  const BonValue action = report.process.At(1);
  EXPECT_EQ(action["From"]["Side"].AsString(), "B");
  EXPECT_EQ(action["To"][0]["Side"].AsString(), "BB") << "only what is exactly A or B changes";
}

TEST(BattleReport, FindsWhatIsMissing) {
  const char* const parts[][2] = {{"Init", "Init.A"}, {"Process", "Process"}, {"Result", "Result.Win"}};
  for (auto& [part, fault] : parts) {
    // Parsed anew each time, as Remove changes the document and the parts are to be missing one by
    // one.
    BonDocument broken = Json(kReport);
    broken.Remove(part);
    EXPECT_EQ(FightReport(broken).fault, fault);
  }
  EXPECT_FALSE(FightReport(nullptr).fault.IsNone());
}

TEST(BattleReport, FindsWhatCannotBePlayed) {
  // What a pet that joins during the battle has to bring along; an entry that summons one without
  // these fields is refused for its start data.
  const char* const pet = "'Name': 'X', 'Level': 3, 'ResId': 10101, 'QiShi': 0";
  struct {
    // The entry takes the place of Process.1, hence the start of each path. An empty fault means
    // that the report must be accepted.
    std::string entry, fault;
  } const cases[] = {
      {"{'From': {'Index': 9}}", "Process.1.From.Index"},
      {"{'Buff': 1, 'To': [{'Index': -1}]}", "Process.1.To.Index"},
      {"{'Buff': 1, 'To': [null]}", "Process.1.To"},
      {"{'From': {'RSId': 9502}, 'RSkill': 1, 'To': [{'Side': 'A', 'IndexTo': 2}]}",
       "Process.1.To.start data"},
      {Concat("{'From': {'RSId': 9502}, 'RSkill': 1, 'To': [{'IndexTo': -1, ", pet, "}]}"),
       "Process.1.To.IndexTo"},
      {Concat("{'From': {}, 'To': [{'FenShen': 1, 'IndexTo': 12, ", pet, "}]}"), "Process.1.To.IndexTo"},
      {"{'From': {'RSId': 9504}, 'RSkill': 1, 'To': [{'FanJi': []}]}", "Process.1.To.FanJi"},
      {"{'Buff': 1, 'To': [{'FanJi': []}]}", "Process.1.To.FanJi"},
      {"{'From': {'Side': 'A'}, 'To': [{'Side': 'A', 'FanJi': []}]}", "Process.1.To.FanJi"},
      {"{'From': {}, 'To': [{'Side': 'A', 'FanJi': []}]}", "Process.1.To.FanJi"},
      {"{'From': {'Side': 'A'}, 'To': [{'FanJi': [{'Index': 0}]}]}", "Process.1.To.FanJi.HP"},
      {"{'From': {'Side': 'A'}, 'To': [{'FanJi': [{'HP': 3}]}]}", "Process.1.To.FanJi.Index"},
      {Concat("{'From': {'RSId': 9502}, 'RSkill': 1, 'To': [{'IndexTo': 8, ", pet, "}]}"), ""},
      {"{'From': {'RSId': 9505}, 'RSkill': 1, 'To': [{'IndexTo': 9}]}", "Process.1.To.IndexTo"},
      {"{'From': {'RSId': 9504, 'Index': -1}, 'RSkill': 1, 'To': [{'IndexTo': -1}]}", ""},
      {"{'From': {'Side': 'A'}, 'To': [{'FanJi': [{'Index': 0, 'HP': 3}]}]}", ""}};
  for (auto& each : cases) {
    BonDocument report = Json(kReport);
    // The array shares its content with the report, so setting an element here changes the report
    // itself.
    report["Process"].AsBonArray().Set(1, Json(each.entry));
    EXPECT_EQ(FightReport(report).fault.str(), each.fault) << each.entry;
  }
  BonDocument crowded = Json(kReport);
  // Two places and eight more make ten, which is too many even though the new ones are empty.
  for (int i = 0; i < 8; ++i) crowded["Init"]["B"]["Monsters"].AsBonArray().Add(nullptr);
  EXPECT_EQ(FightReport(crowded).fault, "Init.B.Monsters");
}

class BattleEntryTest : public kit::IslandTest {
 protected:
  Ref<RoundItem> Read(const char* text) {
    auto item = New<RoundItem>();
    item->Parse(Json(text));
    return item;
  }
};

TEST_F(BattleEntryTest, ReadsWhoActsAndWhoIsHit) {
  auto item = Read(R"({'From': {'Side': 'xA', 'QiShi': 40, 'HP': 7.1, 'State': {}},
    'To': [{'Side': 'a', 'HP': 12.2, 'State': {'HuDun': 1, 'PTHuDun': 0, 'TianZhiBaTi': 1, 'BaTi': 2}},
           {'FanJi': [{'Side': 'A', 'Index': 2, 'HP': 5, 'Yun': 1}], 'State': {'GeDang': 1}}]})");
  // Any side with a capital A in it is read as 0 here, "a" as 1, and a missing side, as in the
  // second target below, as -1.
  EXPECT_EQ(item->from->side, 0);
  // Life within an entry is rounded up, 7.1 to 8 and 12.2 to 13, unlike the totals of the report,
  // which are cut.
  EXPECT_EQ(item->from->hp, 8);
  EXPECT_TRUE(item->from->isHpChanged);
  EXPECT_EQ(item->from->batiType, 1);
  EXPECT_EQ(item->from->bati, -1);
  const FightTo& first = *item->tos[0];
  EXPECT_EQ(first.side, 1) << "a small a is no A";
  EXPECT_EQ(first.hp, 13);
  EXPECT_EQ(first.huDun, 0);
  EXPECT_EQ(first.bati, 2);
  EXPECT_EQ(first.batiType, 6);
  EXPECT_FALSE(first.qishiChanged);
  const FightTo& second = *item->tos[1];
  EXPECT_EQ(second.side, -1);
  EXPECT_EQ(second.batiType, 0) << "blocking is a super-armour of the actor only";
  ASSERT_EQ(second.fanjiItems.size(), 1u);
  EXPECT_EQ(second.fanjiItems[0]->Yun, 1);
}

TEST_F(BattleEntryTest, EffectsOfBuffsAndNewPets) {
  auto buff = Read("{'Buff': 1, 'Id': 4, 'To': [{'HP': 3}, {'Id': 27}]}");
  EXPECT_FALSE(buff->from);
  // The first target has no Id of its own and takes the 4 of the entry; the second one's own 27
  // goes before it.
  EXPECT_EQ(buff->tos[0]->buffId, FightEffect::Effects_ZhongDu);
  EXPECT_EQ(buff->tos[1]->buffId, FightEffect::Effects_HuiFu);
  SignIn();
  auto phantom = Read(R"({'RSkill': 1, 'From': {'Side': 'B', 'RSId': 9502},
    'To': [{'Side': 'B', 'IndexTo': 7, 'Name': 'x', 'Level': 3, 'ResId': 10104, 'QiShi': 20, 'HP': 9.5}]})");
  ASSERT_TRUE(phantom->tos[0]->startData);
  // Rounded up from 9.5, like other life in an entry. ZhiYeId is not in the entry at all and is
  // looked up by ResId.
  EXPECT_EQ(phantom->tos[0]->startData->hp, 10);
  EXPECT_EQ(phantom->tos[0]->startData->ZhiYeId, 5) << "that of the species";
  EXPECT_EQ(phantom->tos[0]->indexTo, 7);
}

}  // namespace
}  // namespace game
