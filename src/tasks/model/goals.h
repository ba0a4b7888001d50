// The conditions of one task, and the text in which the server keeps their progress.
#pragma once

#include <vector>

#include "engine/object/string.h"
#include "tasks/conditions/condition.h"

namespace game {

class Goals : public std::vector<Ref<TaskCondition>> {
 public:
  void AddAll(const String& scripts);  // "building:4001|3;lv:5"
  bool IsDone() const;                 // true when there are none, too
  TaskCondition* FirstOpen() const;    // none when all are done

  // Reports something to all conditions of one kind; true when one of them changed.
  template <class Condition, class... Given>
  bool Tell(bool (Condition::*event)(Given...), Given... what) const {
    bool changed = false;
    for (const Ref<TaskCondition>& each : *this) {
      if (auto* condition = dynamic_cast<Condition*>(each.Get())) changed |= (condition->*event)(what...);
    }
    return changed;
  }
  template <class Condition, class Work>
  void ForEach(Work work) const {
    for (const Ref<TaskCondition>& each : *this) {
      if (auto* condition = dynamic_cast<Condition*>(each.Get())) work(*condition);
    }
  }

  String Save() const;
  void Load(const String& text) const;
};

}  // namespace game
