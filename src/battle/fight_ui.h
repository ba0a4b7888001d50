// The battle's window: two grids of nine slots, both sides' players, the playback, then the result screen of
// the battle's kind.
//
//   FightUI::Show(FightConfig::Create…(…))       // see fight_config.h
//
// A result screen is a template that the window's template names in the field of its kind, with a component
// derived from FightResultUI.
#pragma once

#include "battle/fight_config.h"
#include "core/state_machine.h"
#include "engine/sound/sound.h"
#include "engine/template/template.h"
#include "ui/panels/full_screen_ui.h"

namespace engine {
class Image;
}

namespace game {

class ContentSwitcherUI;
class FightJumpNumber;
class FightMonsterTitle;
class FightRoleInfoUI;
class FightRoleSkillText;
class FightScreen;
class RSIconGroup;

class FightUI : public FullScreenUI {
  TYPE(FightUI, FullScreenUI)
  static constexpr const char* UI_PATH = "UI/Fight/FightUI";
  FIELD(bg, Ptr<Image>);
  FIELD(posA, Ptr<Node>);  // child i is slot i
  FIELD(posB, Ptr<Node>);
  FIELD(center, Ptr<Node>);
  FIELD(rsIconGroupA, Ptr<RSIconGroup>);
  FIELD(rsIconGroupB, Ptr<RSIconGroup>);
  FIELD(fightJumpNumber, Ptr<FightJumpNumber>);  // to be copied, like the next two
  FIELD(fightRoleSkillText, Ptr<FightRoleSkillText>);
  FIELD(fightMonsterTitle, Ptr<FightMonsterTitle>);
  FIELD(infoRootA, Ptr<FightRoleInfoUI>);
  FIELD(infoRootB, Ptr<FightRoleInfoUI>);
  FIELD(skipFight, Ptr<Node>);
  FIELD(switcher_QuickBattle, Ptr<ContentSwitcherUI>);  // page 0 at normal speed, page 1 at triple
  FIELD(dunFightResultUI, Ref<Template>);
  FIELD(treasureMapFightResultUI, Ref<Template>);
  FIELD(ladderFightResultUI, Ref<Template>);
  FIELD(friendFightResultUI, Ref<Template>);
  FIELD(newFightResultUI, Ref<Template>);
  FIELD(masterFightResultUI, Ref<Template>);
  FIELD(rsShowPos, Ptr<Node>);
  FIELD(sfxs, List<Ref<AudioClip>>);  // by Sound

  enum Sound { kHit, kMagic, kSkill, kBlock, kDodge };
  enum class State { 战斗开始等待, 战斗, 战斗结束等待, 奖励 };
  Ref<FightScreen> fs;
  Ref<FightConfig> cfg;
  SimpleStateMachine<State> sm;

  // A report that cannot be played is refused with a word to the player; the callback comes all the same.
  static void Show(const Ref<FightConfig>& config);
  static bool MayPlay(const FightConfig& config);  // if not, tells the player
  void SetData(const Ref<FightConfig>& config);
  void Play(Sound sound) const;
  ACTION(OnSkipFightClick);
  ACTION(OnQuickBattle, int index);  // 0: triple speed
  void SetTimeScale(float scale);
  void SetSkipFightButton();
  void Close();

  void FixedStep() override;
  void Disabled() override;
  void Destroyed() override;

 private:
  void ShowBackground();
  void LayOutSlots();
  void ShowPlayers();
  void RegisterStates();
  void TellStory(bool isEnd, State next);
  void EnterFight();
  void StepFight();
  void LeaveFight();
  void ShowResult();
  const Ref<Template>& ResultTemplate() const;
  bool inited = false, isClosed = false;
  Vec2 laidOutFor;  // the screen's size
};

}  // namespace game
