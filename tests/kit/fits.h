// Rules for all screens: a text stays within its place, a button is large enough for a finger, a bar is as
// full as the numbers beside it say, and no finger reaches the island behind a window.
#pragma once

#include <set>
#include <string>

#include "engine/tree/node.h"

namespace kit {

class Fits {
 public:
  static constexpr float kFinger = 40;
  // At all that is there now. A fault fails the test, once:
  // "RefineBox/窗口/花费/购买精炼石 answers only on 32 x 32".
  void Look(const engine::Node& panels);

 private:
  void LookAt(const engine::Node& panel);
  void LookAtBars(const engine::Node& panel);
  void LookBehind(const engine::Node& panels);
  void LookAtOtherSizes(const engine::Node& panels);
  static bool IsCutOff(const engine::Node& panel, engine::Node& node);
  void Fail(const engine::Node& panel, const engine::Node& node, const std::string& what);
  std::set<std::string> told_, seen_;  // faults; buttons, at their places
};

}  // namespace kit
