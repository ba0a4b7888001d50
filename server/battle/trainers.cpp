// What the players themselves do in a battle.
#include <algorithm>

#include "server/battle/course.h"

namespace server {
namespace {

enum SkillId {
  kCheer = 9501,
  kPhantom,
  kParalyse,
  kHeal,
  kRevive,
  kLightning,
  kIronWall,
  kFire,
  kIce,
  kWind,
  kSilence,
  kPoison,
  kCleanse,
  kSoulThief,
  kShield,
  kMeteor
};

bool IsWeaker(const Fighter* a, const Fighter* b) {
  return PowerOf(a->who->traits) < PowerOf(b->who->traits);
}

}  // namespace

// One use of a trainer's skill. `to` tells what came of it: nothing when there was nobody to use it on.
struct Battle::Cast {
  Battle& battle;
  int side;
  TrainerSkill skill;
  Targets friends = battle.Living(side), enemies = battle.Living(1 - side);
  BonArray to = BonArray();

  void Do();

 private:
  Fighter& Strongest(const Targets& of) { return **std::ranges::max_element(of, IsWeaker); }
  Fighter& MostHurt() {
    return **std::ranges::min_element(
        friends, {}, [](const Fighter* each) { return float(each->life) / float(each->lifeMax); });
  }
  float Share() const { return 0.2f + 0.02f * float(skill.level); }  // by which traits rise
  int Grown(int value) const { return value * (10 + skill.level) / 11; }
  void Take(Fighter& from, int percent);

