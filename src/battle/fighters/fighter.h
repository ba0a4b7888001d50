// A pet on the battle ground. The playback hands it what the report says about it, and calls Logic once a
// tick; it moves, shows its life and momentum, and tells when it is done.
//
// Requests for a state or a step of it (`nextState`, `nextSubState`) are taken up at its next tick. Movements
// are tweens; at their end they only make such requests.
#pragma once

#include "battle/fighters/overlays.h"
#include "battle/figures/fixed_point.h"
#include "battle/report/round_item.h"

namespace game {

class FightScreen;

class FightScreenMonster : public Object {
 public:
  enum State {
    STATE_NONE,
    STATE_STAND,
    STATE_ATTACK,
    STATE_HURT,
    STATE_MISS,
    STATE_JUEJI,  // the special move
    STATE_GEDANG,
    STATE_FANJI,  // hitting back
    STATE_DEADING,
    STATE_DEAD,
    STATE_MOFA_ATTACK,  // magic, without moving
    STATE_ClearBuff,
    STATE_DoBuff
  };
  enum SubState {
    None = -1,
    STATE_SUB_WAIT,
    STATE_JUEJI_SUB_攻击,
    STATE_JUEJI_SUB_后摇,
    STATE_JUEJI_SUB_保持,
    STATE_JUEJI_SUB_产生分身效果,
    STATE_GONGJI_SUB_移动到位,
    STATE_GONGJI_SUB_等待,
    STATE_GONGJI_SUB_攻击前进,
    STATE_GONGJI_SUB_攻击后退,
    STATE_GONGJI_SUB_攻击,
    STATE_GONGJI_SUB_攻击后摇,
    STATE_GONGJI_SUB_归位
  };
  static constexpr float EffectOffsetZ = -2, AtkMoveOffsetZ = -1, TitleOffsetZ = -0.1f;
  static constexpr float SPRITE_TOP_OFFSET_Y = 60;

  Ptr<FightScreen> fs;
  int timer = 0;
  int waitTimer = 0;  // before an attack starts to move
  int nextState = STATE_STAND;
  int curState = STATE_NONE;
  int curSubState = None;
  int nextSubState = None;
  Ptr<QVSprite> sprite;
  int hpMax = 0;
  int curHp = 0;
  int qiShi = 0;  // momentum, full at 100
  int side = 0;   // 1 looks to the left
  Ptr<FightMonsterTitle> title;
  // Of the entry that is played:
  using Group = std::vector<Ptr<FightScreenMonster>>;
  Group dests;                   // whom it acts on
  Ptr<FightScreenMonster> dest;  // the first of them, in a normal attack
  Ptr<FightScreenMonster> from;  // who acts on it
  Ref<RoundItem> roundItem;
  Ref<FightTo> fightTo;
  Spot spriteOriPos;      // its home
  bool hasMoved = false;  // it stands elsewhere
  int hpChanged = 0;
  bool shakeDone = true;
  Vec2 oldSpritePos;
  GuiJiTanHuang tanhuang;    // how it dodges
  Ptr<QVSprite> spriteBuff;  // its aura
  bool isFanJied = false;    // it is being hit back
  int fanjiHP = 0;           // what that leaves
  bool isOver = false;       // it has done its part of the entry
  Ref<FightMonsterStartData> startData = New<FightMonsterStartData>();
  bool isFrom = false;  // it acts
  Ptr<QVSprite> qishiEffect;
  Ptr<QVSprite> yingzi;  // its shadow
  Ref<SD_Pet> seed;
  Ptr<FightUI> mainUI;
  Ref<Template> jueJiEffectSeed;
  Ref<Template> baTiEffectSeed;
  FightMonsterDeBuffer debuffManager{*this};
  bool isHuanXiang = false;  // it appeared during the battle
  int index = 0;             // slot
  bool isRealHurt = false;   // a hurt shakes it

  void InitWithJson(const FightReportPet& pet);
  void InitWithStartData(const Ref<FightMonsterStartData>& data);  // appears during the battle
  void Init(FightScreen& screen, FightUI& ui, int slot);           // once its figure stands in its slot
  // Its part of an entry: a state begins or ends by itself, or it acts on others. False when there is nobody
  // to act on.
  void Begin(const Ref<RoundItem>& entry);
  bool Begin(const Ref<RoundItem>& entry, const std::vector<FightScreenMonster*>& targets);
  void Logic();
  bool CheckRoundOver() const;
  bool IsIdle() const;  // it stands or has fallen, and will not do anything by itself
  void ResetOneRound();
  void Reset();              // back to the start
  void FinishFight();        // drops whatever it is doing
  void Reappear();           // as if it had never fallen
  void TakeHome(Spot home);  // at once, or when it is back from what it is doing

  void ChangeHP(int finalHp);
  void zhongduInit();  // poison or recovery takes effect
  void AddSelfBuff(QVSprite* buff, bool flip, bool autoDestroy);

 private:
  // fighter.cpp
  void Enter(int state);
  void Step();
  void Play(const char* animation, bool loop = false);
  void PlayDash();
  void FaceBySide(bool away = false);
  void Request(int state) { nextState = state; }
  void Finish(int state = STATE_STAND);  // it is done, and goes on to this
  int Direction() const { return side == 0 ? 1 : -1; }
  bool TakeSubState();
  bool CountDown();  // true when the timer has run out
  bool IsHitMoment();
  void TakeActorMomentum();
  void StartShake();
  void ShowNumber(int value, float y);
  void EnterDeading();
  void EnterDead();

  // attack.cpp
  void EnterAttack();
  void StepAttack();
  void EnterMagicAttack();
  void StepMagicAttack();
  void StepCounter();
  void EnterStrikeStep();
  void DashTo(const FightScreenMonster& target);
  void DashHome(std::function<void(FightScreenMonster&)> then);
  void StrikeTargets();
  void StrikeBack();
  float GetPuTongGongJIDestPosXFP(bool isFanji) const;

  // ultimate.cpp
  void EnterUltimate();
  void StepUltimate();
  void Resolve();
  void AnnounceClone();
  void HitWithUltimate();
  void CreateClone();

  // hurt.cpp
  void EnterHurt();
  void StepHurt();
  void EnterMiss();
  void StepMiss();
  void EnterClearBuff();

  // effects.cpp
  void AddWorldBuff(QVSprite* buff, bool flip, bool autoDestroy);
  void ShowMark(const char* animation, float x);
  void ShowGeDang();
  void ShowBaoJi();
  void ShowShanBi();
  void ShowFanJi();
  void LoadJiEffectSeed();
  void ShowJueJiEffect(FightScreenMonster& target) { ShowJueJiEffectAdd(target, jueJiEffectSeed); }
  void ShowJueJiEffectAdd(FightScreenMonster& target, const Ref<Template>& mark);
  void LoadBaTiEffectSeed();
  void ShowBaTiEffect();
  void CreateBaTiEffectBuff();
  void ShowJueDuiFangYuEffect();
  void ShowYinShenYuEffect();
  void ClearDebuff();
  void ClearBuTi();
  void DropAura(bool shrink);
  void Logic气势();
  void CreateSpriteYingZi();
  void AdjustFlyMonster();
  void CreateTitle();
  float GetSpriteTopY() const { return sprite->areaInWorld().Top(); }

  friend class IRoleSkill;
};

}  // namespace game
