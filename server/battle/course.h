// A battle as it goes on, writing its own report. Used in this folder only.
#pragma once

#include "server/battle/battle.h"
#include "server/draws.h"

namespace server {

struct Fighter {
  const Combatant* who = nullptr;
  int side = 0, slot = 0;
  int lifeMax = 0, life = 0, momentum = 0;
  bool isPhantom = false;
  const char* burning = nullptr;  // the state that costs life in each round
  int burns = 0;                  // rounds left
  bool isShielded = false;
  float attack = 1, defence = 1;  // factors, from trainers' skills
  int dodge = 0;

  bool Lives() const { return life > 0; }
  int Passive(int id) const;  // 0 without it
  int Get(Trait trait) const { return who->traits[trait]; }
  bool IsMagic() const { return Get(kMagicAttack) > Get(kAttack); }
  int StartingMomentum() const;

  // A state holds the fighter until it has lost a turn and that round has ended.
  bool IsHeld() const { return held_; }
  bool HasLostTurn() const { return hasLostTurn_; }
  void LoseTurn() { hasLostTurn_ = true; }
  // For the report:
  BonDocument Hold(const char* state);
  BonDocument LetGo();
  BonDocument SetAlight(const char* state, int rounds);

 private:
  const char* held_ = nullptr;  // by this state
  bool hasLostTurn_ = false;    // by held_
};

// A state takes the place of the one before, or ends it; `changes` says so to the client.
void Change(const char*& state, const char* to, BonDocument changes);

class Battle {
 public:
  Battle(const LineUp& a, const LineUp& b);
  BonDocument Run();

 private:
  using Targets = std::vector<Fighter*>;
  struct Skill {  // of a trainer
    TrainerSkill seed;
    int ready;  // the round in which it is used
    bool isSilenced = false;
  };
  struct Usual {  // averages over everybody, which all blows are measured by
    float life = 1, attack = 1, defence = 1, specialAttack = 1, specialDefence = 1;
  };

  // course.cpp
  void Measure();
  void PlayRound();
  void TakeTurn(Fighter& fighter);
  void LetGo();
  void Burn();
  bool IsOver() const { return !HasLife(0) || !HasLife(1); }
  bool HasLife(int side) const;
  int Score() const;
  std::vector<Fighter*> InOrder();
  Targets Living(int side);
  BonDocument StartOf(int side) const;
  BonArray RemainsOf(int side) const;

  // blows.cpp
  void Attack(Fighter& by);
  void UseSpecial(Fighter& by);
  Fighter* Facing(const Fighter& by);
  Targets Reach(const Fighter& by, char reach);
  int Damage(const Fighter& by, const Fighter& on, bool isSpecial, float power) const;
  BonDocument Hit(Fighter& by, Fighter& on, bool isSpecial, float power);
  void Counter(Fighter& by, Fighter& on, BonDocument to);

  // trainers.cpp
  struct Cast;
  void UseTrainersSkills(int side);

  // What entries are made of.
  static const char* Name(int side) { return side == 0 ? "A" : "B"; }
  static BonDocument Place(const Fighter& fighter);  // with life and momentum
  static void Lose(Fighter& fighter, int life);

  const LineUp* lineUps_[2];
  std::array<Fighter, 9> fighters_[2];  // without `who` where nobody stands
  std::array<std::optional<Combatant>, 9> phantoms_[2];
  std::vector<Skill> skills_[2];
  Usual usual_;
  int first_ = 0;  // the side that begins
  int round_ = 0;
  BonArray process_;
};

}  // namespace server