  void Report(const Fighter& fighter, const BonDocument& states) {
    BonDocument place = Place(fighter);
    if (states.Count() > 0) place.Set("State", states);
    to.Add(place);
  }
  void Raise(float Fighter::* factor, const char* state);
  void QuickenFriends();
  void Hold(const char* state, int momentum);
  void StealMomentum();
  void Burn(const Targets& all, const char* state);
  void ShieldFriend();
  void HealFriend();
  void Cleanse();
  void Strike(size_t most, float power, float loses);
  void Revive();
  void CreatePhantom();
  void Silence();
};

void Battle::UseTrainersSkills(int side) {
  for (Skill& skill : skills_[side]) {
    if (skill.ready > round_ || IsOver()) continue;
    BonDocument from{{"Side", Name(side)}, {"RSId", skill.seed.id}, {"CD", skill.seed.pause}};
    Cast cast{*this, side, skill.seed};
    if (std::exchange(skill.isSilenced, false)) {
      from.Set("Silence", 0);
    } else {
      cast.Do();
      if (cast.to.Count() == 0) continue;  // it waits
    }
    skill.ready = round_ + skill.seed.pause;
    process_.Add(BonDocument{{"RSkill", 1}, {"From", from}, {"To", cast.to}});
  }
}

void Battle::Cast::Do() {
  switch (skill.id) {
    case kCheer:
      return Raise(&Fighter::attack, "GongJi");
    case kIronWall:
      return Raise(&Fighter::defence, "FangYu");
    case kWind:
      return QuickenFriends();
    case kParalyse:
      return Hold("MaBi", 0);
    case kIce:
      return Hold("Dong", 30);
    case kSoulThief:
      return StealMomentum();
    case kFire:
      return Burn(battle.Reach(MostHurt(), 'r'), "ZhuoShang");
    case kPoison:
      return Burn(enemies, "ZhongDu");
    case kShield:
      return ShieldFriend();
    case kHeal:
      return HealFriend();
    case kCleanse:
      return Cleanse();
    case kLightning:
      return Strike(3, 1, 0.3f);
    case kMeteor:
      return Strike(enemies.size(), 0.8f, 0);
    case kRevive:
      return Revive();
    case kPhantom:
      return CreatePhantom();
    case kSilence:
      return Silence();
  }
}

// Takes `percent` of a full life for each level above the first; below 0 it heals. Nobody dies of it.
void Battle::Cast::Take(Fighter& from, int percent) {
  int life = from.lifeMax * percent * (skill.level - 1) / 100;
  Lose(from, std::min(life, from.life - 1));
}

// --- for friends ---

void Battle::Cast::Raise(float Fighter::* factor, const char* state) {
  for (Fighter* each : friends) {
    each->*factor += Share();
    Report(*each, {{state, 1}});
  }
}

void Battle::Cast::QuickenFriends() {
  constexpr int kDodge = 20;
  for (Fighter* each : friends) {
    each->dodge += Grown(kDodge);
    Report(*each, {{"JF", 1}});
  }
}

void Battle::Cast::ShieldFriend() {
  Fighter& hurt = MostHurt();
  hurt.isShielded = true;
  Take(hurt, -2);
  Report(hurt, {{"HuDun", 1}});
}

void Battle::Cast::HealFriend() {
  Fighter& hurt = MostHurt();
  if (hurt.life == hurt.lifeMax) return;
  Lose(hurt, -int(float(hurt.lifeMax) * (0.1f + Share())));
  Report(hurt, {});
}

void Battle::Cast::Cleanse() {
  for (Fighter* each : friends) {
    BonDocument ended = each->LetGo();
    Change(each->burning, nullptr, ended);
    if (ended.Count() == 0) continue;
    Take(*each, -2);
    Report(*each, ended);
  }
}

void Battle::Cast::Revive() {
  for (Fighter& fighter : battle.fighters_[side]) {
    if (!fighter.who || fighter.Lives() || fighter.isPhantom) continue;
    fighter.life = std::max(1, Grown(fighter.lifeMax * 2 / 5));
    fighter.momentum = fighter.StartingMomentum();
    fighter.LetGo();
    fighter.burning = nullptr;
    BonDocument place = Place(fighter);
    place.Set("IndexTo", fighter.slot);
    return to.Add(place);
  }
}

// The strongest friend's image, in a slot where nobody ever stood.
void Battle::Cast::CreatePhantom() {
  auto& slots = battle.fighters_[side];
  auto free = std::ranges::find(slots, nullptr, &Fighter::who);
  if (free == slots.end()) return;
  const Fighter& original = Strongest(friends);
  size_t slot = size_t(free - slots.begin());
  const Combatant& who = battle.phantoms_[side][slot].emplace(*original.who);
  free->who = &who;
  free->side = side;
  free->slot = int(slot);
  free->lifeMax = free->life = std::max(1, Grown(original.lifeMax / 3));
  free->isPhantom = true;
  to.Add(BonDocument{{"Side", Name(side)},
                     {"Index", original.slot},
                     {"IndexTo", free->slot},
                     {"Name", who.name},
                     {"Level", who.level},
                     {"ResId", who.species},
                     {"QiShi", 0},
                     {"HP", free->life},
                     {"HPMax", free->lifeMax},
                     {"JueZhaoId", who.skill},
                     {"ZhiYeId", who.job}});
}

// --- against enemies ---

void Battle::Cast::Hold(const char* state, int momentum) {
  Fighter& enemy = Strongest(enemies);
  BonDocument states = enemy.Hold(state);
  enemy.momentum = std::max(0, enemy.momentum - momentum);
  Take(enemy, 2);
  Report(enemy, states);
}

void Battle::Cast::StealMomentum() {
  Fighter& enemy = Strongest(enemies);
  enemy.momentum = 0;
  Take(enemy, 2);
  Report(enemy, {{"YueShi", 1}});
}

void Battle::Cast::Burn(const Targets& all, const char* state) {
  constexpr int kRounds = 3;
  for (Fighter* each : all) {
    Take(*each, 1);
    Report(*each, each->SetAlight(state, kRounds));
  }
}

// Each blow is an average fighter's times `power`, which loses the share `loses` from one to the next.
void Battle::Cast::Strike(size_t most, float power, float loses) {
  power *= 1 + 0.05f * float(skill.level);
  for (size_t i = 0; i < std::min(most, enemies.size()); ++i, power *= 1 - loses) {
    Lose(*enemies[i], std::max(1, int(battle.usual_.life * 0.25f * power)));
    Report(*enemies[i], {});
  }
}

// The client marks the skill that it finds by this rule, whether it is silenced already or not: the first
// that is due in this round or the next, else the one that is due first.
void Battle::Cast::Silence() {
  constexpr int kSoon = 2;
  Skill* next = nullptr;
  int least = 0;
  for (Skill& each : battle.skills_[1 - side]) {
    int wait = std::max(0, each.ready - battle.round_);
    if (!next || wait < least) next = &each, least = wait;
    if (wait < kSoon) break;
  }
  // Few battles see a second silence, and most enemies have no skill: so their blows are weaker from now on.
  for (Fighter* enemy : enemies) enemy->attack -= 0.08f + 0.02f * float(skill.level);
  BonDocument place{{"Side", Name(1 - side)}, {"Index", enemies[0]->slot}};
  if (next) {
    next->isSilenced = true;
    place.Set("Silence", 1);
  }
  to.Add(place);
}

}  // namespace server
