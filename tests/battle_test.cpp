// A battle on the screen: it is played, sped up, skipped, and shows how it ended.
#include "battle/fight_ui.h"
#include "battle/fighters/fighter.h"
#include "battle/playback/fight_screen.h"
#include "battle/trainer/skill_icons.h"
#include "core/game_util.h"
#include "core/save/game_save.h"
#include "data/player/role.h"
#include "kit/island.h"
#include "net/requests/village_a_to_f.h"
#include "res/icons.h"

namespace game {
namespace {

class BattleTest : public kit::IslandTest {
 protected:
  ~BattleTest() override { GameUtil::SetTimeScale(1); }

  // As the card of another player does.
  BonDocument Challenge(const char* formation) {
    BonDocument report;
    auto ask = New<UL_villagecp_csfight_qiecuo>(0, 1, formation);
    GSHttp::Instance()->Send(ask,
                             [&](GameCmdContext& ctx) { report = ctx.response["report"].AsBonDocument(); });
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
      return battle && battle->fs;
    });
    WaitUntil([&] { return battle->sm.curState == FightUI::State::战斗; });
  }
  void WaitForResult() {
    WaitUntil([&] { return battle->sm.curState == FightUI::State::奖励; }, 300);
    Wait(0.5f);
  }
  // What everybody has left, as the screen shows it.
  void ExpectRemains() {
    const FightReport& report = *battle->cfg->report;
    for (int side : {0, 1}) {
      const auto& pets = (side == 0 ? report.a : report.b)->Monsters;
      for (int i = 0; i < pets.Count(); ++i) {
        if (!pets[i]) continue;
        const FightScreenMonster& fighter = *battle->fs->FighterAt(side, i);
        EXPECT_EQ(fighter.curHp, pets[i]->HpRemain) << side << " " << i;
        EXPECT_EQ(fighter.curState == FightScreenMonster::STATE_DEAD, pets[i]->HpRemain == 0);
      }
    }
  }
  Ptr<FightUI> battle;
  bool isBack = false;
};

TEST_F(BattleTest, PlaysToItsEndAtBothSpeedsAndIsSkipped) {
  ChangePlayer([](server::BonDocument player) {
    player.Set("uName", "阿星");
    player.Set("level", 10);
  });
  EnterIsland();
  Reload();
  Ref<FightConfig> config = Sparring(Challenge("1,2,3,4"));
  config->canSkipFight = true;
  Show(config);
  for (int i = 0; i < 4; ++i) {
    Wait(0.7f);
    SavePicture(Concat("battle_", i));
  }
  EXPECT_EQ(GameUtil::GetTimeScale(), 1);
  double start = Clock::RealTime();
  WaitForResult();
  double normal = Clock::RealTime() - start;
  ExpectRemains();
  SavePicture("battle_result");

  Tap(config->IsWin() ? "win/重播" : "lose/重播");
  WaitUntil([&] { return battle->sm.curState == FightUI::State::战斗; });
  Tap("常速");
  EXPECT_EQ(GameUtil::GetTimeScale(), 3);
  EXPECT_EQ(MainData::gameSave()->加速战斗倍数, 0);
  start = Clock::RealTime();
  Wait(2);
  SavePicture("battle_quick");
  WaitForResult();
  EXPECT_LT(Clock::RealTime() - start, normal * 0.6);
  EXPECT_EQ(GameUtil::GetTimeScale(), 1);
  ExpectRemains();

  Tap(config->IsWin() ? "win/重播" : "lose/重播");
  WaitUntil([&] { return battle->sm.curState == FightUI::State::战斗; });
  Wait(2);
  Tap("skipFight");
  start = Clock::RealTime();
  WaitForResult();
  EXPECT_LT(Clock::RealTime() - start, 3);
  ExpectRemains();
  Tap(config->IsWin() ? "win/确定" : "lose/确定");
  WaitUntil([&] { return isBack; });
  WaitUntil([&] { return !battle; });
}

}  // namespace
}  // namespace game
