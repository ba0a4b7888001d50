// Somebody who plays every day, never pays, and does what a sensible player does. Lives by the requests
// of the client alone. What only the client checks, such as how many buildings there may be, this player
// keeps to.
#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "core/text/split.h"
#include "server/call.h"

namespace life {

using game::Concat;
using server::BonArray;
using server::BonDocument;
using server::BonElement;
using server::BonValue;

struct Habits {
  std::vector<int> looks;  // minutes of the day at which ten minutes of playing begin; the first one early
  bool isKeen;             // breeds, too, and climbs the tower
  bool onlyAtWeekends = false;
};

class Player {
 public:
  Player(const char* serverFolder, Habits habits);
  std::string Live();  // one more day, reported in one line

 private:
  // False when the server refuses.
  template <class Request>
  bool Do(const BonDocument& fields = BonDocument()) {
    return Ask(server::AddressOf(engine::TypeOf<Request>()), fields);
  }
  template <class Request>
  void DoAll(const BonDocument& fields) {  // as often as the server allows
    while (Do<Request>(fields)) continue;
  }
  bool Ask(const std::string& address, const BonDocument& fields);

  void BeginDay();
  void Play();              // ten minutes
  void TurnTo(int minute);  // of the day
  void FinishTasks();

  void Collect();
  void Farm();
  void Build();
  bool CanUpgrade(const BonDocument& building) const;
  void MoveIn();

  void Breed();
  void Hunt();
  void Feed(int pet);
  void Raise(int pet);
  void Research();

  void Explore(int difficulty);
  void Sweep();
  void Compete();
  std::string Fights() const;
  void WatchCups();
  std::string Cups() const;
  void ClimbTower();
  void PassTrials();
  void RaiseDragons();

  int Level() const { return me_.GetInt("level"); }
  int Diamonds() const { return me_.GetInt("FBMoney"); }
  std::vector<BonDocument> Mine(const char* records) const;  // "mypets"
  BonDocument Species(const BonDocument& pet) const { return world_.Row("pet", "pId", pet.GetInt("pId")); }
  int Owned(int building) const;
  bool Holds(std::string_view condition) const;
  int Stars(int stage, int difficulty) const;
  int Won(int difficulty) const;  // stages
  int Power(const BonDocument& pet) const;
  // As many as may fight together, the best first: those that are strong, or those that may become so.
  std::vector<int> BestPets(bool now) const;
  std::string Formation() const;

  std::string Name(int id) const;
  void Note(const std::string& news);  // once in a life

  server::World world_;
  BonDocument me_;
  Habits habits_;
  BonDocument reply_;
  std::vector<std::pair<int, int>> fights_;  // of each day: how many there were, and how many were lost
  struct CupDay {
    bool isIn = false, isThrough = false;
    int champion = 0;
  };
  std::map<int, CupDay> cups_[2];  // by the number of the cup
  std::optional<server::TurnClock> clock_;
  int start_ = 0, days_ = 0, plays_ = 0;
  std::set<std::string> known_;
  std::string news_;
};

}  // namespace life
