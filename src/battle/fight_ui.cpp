/*
 * Runs the window of one battle, from a checked report to the result screen. Show lets through
 * only a report without a fault; once the window exists, SetData fills it, builds the playback and
 * registers the states. From then on FixedStep drives the state machine: a task's story, the
 * battle, a second story if it was won, then the result, which closes the window or sends it back
 * to the battle for a replay. The states share cfg and fs, so SetData must come before any step.
 */
#include "battle/fight_ui.h"

#include "battle/figures/qv_sprite.h"
#include "battle/playback/fight_screen.h"
#include "battle/results/fight_result.h"
#include "battle/results/fight_role_info.h"
#include "battle/trainer/skill_icons.h"
#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/root/logic_screen.h"
#include "core/save/game_save.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "engine/draw/image.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/small_widgets.h"

namespace game {

REGISTER(FightUI, "FightUI")

constexpr int kQuick = 0, kNormal = 1;  // as the player's settings keep it

// --- opening ---

bool FightUI::MayPlay(const FightConfig& config) {
  const String& fault = config.report->fault;
  if (fault.IsNone()) return true;
  LogError("a battle report with a fault at ", fault);
  InfoBox::Notice(Lng::GetText("Fight.战报有误"));
  return false;
}

void FightUI::Show(const Ref<FightConfig>& config) {
  if (!MayPlay(*config)) {
    // No window opens here, so Close will not run the callback later; it has to run now.
    if (config->callback) config->callback();
    return;
  }
  FullWindowManager::Instence()->CreateAsync(
      UI_PATH, [config](Node* window) { window->Get<FightUI>()->SetData(config); });
}

void FightUI::SetData(const Ref<FightConfig>& config) {
  cfg = config;
  LayOutSlots();
  ShowBackground();
  ShowPlayers();
  SetSkipFightButton();
  skipFight->SetActive(false);
  switcher_QuickBattle->Owner().SetActive(false);
  fs = New<FightScreen>(*this);
  fs->InitWithResult(*cfg->report);
  // Lets FixedStep through, which uses fs and so must not work before it exists.
  inited = true;
  RegisterStates();
  sm.ChangeState(State::战斗开始等待);
}

void FightUI::ShowBackground() {
  if (cfg->bg) bg->SetPicture(cfg->bg);
  Vec2 screen = Stage::ScreenSize(), size = bg->Owner().Size();
  // The larger ratio makes the picture cover the screen, and the 1 keeps it from shrinking. A
  // picture of 1000 by 500 on a screen of 1200 by 800 gets max(1, 1.2, 1.6) = 1.6 and measures
  // 1600 by 800.
  bg->Owner().SetScale(std::max({1.f, screen.x / size.x, screen.y / size.y}));
}

// Each side's grid lies in the middle of its half. The window may be resized in the middle of a battle.
void FightUI::LayOutSlots() {
  constexpr float kGap = 50, kDrawnFor = 854;
  laidOutFor = Stage::ScreenSize();
  auto width = float(LogicScreen::width());
  // The middle between the gap and the screen's edge. At a width of 854 this is (427 - 50) / 2 +
  // 50 = 238.5, so the grids stand at -238.5 and 238.5.
  float x = (width / 2 - kGap) / 2 + kGap;
  for (Node* grid : {posA.Get(), posB.Get()}) {
    grid->SetPosition({grid == posA.Get() ? -x : x, grid->Position().y});
    grid->SetScale({width / kDrawnFor, 1.5f});
  }
}

void FightUI::ShowPlayers() {
  const FightReport& report = *cfg->report;
  bool showsFirstStrike = report.a->uId != MainData::role->uId || report.b->XianGong != 0;
  infoRootA->SetData(report.a, showsFirstStrike);
  infoRootB->SetData(report.b, showsFirstStrike);
}

// --- the course of a battle ---

void FightUI::RegisterStates() {
  sm.Register(State::战斗开始等待, [this] { TellStory(false, State::战斗); });
  sm.Register(State::战斗, [this] { EnterFight(); }, [this] { LeaveFight(); }, [this] { StepFight(); });
  sm.Register(State::战斗结束等待, [this] {
    if (cfg->IsWin())
      TellStory(true, State::奖励);
    else
      sm.ChangeState(State::奖励);
  });
  sm.Register(State::奖励, [this] { ShowResult(); });
}

// What a task has to say about the dungeon, then the next state.
void FightUI::TellStory(bool isEnd, State next) {
  Ptr<FightUI> self = this;
  MainData::role->TaskManager()->ShowDungeonDialog(cfg->dungeonID, isEnd, [self, next] {
    // The dialog may answer after the window has gone.
    if (self) self->sm.ChangeState(next);
  });
}

void FightUI::FixedStep() {
  if (!inited) return;
  // A new screen size is dealt with before the states step, so this tick's playback already works
  // with the new slots.
  if (!(laidOutFor == Stage::ScreenSize())) {
    LayOutSlots();
    ShowBackground();
    fs->FollowSlots();
  }
  sm.Update();
}

void FightUI::EnterFight() {
  SetSkipFightButton();
  switcher_QuickBattle->Owner().SetActive(cfg->canQuickBattle);
  SetTimeScale(1);
  // The kept choice goes the same way as a click, so speed and switcher agree from the start.
  if (cfg->canQuickBattle) OnQuickBattle(MainData::gameSave()->加速战斗倍数);
}

void FightUI::StepFight() {
  fs->Logic();
  if (fs->isFightOver) sm.ChangeState(State::战斗结束等待);
}

void FightUI::LeaveFight() {
  skipFight->SetActive(false);
  switcher_QuickBattle->Owner().SetActive(false);
  // The story and the result run at normal speed. The saved choice stays as it is, and a replay
  // takes it up again in EnterFight.
  SetTimeScale(1);
}

// The window may also be taken away in the middle of a battle.
void FightUI::Disabled() {
  if (inited) GameUtil::SetTimeScale(1);
}

void FightUI::Destroyed() {
  if (cfg && cfg->interrupted && !isClosed && MainData::role) cfg->interrupted();
}

void FightUI::Play(Sound sound) const {
  if (sound < sfxs.Count()) GameUtil::PlaySound(sfxs[sound]);
}

// --- speed and skipping ---

void FightUI::SetSkipFightButton() {
  skipFight->SetActive(cfg->canSkipFight);
}

void FightUI::OnSkipFightClick() {
  skipFight->SetActive(false);
  fs->JumpFight();
  switcher_QuickBattle->Owner().SetActive(false);
}

void FightUI::OnQuickBattle(int index) {
  // Index and page run opposite ways: index 0 gives scale 3 and page 1, index 1 gives scale 1 and
  // page 0.
  SetTimeScale(index == kQuick ? 3 : 1);
  Ref<GameSave> save = MainData::gameSave();
  save->加速战斗倍数 = index == kQuick ? kQuick : kNormal;
  save->Save();
}

void FightUI::SetTimeScale(float scale) {
  switcher_QuickBattle->SetIdx(scale == 1 ? 0 : 1);
  GameUtil::SetTimeScale(scale);
}

// --- the end ---

const Ref<Template>& FightUI::ResultTemplate() const {
  static const Ref<Template> kNone;
  switch (cfg->fType) {
    case FightType::打副本:
    case FightType::历练塔:
      return dunFightResultUI;
    case FightType::藏宝阁:
      return treasureMapFightResultUI;
    case FightType::劫镖:
    case FightType::切磋:
      return friendFightResultUI;
    case FightType::天梯:
      return ladderFightResultUI;
    case FightType::新人王:
      return newFightResultUI;
    case FightType::武道大会:
      return masterFightResultUI;
    default:
      return kNone;
  }
}

void FightUI::ShowResult() {
  const Ref<Template>& seed = ResultTemplate();
  Node* panel = seed ? UIManager::AddUI(*seed, UIManager::PopHideViewType::Alpha变换, 0.2f) : nullptr;
  auto* result = panel ? panel->Get<FightResultUI>() : nullptr;
  // A kind without a template, or a panel without the component, ends the battle here with no
  // result screen.
  if (!result) return Close();
  Ptr<FightUI> self = this;
  FightResultUI::Step replay = [self] {
    // The playback is rewound before the state changes; the battle state then brings back the
    // buttons and the speed, and the result comes again at the end.
    self->fs->Replay();
    self->sm.ChangeState(State::战斗);
  };
  if (cfg->fType == FightType::藏宝阁) replay = {};
  result->SetData(cfg, replay, [self] { self->Close(); });
}

void FightUI::Close() {
  // Must be set before the window goes, or Destroyed would report an interruption.
  isClosed = true;
  FullWindowManager::Instence()->Back();
  if (cfg->callback) GameUtil::RunDelay(0.2f, cfg->callback);
}

}  // namespace game
