// A battle on the screen: it is played, sped up, skipped, and shows how it ended.
#include "server/battle/battle.h"
#include "battle/fight_ui.h"
#include "battle/fighters/fighter.h"
#include "battle/playback/fight_screen.h"
#include "battle/trainer/role_skill.h"
#include "battle/trainer/skill_icons.h"
#include "core/game_util.h"
#include "core/lng.h"
#include "core/random.h"
#include "core/save/game_save.h"
#include "data/player/role.h"
#include "engine/draw/image.h"
#include "engine/draw/window.h"
#include "engine/sound/mixer.h"
#include "kit/island.h"
#include "net/requests/village_a_to_f.h"
#include "res/icons.h"

namespace game {
namespace {

// Plays battles in the real window and compares what is seen there with the report. Challenge gets
// a report from the local server, Sparring wraps it in a configuration, and Show opens the window
// and waits until the fight runs. WaitForResult and ExpectRemains work on the window that Show has
// found, so they must come after it. Further down, random teams and damaged reports are played to
// see that each accepted battle reaches its end.
class BattleTest : public kit::IslandTest {
 protected:
  // The time scale is global, so a test that stops during a quick battle would otherwise speed up
  // the next one.
  ~BattleTest() override { GameUtil::SetTimeScale(1); }

  // As the card of another player does.
  BonDocument Challenge(const char* formation) {
    BonDocument report;
    auto ask = New<UL_villagecp_csfight_qiecuo>(0, 1, formation);
    GSHttp::Instance()->Send(ask,
                             [&](GameCmdContext& ctx) { report = ctx.response["report"].AsBonDocument(); });
    // The callback writes into a local variable, so the function must not return before the answer
    // is there.
    WaitForAnswer([&] { return report.Count() > 0; });
    return report;
  }
  Ref<FightConfig> Sparring(const BonDocument& report) {
    return FightConfig::Create切磋(report, ResLoad::LoadFightBg(316), [this] { isBack = true; });
  }
  void Show(const Ref<FightConfig>& config) {
    FightUI::Show(config);
    WaitUntil([&] {
      if (Node* window = Stage::Find("FightUI")) battle = window->Get<FightUI>();
      // The window can be found before its fight screen exists, and both are needed by the tests.
      return battle && battle->fs;
    });
    WaitUntil([&] { return battle->sm.curState == FightUI::State::战斗; });
  }
  void WaitForResult() {
    // A far longer limit than usual, as a whole battle is played at its own pace.
    WaitUntil([&] { return battle->sm.curState == FightUI::State::奖励; }, 300);
    Wait(0.5f);
  }
  // What everybody has left, as the screen shows it.
  void ExpectRemains() {
    const FightReport& report = *battle->cfg->report;
    for (int side : {0, 1}) {
      const auto& pets = (side == 0 ? report.a : report.b)->Monsters;
      for (int i = 0; i < pets.Count(); ++i) {
        // Empty places have no fighter on the screen to ask.
        if (!pets[i]) continue;
        const FightScreenMonster& fighter = *battle->fs->FighterAt(side, i);
        EXPECT_EQ(fighter.curHp, pets[i]->HpRemain) << side << " " << i;
        if (fighter.title) {
          // The bar has to agree as well as the number: 15 of 30 must fill it to 0.5, give or take
          // 0.01.
          EXPECT_NEAR(fighter.title->hp->fillAmount, float(fighter.curHp) / float(fighter.hpMax), 0.01f)
              << side << " " << i;
        }
        // Compared both ways: who has nothing left must lie dead, and who has something left must
        // not.
        EXPECT_EQ(fighter.curState == FightScreenMonster::STATE_DEAD, pets[i]->HpRemain == 0);
      }
    }
  }
  Ptr<FightUI> battle;
  bool isBack = false;
};

TEST_F(BattleTest, FightersStayInTheirPlacesWhenTheWindowIsResized) {
  EnterIsland();
  Show(Sparring(Challenge("1,2,3,4")));
  EXPECT_FALSE(Sees("常速")) << "from level 10";
  EXPECT_FALSE(Sees("skipFight")) << "for VIPs";
  EXPECT_TRUE(WaitUntil([] { return Mixer::Hears("sounds/battle_hit.wav"); }, 20));
  int home = 0;
  auto look = [&] {
    for (int side : {0, 1}) {
      for (int i = 0; i < 9; ++i) {
        FightScreenMonster* fighter = battle->fs->FighterAt(side, i);
        // Empty places are passed over, and so are fighters away on an attack or taking a hit, who
        // are rightly somewhere else.
        if (!fighter || !fighter->IsIdle()) continue;
        ++home;
        // Asked anew each time, since the place moves with the size of the window.
        Vec2 slot = battle->fs->GetMonsterSpritePos(side, i).at;
        EXPECT_LT((fighter->sprite->position() - slot).Length(), 2) << side << " " << i;
      }
    }
  };
  for (Vec2 size : {Vec2{800, 600}, {1700, 720}, {600, 800}, {1280, 720}}) {
    Window::Open({"tests", size, false, false});
    for (int i = 0; i < 15; ++i) {  // some of them are on their way just now
      Wait(0.13f);
      look();
    }
    SavePicture(Concat("battle_resized_", int(size.x)));
    Rect ground = battle->bg->Owner().WorldRect();
    EXPECT_GE(ground.w, Stage::ScreenSize().x);
    EXPECT_GE(ground.h, Stage::ScreenSize().y);
  }
  // Shows that the look at the fighters did not just skip them all.
  EXPECT_GT(home, 100);
}

TEST_F(BattleTest, PlaysToItsEndAtBothSpeedsAndIsSkipped) {
  ChangePlayer([](server::BonDocument player) {
    player.Set("uName", "阿星");
    // The button for speed appears from this level on.
    player.Set("level", 10);
  });
  EnterIsland();
  Reload();
  Ref<FightConfig> config = Sparring(Challenge("1,2,3,4"));
  // Allows skipping for this battle without making the player a VIP.
  config->canSkipFight = true;
  Show(config);
  for (int i = 0; i < 4; ++i) {
    Wait(0.7f);
    SavePicture(Concat("battle_", i));
  }
  EXPECT_EQ(GameUtil::GetTimeScale(), 1);
  // Starts after the four pictures, so some 2.8 seconds of the battle are missing from the normal
  // time. That makes the comparison with the quick battle, timed from its start, the stricter.
  double start = Clock::RealTime();
  WaitForResult();
  double normal = Clock::RealTime() - start;
  ExpectRemains();
  SavePicture("battle_result");
  EXPECT_EQ(Texts(config->IsWin() ? "win" : "lose")[0],
            Lng::GetText(config->IsWin() ? "UI.你获得了胜利" : "UI.再接再厉").str());

  Tap(config->IsWin() ? "win/重播" : "lose/重播");
  // The replay uses the same window and the same report, so ExpectRemains must hold again
  // afterwards.
  WaitUntil([&] { return battle->sm.curState == FightUI::State::战斗; });
  Tap("常速");
  EXPECT_EQ(GameUtil::GetTimeScale(), 3);
  // The save does not hold the factor 3 itself.
  EXPECT_EQ(MainData::gameSave()->加速战斗倍数, 0);
  start = Clock::RealTime();
  Wait(2);
  SavePicture("battle_quick");
  WaitForResult();
  EXPECT_LT(Clock::RealTime() - start, normal * 0.6);
  // The result is shown at normal speed, though the choice is kept for the next replay.
  EXPECT_EQ(GameUtil::GetTimeScale(), 1);
  ExpectRemains();

  Tap(config->IsWin() ? "win/重播" : "lose/重播");
  WaitUntil([&] { return battle->sm.curState == FightUI::State::战斗; });
  EXPECT_EQ(GameUtil::GetTimeScale(), 3) << "as fast as the last one";
  Wait(2);
  Tap("skipFight");
  start = Clock::RealTime();
  WaitForResult();
  // Includes the half second that WaitForResult adds at its end.
  EXPECT_LT(Clock::RealTime() - start, 3);
  ExpectRemains();
  // Opens a tooltip over the result, to see that closing the window takes it away too.
  battle->fs->ShowSpriteInfo(*battle->fs->FighterAt(0, 0), {-600, 0});
  Tap(config->IsWin() ? "win/确定" : "lose/确定");
  WaitUntil([&] { return isBack; });
  // The pointer becomes empty when the window is destroyed.
  WaitUntil([&] { return !battle; });
  EXPECT_FALSE(TryFind("Tooltip")) << "it told about the battle";
}

TEST_F(BattleTest, ReportsThatCannotBePlayedAreRefused) {
  EnterIsland();
  BonDocument report = Challenge("1,2,3,4");
  BonArray process = report["Process"].AsBonArray();
  // A summoned pet without its data, a blow struck back at a trainer's skill, and a blow struck
  // back without HP.
  const BonDocument faults[] = {
      {{"From", BonDocument{{"Side", "A"}, {"RSId", 9502}}},
       {"RSkill", 1},
       {"To", BonArray{BonDocument{{"IndexTo", -1}}}}},
      {{"From", BonDocument{{"Side", "A"}, {"RSId", 9504}}},
       {"RSkill", 1},
       {"To", BonArray{BonDocument{{"FanJi", BonArray{}}}}}},
      {{"From", BonDocument{{"Side", "A"}}},
       {"To", BonArray{BonDocument{{"FanJi", BonArray{BonDocument{{"Index", 0}}}}}}}}};
  for (const BonDocument& fault : faults) {
    isBack = false;
    // Changes the report itself, as the array shares its content. Each fault takes the place of
    // the one before, so there is never more than one.
    process.Set(0, fault);
    ExpectError("a battle report with a fault at Process.0");
    FightUI::Show(Sparring(report));
    // Without waiting: a refused battle goes back within the call to Show.
    EXPECT_TRUE(isBack);
    Wait(0.3f);
    EXPECT_EQ(TextOf("InfoBox"), Lng::GetText("Fight.战报有误").str());
    EXPECT_FALSE(TryFind("FightUI"));
  }
  // Asked for again, because the old report still carries the last fault.
  Ref<FightConfig> sound = Sparring(Challenge("1,2,3,4"));
  Show(sound);
  EXPECT_TRUE(battle) << "the next one is played";
}

// Random pets with full momentum, and every skill that a trainer can have.
server::LineUp Mighty(const server::World& world, int firstSkill) {
  BonArray species = world.Tables()["pet"].AsBonArray();
  BonDocument player{{"uId", 7}, {"uName", "驯兽师"}, {"level", 30}}, pets, skills;
  std::string formation;
  for (int i = 0; i < 7; ++i) {
    int kind = species.At(Random::Below(species.Count()))["pId"].AsInt();
    pets.Set(Concat(i + 1), BonDocument{{"mypId", i + 1}, {"pId", kind}, {"pLevel", 30}, {"starLevel", 5}});
    // The odd turns bring the commas on both sides: "1", ",2,", "3" and so on join to
    // "1,2,3,4,5,6,7".
    formation += i % 2 ? Concat(",", i + 1, ",") : Concat(i + 1);
  }
  for (int i = 0; i < 5; ++i) {
    // Five skills in a row, starting again after 9516: from 14 on they are 9515, 9516, 9501, 9502
    // and 9503.
    int skill = 9501 + (firstSkill + i) % 16;
    skills.Set(Concat(skill), BonDocument{{"rkId", skill}, {"lv", 3}, {"index", i + 1}});
  }
  player.Set("mypets", pets);
  player.Set("myRoleSkill", skills);
  server::LineUp made = server::PlayersLineUp(world, player, formation);
  for (auto& slot : made.slots) {
    if (slot) slot->momentum = 100;
  }
  // Brings the skills into the first rounds, before the battle can be over.
  for (server::TrainerSkill& skill : made.skills) skill.firstRound = Random::Between(1, 3);
  return made;
}

// Changes one value somewhere below.
BonValue Damaged(const BonValue& tree) {
  const BonValue odd[] = {nullptr, -1, 0, 9, INT_MAX, "A", BonArray{}, BonDocument{}};
  BonArray array = tree.AsBonArray();
  BonDocument document = tree.AsBonDocument();
  // Goes deeper in eight of nine cases and otherwise replaces the whole branch. Plain values and
  // empty containers are always replaced.
  if (tree.IsBonArray() && array.Count() > 0 && Random::Below(9) > 0) {
    int at = Random::Below(array.Count());
    // Writes into the tree it was given; the return value serves the level above, which puts it
    // back in its place.
    array.Set(at, Damaged(array.At(at)));
    return tree;
  }
  if (tree.IsBonDocument() && document.Count() > 0 && Random::Below(9) > 0) {
    int skipped = Random::Below(document.Count());
    String name;
    for (const auto& element : document) {
      // Only notes the name, so that the document is not changed while it is being walked through.
      if (skipped-- == 0) name = element.name;
    }
    document.Set(name, Damaged(document[name]));
    return tree;
  }
  return odd[Random::Below(int(std::size(odd)))];
}

TEST_F(BattleTest, HoweverAReportIsDamagedTheBattleEnds) {
  SignIn();
  int played = 0;
  for (int number = 0; number < 60; ++number) {
    BonDocument report;
    server.WithWorld([&](server::World& world) {
      report = server::Fight(Mighty(world, number * 5), Mighty(world, number * 5 + 3));
    });
    BonArray all = report["Process"].AsBonArray(), part;
    // Keeps a stretch of up to eight entries, which makes the battle short and lets it begin
    // anywhere. With 30 entries it starts at 0 to 21; with eight or fewer, the 1 makes it start at
    // 0.
    int first = Random::Below(std::max(1, all.Count() - 8));
    for (int i = first; i < std::min(all.Count(), first + 8); ++i) part.Add(all.At(i));
    report.Set("Process", part);
    Damaged(part);
    Ref<FightConfig> config = Sparring(report);
    // A fault that is found is a good end too; only reports that pass the check have to be played.
    if (!config->report->fault.IsNone()) continue;
    auto* window = Open<FightUI>("UI/Fight/FightUI.prefab");
    window->SetData(config);
    // Any end will do, as a damaged report need not agree with what the screen shows. On failure
    // the report is printed so that it can be played again.
    EXPECT_TRUE(WaitUntil([&] { return window->fs->isFightOver; }, 60)) << report.ToJsonString().c_str();
    window->Owner().DestroyNow();
    ++played;
  }
  EXPECT_GT(played, 20) << "some faults do no harm";
}

TEST_F(BattleTest, PlaysWhateverTheServerComputes) {
  EnterIsland();
  // The same teams and battles in each run, so that the pictures can be compared.
  Random::Seed(5);
  // The first side starts at 0, 5, 10 and 15 with five skills each, so the four battles together
  // have all sixteen.
  for (int battleNumber = 0; battleNumber < 4; ++battleNumber) {
    BonDocument report;
    server.WithWorld([&](server::World& world) {
      report = server::Fight(Mighty(world, battleNumber * 5), Mighty(world, battleNumber * 5 + 3));
    });
    Show(Sparring(report));
    const void* skill = nullptr;
    int pictures = 0;
    // The condition also watches the battle: it is asked again and again while the fight runs and
    // takes pictures on the way.
    WaitUntil(
        [&] {
          const FightScreen& screen = *battle->fs;
          bool isNew =
              screen.fts && screen.fts->curState == 11 && screen.fts->timer == 5 && skill != screen.fts.Get();
          if (isNew) {
            // Remembers which skill has been pictured, so that it is not taken again while it
            // stays in the same state.
            skill = screen.fts.Get();
            SavePicture(Concat("battle_skill_", screen.ri->from->rsID));
          }
          if (!screen.fts && screen.from && screen.from->JueZhaoId > 0 && pictures < 3) {
            auto* actor = screen.FighterAt(screen.from->side, screen.from->index);
            if (actor && actor->curSubState == FightScreenMonster::STATE_JUEJI_SUB_后摇)
              SavePicture(Concat("battle_special_", battleNumber, "_", pictures++));
          }
          return battle->sm.curState == FightUI::State::奖励;
        },
        400);
    ExpectRemains();
    Wait(0.3f);
    // Still true from the battle before, which would end the wait below too early.
    isBack = false;
    Tap(battle->cfg->IsWin() ? "win/确定" : "lose/确定");
    WaitUntil([&] { return isBack && !battle; });
  }
}

}  // namespace
}  // namespace game
