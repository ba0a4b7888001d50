// Plays a battle report: makes the fighters, hands them one entry after the other and waits until it has been
// played. The window calls Logic once a fixed step; all times here count such ticks.
#pragma once

#include <map>
#include <vector>

#include "battle/fighters/fighter.h"
#include "battle/trainer/role_skill_data.h"
#include "engine/input/pointer.h"

namespace game {

class FightReport;
class IRoleSkill;
class RSIconItem;
class Tooltip;

class FightScreen : public Object {
 public:
  enum { FIGHT_STATE_WAITING, FIGHT_STATE_FIGHTING, FIGHT_STATE_FIGHOVER, FIGHT_STATE_等待结束 };
  static constexpr float EffectOffsetZ = -2;
  static constexpr int SIDE_A = 0, SIDE_B = 1;
  using Fighters = std::vector<Ref<FightScreenMonster>>;

  Fighters groupA, groupB;              // by slot, none for an empty one
  Fighters groupABackUp, groupBBackUp;  // as they were at the start
  std::vector<Ref<RoundItem>> fightProcess;
  int curProcessIndex = 0;
  int nextProecessIndex = 0;  // -1 while an entry is being played
  int curState = FIGHT_STATE_WAITING;
  int nextState = FIGHT_STATE_WAITING;
  Ref<RoundItem> ri;
  Ref<FightFrom> from;
  Ref<IRoleSkill> fts;  // the trainer's skill that is being played
  int timer = 0;
  Ref<Template> spriteSeedNormalEffect;  // marks of hits
  bool isFightOver = false;
  bool aWin = false;
  std::map<String, Ref<Template>> seedsCache;
  Ptr<FightUI> mainUI;
  int deadTimer = 0;  // the end comes no sooner
  int curRound = 0;
  RoleSkillData rskillA, rskillB;
  Ptr<Tooltip> lastToolTip;

  explicit FightScreen(FightUI& ui);
  ~FightScreen() override;
  void InitWithResult(const FightReport& report);
  void Logic();
  void Replay();
  void JumpFight();  // to the end

  // --- figures ---
  Ref<Template> LoadSpriteSeed(const String& name);  // a species' number, or an effect
  QVSprite* CreateSprite(const String& name);
  QVSprite* CreateEffect(const String& name);
  QVSprite* CreateEffectWithSeed(Template& seed);
  void AddWorldBuff(QVSprite* effect, Spot place, bool flip, bool autoDestroy);
  static void SetUpEffect(QVSprite& effect, bool flip, bool autoDestroy);
  void ShowNormalAttackEffect(FightScreenMonster& target);
  void SetMonsterSprite(const Ref<FightScreenMonster>& fighter, int side, int index);
  void AddPhantom(const Ref<FightMonsterStartData>& data, int side, int index);

  // --- places ---
  FightScreenMonster* FighterAt(int side, int index) const;  // none for an empty slot
  Fighters& Group(int side) { return side == SIDE_A ? groupA : groupB; }
  Fighters& BackUp(int side) { return side == SIDE_A ? groupABackUp : groupBBackUp; }
  RoleSkillData& Skills(int side) { return side == SIDE_A ? rskillA : rskillB; }
  Spot GetWorldCenter() const;
  Spot GetMonsterSpritePos(int side, int index) const;
  void FollowSlots();  // they have moved
  RSIconItem* GetRSIconItem(int side, int skill) const;
  void ShowSpriteInfo(const FightScreenMonster& fighter, Vec2 point);

 private:
  // fight_screen.cpp
  void BuildSide(const FightReportRole& role, int side);
  void ShowSkillIcons(int side);
  void TakeNextState();
  bool IsEntryOver();
  void Advance();
  void UpdateSkill(const FightFrom& caster);
  void WaitForEnd();
  static bool IsSettled(const Fighters& group);
  void QuikOver();
  void ReSetRound();
  void ReplaySide(int side);

  // dispatch.cpp: false when nobody has anything to do
  bool Dispatch();
  bool StartSkill();
  bool StartAction();
  bool StartBuff();
  std::vector<FightScreenMonster*> Targets();
};

// Tells about a pet when its figure is tapped.
class FightPetClick : public Component, public HandlesClick {
  TYPE(FightPetClick, Component)
  Ptr<FightScreenMonster> pet;
  void OnPointerClick(PointerEvent* event) override;
};

}  // namespace game
