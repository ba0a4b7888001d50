/*
 * Plays a battle from start to finish and returns the report of it. The constructor sets up the
 * fighters and measures their averages, which the blows are scaled by; Run then plays rounds until
 * a side is gone or the limit is reached. In a round, trainers' skills come first, then the living
 * fighters in turn, then the release of held ones and the burning. These steps change the fighters
 * in place and append to process_, so the order of calls is also the order in the report.
 */
#include "server/battle/course.h"

#include <algorithm>
#include <cmath>

namespace server {

constexpr int kLongest = 20, kFullMomentum = 100;

int Fighter::Passive(int id) const {
  for (auto& [passive, value] : who->passives) {
    if (passive == id) return value;
  }
  return 0;
}

// The old state is cleared before the new one is set, so a state renewed by itself is reported as
// 1, not 0.
void Change(const char*& state, const char* to, BonDocument changes) {
  const char* old = std::exchange(state, to);
  if (old) changes.Set(old, 0);
  if (to) changes.Set(to, 1);
}

int Fighter::StartingMomentum() const {
  constexpr int kStartsWithMore = 20009;
  return std::min(kFullMomentum, who->momentum + Passive(kStartsWithMore));
}

BonDocument Fighter::Hold(const char* state) {
  // A new hold costs a turn of its own, even if the fighter has already lost one in this round.
  hasLostTurn_ = false;
  BonDocument changes;
  Change(held_, state, changes);
  return changes;
}

BonDocument Fighter::LetGo() {
  return Hold(nullptr);
}

BonDocument Fighter::SetAlight(const char* state, int rounds) {
  burns = rounds;
  BonDocument changes;
  Change(burning, state, changes);
  return changes;
}

// Keeps pointers into both line-ups, so they must outlive the battle.
Battle::Battle(const LineUp& a, const LineUp& b) : lineUps_{&a, &b} {
  for (int side = 0; side < 2; ++side) {
    for (size_t i = 0; i < 9; ++i) {
      if (!lineUps_[side]->slots[i]) continue;
      Fighter& fighter = fighters_[side][i];
      fighter.who = &*lineUps_[side]->slots[i];
      fighter.side = side;
      fighter.slot = int(i);
      fighter.lifeMax = std::max(1, fighter.Get(kLife));
      // Whoever stands in a slot starts alive: lifeMax 500 with 700 lost before gives 1.
      fighter.life = std::max(1, fighter.lifeMax - fighter.who->lifeLost);
      fighter.momentum = fighter.StartingMomentum();
    }
    for (const TrainerSkill& skill : lineUps_[side]->skills)
      skills_[side].push_back({skill, skill.firstRound});
  }
  first_ = b.firstStrike > a.firstStrike ? 1 : 0;
  Measure();
}

void Battle::Measure() {
  Usual sum{0, 0, 0, 0, 0};
  int count = 0;
  float magic[2];  // the share of a side's fighters that attack by it
  for (int side : {0, 1}) {
    Targets all = Living(side);
    magic[side] =
        float(std::ranges::count_if(all, &Fighter::IsMagic)) / float(std::max<size_t>(1, all.size()));
  }
  for (const Fighter* fighter : InOrder()) {
    ++count;
    sum.life += float(fighter->lifeMax);
    sum.attack += float(std::max(fighter->Get(kAttack), fighter->Get(kMagicAttack)));
    // Defence is weighted by what the other side attacks with. If one in four of them uses magic,
    // defence 100 and magic defence 200 count as 125.
    sum.defence += std::lerp(float(fighter->Get(kDefence)), float(fighter->Get(kMagicDefence)),
                             magic[1 - fighter->side]);
    sum.specialAttack += float(fighter->Get(kSpecialAttack));
    sum.specialDefence += float(fighter->Get(kSpecialDefence));
  }
  if (count == 0) return;
  // The averages stay at 1 or more, since they are part of the divisor in Damage.
  for (float Usual::* part :
       {&Usual::life, &Usual::attack, &Usual::defence, &Usual::specialAttack, &Usual::specialDefence})
    usual_.*part = std::max(1.f, sum.*part / float(count));
}

// --- the course ---

BonDocument Battle::Run() {
  // Taken before the first round, because the rounds change life and momentum in place.
  BonDocument start{{"A", StartOf(0)}, {"B", StartOf(1)}};
  while (!IsOver() && round_ < kLongest) PlayRound();
  // Both sides may fall in the same Burn. That is a defeat for A, like two sides still standing
  // after the last round.
  bool won = HasLife(0) && !HasLife(1);
  return BonDocument{{"Init", start},
                     {"Process", process_},
                     {"Result", BonDocument{{"Win", won ? 1 : 0}, {"Score", won ? Score() : 0}}},
                     {"HpRemain", BonDocument{{"A", RemainsOf(0)}, {"B", RemainsOf(1)}}}};
}

// Equal sides take turns at beginning. The side that strikes first begins three rounds: after one, the other
// side would have two turns in a row.
void Battle::PlayRound() {
  constexpr int kLead = 3;
  bool isEven = lineUps_[0]->firstStrike == lineUps_[1]->firstStrike;
  process_.Add(BonDocument{{"Round", ++round_}});
  // round_ has already been counted up here. Between even sides A begins round 1 and B round 2;
  // with B ahead, B begins rounds 1 to 3, A the fourth and B the fifth.
  if (round_ > (isEven ? 1 : kLead)) first_ = 1 - first_;
  UseTrainersSkills(first_);
  UseTrainersSkills(1 - first_);
  for (Fighter* fighter : InOrder()) {
    if (IsOver()) return;
    // The order was fixed before the first turn, so it may contain fighters who have fallen since.
    if (fighter->Lives()) TakeTurn(*fighter);
  }
  if (IsOver()) return;
  LetGo();
  Burn();
}

void Battle::TakeTurn(Fighter& fighter) {
  if (fighter.IsHeld())
    fighter.LoseTurn();
  else if (fighter.momentum >= kFullMomentum && fighter.who->skill > 0)
    UseSpecial(fighter);
  else
    Attack(fighter);
}

// Whoever has lost his turn strikes in the next round.
void Battle::LetGo() {
  BonArray freed;
  for (Fighter* fighter : InOrder()) {
    // A fighter held after its turn in round 2 hasn't lost one yet: it stays held, misses round 3
    // and is freed when that round ends.
    if (!fighter->HasLostTurn()) continue;
    BonDocument to = Place(*fighter);
    to.Set("State", fighter->LetGo());
    freed.Add(to);
  }
  if (freed.Count() > 0) process_.Add(BonDocument{{"Buff", 0}, {"To", freed}});
}

void Battle::Burn() {
  constexpr int kPoison = 4;
  BonArray hurt, healed;
  for (Fighter* fighter : InOrder()) {
    if (!fighter->Lives() || !fighter->burning) continue;
    // A lifeMax of 450 burns 30 a round, so the two rounds that a special move sets cost 60.
    Lose(*fighter, std::max(1, fighter->lifeMax / 15));
    hurt.Add(Place(*fighter));
    if (--fighter->burns > 0 || !fighter->Lives()) continue;
    BonDocument to = Place(*fighter), ended;
    Change(fighter->burning, nullptr, ended);
    to.Set("State", ended);
    healed.Add(to);
  }
  if (hurt.Count() > 0) process_.Add(BonDocument{{"Buff", 1}, {"Id", kPoison}, {"To", hurt}});
  if (healed.Count() > 0) process_.Add(BonDocument{{"Buff", 0}, {"To", healed}});
}

// The sides take turns, each from its first slot to its last.
std::vector<Fighter*> Battle::InOrder() {
  // With three living on the first side and one on the other, the order is first, other, first,
  // first.
  Targets sides[2] = {Living(first_), Living(1 - first_)}, order;
  for (size_t i = 0; i < std::max(sides[0].size(), sides[1].size()); ++i) {
    for (const Targets& side : sides) {
      if (i < side.size()) order.push_back(side[i]);
    }
  }
  return order;
}

Battle::Targets Battle::Living(int side) {
  Targets living;
  for (Fighter& fighter : fighters_[side]) {
    if (fighter.who && fighter.Lives()) living.push_back(&fighter);
  }
  return living;
}

// Phantoms alone win nothing.
bool Battle::HasLife(int side) const {
  return std::any_of(fighters_[side].begin(), fighters_[side].end(), [](const Fighter& fighter) {
    return fighter.who && fighter.Lives() && !fighter.isPhantom;
  });
}

int Battle::Score() const {
  int count = 0, fallen = 0, life = 0, lifeMax = 0;
  for (const Fighter& fighter : fighters_[0]) {
    if (!fighter.who || fighter.isPhantom) continue;
    ++count;
    fallen += fighter.Lives() ? 0 : 1;
    life += fighter.life;
    lifeMax += fighter.lifeMax;
  }
  // Of 5 pets, 2 fallen cost nothing (4 < 5) and 3 cost a star (6 >= 5). Life is compared with
  // lifeMax, so what was lost before the battle counts too.
  return 3 - (fallen * 2 >= count ? 1 : 0) - (life * 2 < lifeMax ? 1 : 0);
}

// --- the report ---

BonDocument Battle::Place(const Fighter& fighter) {
  return BonDocument{{"Side", Name(fighter.side)},
                     {"Index", fighter.slot},
                     {"HP", fighter.life},
                     {"QiShi", fighter.momentum}};
}

void Battle::Lose(Fighter& fighter, int life) {
  fighter.life = std::clamp(fighter.life - life, 0, fighter.lifeMax);
}

BonDocument Battle::StartOf(int side) const {
  const LineUp& lineUp = *lineUps_[side];
  BonArray monsters, skills;
  for (const Fighter& fighter : fighters_[side]) {
    if (!fighter.who) {
      // An empty slot keeps its place, so that an entry's position is the slot number that "Index"
      // gives elsewhere.
      monsters.Add(nullptr);
      continue;
    }
    monsters.Add(BonDocument{{"ResId", fighter.who->species},
                             {"Name", fighter.who->name},
                             {"Level", fighter.who->level},
                             {"HPMax", fighter.lifeMax},
                             {"HP", fighter.life},
                             {"QiShi", fighter.momentum},
                             {"JueZhaoId", fighter.who->skill},
                             {"ZhiYeId", fighter.who->job}});
  }
  for (const TrainerSkill& skill : lineUp.skills)
    skills.Add(BonDocument{{"RSId", skill.id}, {"Lv", skill.level}, {"CD", skill.firstRound}});
  return BonDocument{{"sId", lineUp.serverId}, {"uId", lineUp.uId},        {"uName", lineUp.name},
                     {"uLv", lineUp.level},    {"uAvatar", lineUp.avatar}, {"XianGong", lineUp.firstStrike},
                     {"cup", lineUp.cups},     {"ZL", lineUp.Power()},     {"Monsters", monsters},
                     {"RSkills", skills}};
}

BonArray Battle::RemainsOf(int side) const {
  BonArray remains;
  for (const Fighter& fighter : fighters_[side])
    remains.Add(BonDocument{{"HP", fighter.isPhantom ? 0 : fighter.life}});
  return remains;
}

BonDocument Fight(const LineUp& a, const LineUp& b) {
  return Battle(a, b).Run();
}

bool IsWon(const BonDocument& report) {
  return report["Result"]["Win"].AsInt() == 1;
}

}  // namespace server
