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

constexpr int kWeakest = 0;  // least life
bool HasLessLife(const Fighter* a, const Fighter* b) {
  return a->life * int64_t(b->lifeMax) < b->life * int64_t(a->lifeMax);
}

BonDocument State(const char* name, int value) {
  return BonDocument{{name, value}};
}

}  // namespace

void Battle::UseTrainersSkills(int side) {
  for (Skill& skill : skills_[side]) {
    if (skill.ready > round_ || IsOver()) continue;
    BonDocument from{{"Side", Name(side)}, {"RSId", skill.seed.id}, {"CD", skill.seed.pause}};
    BonArray to;
    if (std::exchange(skill.isSilenced, false))
      from.Set("Silence", 0);
    else if (!Use(side, skill.seed, to, from))
      continue;  // there is nobody to use it on; it waits
    skill.ready = round_ + skill.seed.pause;
    process_.Add(BonDocument{{"RSkill", 1}, {"From", from}, {"To", to}});
  }
}

// A blow of the trainer's, as strong as a usual fighter's times `power`.
void Battle::Strike(int side, const TrainerSkill& skill, Fighter& on, float power, BonArray& to) {
  float strength = power * (1 + 0.05f * float(skill.level));
  Lose(on, std::max(1, int(usual_.life * 0.25f * strength)));
  to.Add(Place(on));
}

// False when it would do nothing now.
bool Battle::Use(int side, const TrainerSkill& skill, BonArray& to, BonDocument& from) {
  Targets friends = Living(side), enemies = Living(1 - side);
  std::sort(friends.begin(), friends.end(), HasLessLife);
  Fighter& weakest = *friends[kWeakest];
  Fighter& strongest = **std::max_element(enemies.begin(), enemies.end(), [](Fighter* a, Fighter* b) {
    return PowerOf(a->who->traits) < PowerOf(b->who->traits);
  });
  float more = 0.2f + 0.02f * float(skill.level);
  auto mark = [&](const Targets& all, const char* state) {
    for (Fighter* each : all) {
      BonDocument place = Place(*each);
      place.Set("State", State(state, 1));
      to.Add(place);
    }
  };
  auto hold = [&](const char* state) {
    strongest.held = state;
    mark({&strongest}, state);
  };
  auto burn = [&](const Targets& all, const char* state) {
    for (Fighter* each : all) {
      each->burns = 3;
      each->burnState = state;
      each->burnDamage = std::max(1, each->lifeMax / 15);
    }
    mark(all, state);
  };
  switch (skill.id) {
    case kCheer:
      for (Fighter* each : friends) each->attack += more;
      return mark(friends, "GongJi"), true;
    case kIronWall:
      for (Fighter* each : friends) each->defence += more;
      return mark(friends, "FangYu"), true;
    case kWind:
      for (Fighter* each : friends) each->dodge += 20;
      return mark(friends, "JF"), true;
    case kParalyse:
      return hold("MaBi"), true;
    case kIce:
      strongest.momentum = std::max(0, strongest.momentum - 30);
      return hold("Dong"), true;
    case kSoulThief:
      strongest.momentum = 0;
      return mark({&strongest}, "YueShi"), true;
    case kFire:
      return burn(Reach(weakest, 'r'), "ZhuoShang"), true;
    case kPoison:
      return burn(enemies, "ZhongDu"), true;
    case kShield:
      weakest.isShielded = true;
      return mark({&weakest}, "HuDun"), true;
    case kHeal:
      if (weakest.life == weakest.lifeMax) return false;
      Lose(weakest, -int(float(weakest.lifeMax) * (0.1f + more)));
      return to.Add(Place(weakest)), true;
    case kCleanse:
      for (Fighter* each : friends) {
        if (!each->held && each->burns == 0) continue;
        BonDocument place = Place(*each);
        place.Set("State", State(each->held ? each->held : each->burnState, 0));
        each->held = nullptr;
        each->burns = 0;
        to.Add(place);
      }
      return to.Count() > 0;
    case kLightning: {
      float power = 1;
      for (size_t i = 0; i < std::min<size_t>(3, enemies.size()); ++i, power *= 0.7f)
        Strike(side, skill, *enemies[i], power, to);
      return true;
    }
    case kMeteor:
      for (Fighter* each : enemies) Strike(side, skill, *each, 0.8f, to);
      return true;
    case kRevive:
      return Revive(side, to);
    case kPhantom:
      return CreatePhantom(side, to);
    case kSilence:
      if (Skill* next = NextSkill(1 - side)) {
        next->isSilenced = true;
        to.Add(BonDocument{{"Side", Name(1 - side)}, {"Index", enemies[0]->slot}, {"Silence", 1}});
      }
      return to.Count() > 0;
    default:
      return false;
  }
}

Battle::Skill* Battle::NextSkill(int side) {
  Skill* next = nullptr;
  for (Skill& skill : skills_[side]) {
    if (!skill.isSilenced && (!next || skill.ready < next->ready)) next = &skill;
  }
  return next;
}

bool Battle::Revive(int side, BonArray& to) {
  for (Fighter& fighter : fighters_[side]) {
    if (!fighter.who || fighter.Lives() || fighter.isPhantom) continue;
    fighter.life = std::max(1, fighter.lifeMax * 2 / 5);
    fighter.momentum = fighter.burns = 0;
    fighter.held = nullptr;
    BonDocument place = Place(fighter);
    place.Set("IndexTo", fighter.slot);
    return to.Add(place), true;
  }
  return false;
}

// The strongest friend's image, in a slot where nobody ever stood.
bool Battle::CreatePhantom(int side, BonArray& to) {
  Targets friends = Living(side);
  Fighter& original = **std::max_element(friends.begin(), friends.end(), [](Fighter* a, Fighter* b) {
    return PowerOf(a->who->traits) < PowerOf(b->who->traits);
  });
  for (size_t i = 0; i < 9; ++i) {
    Fighter& phantom = fighters_[side][i];
    if (phantom.who) continue;
    phantom.who = &phantoms_[side][i].emplace(*original.who);
    phantom.side = side;
    phantom.slot = int(i);
    phantom.lifeMax = phantom.life = std::max(1, original.lifeMax / 3);
    phantom.isPhantom = true;
    const Combatant& who = *phantom.who;
    to.Add(BonDocument{{"Side", Name(side)},
                       {"Index", original.slot},
                       {"IndexTo", phantom.slot},
                       {"Name", who.name},
                       {"Level", who.level},
                       {"ResId", who.species},
                       {"QiShi", 0},
                       {"HP", phantom.life},
                       {"HPMax", phantom.lifeMax},
                       {"JueZhaoId", who.skill},
                       {"ZhiYeId", who.job}});
    return true;
  }
  return false;
}

}  // namespace server
