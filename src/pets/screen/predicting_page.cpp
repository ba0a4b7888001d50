#include "pets/screen/predicting_page.h"

#include "net/ask.h"

namespace game {

void PredictingPage::Created() {
  PetInfoPage::Created();
  HearAnswers({this, &PredictingPage::OnAnswer});
}

// What was sent isn't lost, however the game ends. One request at a time: the answer to the first would take
// back what the second one sends.
Routine PredictingPage::SendRested(Ptr<PredictingPage> self) {
  do {
    co_await Seconds(2);
  } while (self && self->parent->unanswered > 0);
  if (self) self->SendPending();
}

void PredictingPage::SendSoon() {
  StopRoutine(rest);
  rest = StartRoutine(SendRested(this));
}

void PredictingPage::Send(const Ref<Base_Upload>& request, std::function<void()> done, bool isModal) {
  ++parent->unanswered;
  sentCost += pendingCost;
  auto answered = [self = Ptr<PredictingPage>(this), done, cost = pendingCost,
                   raised = pet](GameCmdContext& ctx) {
    if (self) {
      --self->parent->unanswered;
      self->sentCost -= cost;
    }
    if (ctx.code == 0) return done();
    if (!self || ctx.code < 0) return;
    if (self->pet == raised) self->ClearPending();
    if (self->parent->Owner().IsActive()) self->parent->Refresh();
  };
  ClearPending();
  Ask(request, answered, {.on = On::AnyReply, .modal = isModal});
}

void PredictingPage::OnAnswer(GameCmdContext& ctx) {
  if (ctx.adjustRespose) Reapply(ctx.response["user"], pendingCost + sentCost);
}

}  // namespace game
