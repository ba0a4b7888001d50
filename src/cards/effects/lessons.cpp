/*
 * Leads the player through a list of steps, each with a control to point at and a test that tells
 * when it is done. Begin puts the lesson on the screen, Enter shows the dialogue or the next
 * control, and FixedStep polls the test and moves on. The tests read the hand and the screen, not
 * the touches, so a step counts however its result came about. The functions at the end only build
 * the steps for one lesson.
 */
#include "cards/effects/lessons.h"

#include "cards/manager.h"
#include "cards/table/buttons.h"
#include "cards/table/fragment_item.h"
#include "core/root/static_root.h"
#include "core/text_util.h"
#include "ui/dialogue.h"

namespace game {

REGISTER(CardLesson, "CardLesson")

using Manager = DataManager_BeastlordSkill;

void CardLesson::Begin(const String& script, Callback closed, std::vector<Step> steps) {
  auto* lesson = SubScreen_RoleSkill::instance->Owner().Add<CardLesson>();
  lesson->script = Replace(script, "$0", SubScreen_RoleSkill::NpcID);
  lesson->callback_Closed = std::move(closed);
  lesson->steps = std::move(steps);
}

// State 0 is the dialogue; each later one is a step. Once a move was refused, the mask only shows the way:
// nobody is stuck at a control that refuses for ever.
void CardLesson::FixedStep() {
  // A step is tested at the earliest one tick after it was entered. State 0 has no test; the end
  // of the dialogue sets the next state.
  if (EnterNext() || curState == 0) return;
  if (mask && StaticRoot::Instance()->gameUIRoot()->Find("MessageBox")) mask->LetTouchesThrough();
  if (steps[size_t(curState) - 1].isDone()) nextState = curState + 1;
}

void CardLesson::Enter() {
  if (curState == 0) {
    if (script.IsEmpty()) {
      nextState = 1;
      return;
    }
    // The dialogue may close after the lesson has gone; self is null then, where a plain this
    // would dangle.
    Ptr<CardLesson> self = this;
    return Dialogue::Show(script, [self] {
      if (self) self->nextState = 1;
    });
  }
  // State n shows steps[n - 1]. Past the last step there is no control, so a finished lesson and
  // one whose control has gone end in the same way.
  Node* control = size_t(curState) <= steps.size() ? steps[size_t(curState) - 1].control() : nullptr;
  if (!control) {
    // The mask goes first, so that it does not cover what the callback opens.
    mask = nullptr;
    return End(callback_Closed);
  }
  if (!mask) mask = GuidePointer::Show();
  if (mask) mask->PointAt(control);
}

// --- the steps ---

static CardLesson::Step UntilCardIs(int place, int state) {
  auto control = [place]() -> Node* {
    const Ptr<Node>& row = SubScreen_RoleSkill::instance->trsContent我的碎片;
    return place < row->ChildCount() ? row->Child(place) : nullptr;
  };
  auto isDone = [place, state] {
    const Cards& hand = Manager::instance()->list我的碎片;
    // A hand that is too short for the place counts as done. The lesson does not wait for a card
    // that is gone, and the index stays in range.
    return place >= hand.Count() || hand[place]->state == state;
  };
  return {control, isDone};
}

static CardLesson::Step UntilButton(const char* path, std::function<bool()> isDone) {
  return {[path] { return SubScreen_RoleSkill::instance->frame按钮组->Owner().Find(path); },
          std::move(isDone)};
}

void Effect_TeachChangeCard::Show(const String& script, CardLesson::Callback closed) {
  std::vector<CardLesson::Step> steps;
  for (int place : {6, 7, 8}) steps.push_back(UntilCardIs(place, Manager::BeastlordSkill_碎片状态_准备出牌));
  steps.push_back(
      UntilButton("换牌跳过/换牌开始", [] { return SubScreen_RoleSkill::instance->HasAnimation(); }));
  CardLesson::Begin(script, std::move(closed), std::move(steps));
}

void Effect_TeachGetNewCard::Show(const String& script, CardLesson::Callback closed) {
  auto hasCard = [] {
    const auto& drawn = SubScreen_RoleSkill::instance->item摸牌;
    return drawn->Owner().IsActiveSelf() && drawn->State() == Manager::BeastlordSkill_碎片状态_翻牌;
  };
  CardLesson::Begin(script, std::move(closed), {UntilButton("抽牌/开始", hasCard)});
}

void Effect_TeachOutputCard::Show(const String& script, CardLesson::Callback closed) {
  constexpr int kPlayed = 7;
  // The same card is followed twice: until it is ready to be played, then until it is hidden.
  CardLesson::Begin(script, std::move(closed),
                    {UntilCardIs(kPlayed, Manager::BeastlordSkill_碎片状态_准备出牌),
                     UntilCardIs(kPlayed, Manager::BeastlordSkill_碎片状态_隐藏)});
}

void Effect_TeachPickUpSk::Show(const String& script, CardLesson::Callback closed) {
  std::vector<CardLesson::Step> steps;
  std::vector<int> sets = Manager::Check麻将(Manager::instance()->list我的碎片);  // the last one first
  // Without a set there are no steps: after the dialogue, state 1 finds no control and the
  // callback runs.
  if (!sets.empty()) steps.push_back(UntilCardIs(sets.back(), Manager::BeastlordSkill_碎片状态_隐藏));
  CardLesson::Begin(script, std::move(closed), std::move(steps));
}

}  // namespace game
