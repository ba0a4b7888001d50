// The first game is taught move by move: the teacher explains, and all but the one control is covered until
// it was used. The game goes on below, so a lesson sits on the screen itself.
#pragma once

#include <memory>

#include "cards/effects/effect.h"
#include "ui/guide_pointer.h"

namespace game {

class CardLesson : public StepwiseEffect {
  TYPE(CardLesson, StepwiseEffect)
  struct Step {
    std::function<Node*()> control;  // none: it is gone, and the lesson with it
    std::function<bool()> isDone;
  };
  // "$0" in the script stands for the teacher.
  static void Begin(const String& script, Callback callback_Closed, std::vector<Step> steps);
  void FixedStep() override;

 private:
  void Enter() override;
  String script;
  Callback callback_Closed;
  std::vector<Step> steps;
  std::unique_ptr<GuidePointer> mask;
};

struct Effect_TeachChangeCard {
  static void Show(const String& script, CardLesson::Callback callback_Closed = {});
};
struct Effect_TeachGetNewCard {
  static void Show(const String& script, CardLesson::Callback callback_Closed = {});
};
struct Effect_TeachOutputCard {
  static void Show(const String& script, CardLesson::Callback callback_Closed = {});
};
struct Effect_TeachPickUpSk {
  static void Show(const String& script, CardLesson::Callback callback_Closed = {});
};

}  // namespace game
