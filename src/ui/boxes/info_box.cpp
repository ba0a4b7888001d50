/*
 * Show fills a new panel and starts three linked tweens: in, hold and out. Whether the hold runs
 * out, a tap comes or a newer box takes over, Complete runs the callback once. The static last is
 * the box in charge. What a replaced box's callback wants to show goes into later, and the box in
 * charge starts the first of these when it completes. Action_ShowInfos makes a series by letting
 * each notice's callback show the next.
 */
#include "ui/boxes/info_box.h"

#include "core/root/sounds.h"
#include "engine/draw/groups.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "ui/boxes/open_question.h"
#include "ui/effects/tweens.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/small_widgets.h"

namespace game {

REGISTER(InfoBox, "InfoBox")

Ptr<InfoBox> InfoBox::last;
bool InfoBox::isFollowing = false;
std::deque<InfoBox::Callback> InfoBox::later;

constexpr float kWay = 100;  // from where it comes and to where it goes
constexpr float kWayTime = 0.2f;
constexpr float kFaintAlpha = 0.2f;

// Gives null when the notice is only queued or no panel could be made, so callers must check
// before they use the box.
InfoBox* InfoBox::Show(const String& text, float showTime, BgColor bgColor, Icon icon, Sound sound,
                       Callback complete, bool isMode) {
  if (isFollowing) {
    later.push_back([=] { Show(text, showTime, bgColor, icon, sound, complete, isMode); });
    return nullptr;
  }
  if (last) {
    // Set before PopOutNow, which may run Complete at once, and Complete reads it.
    last->isReplaced = true;
    last->PopOutNow();
  }
  Node* panel = UIManager::AddUI(UIPATH);
  if (!panel) return nullptr;
  if (int order = OrderOfQuestions()) panel->Add<Canvas>()->order = order;
  auto* box = panel->Get<InfoBox>();
  box->SetData(text, showTime, bgColor, icon, sound, std::move(complete), isMode);
  last = box;
  return box;
}

void InfoBox::SetData(const String& text, float showTime, BgColor bgColor, Icon iconNumber, Sound sound,
                      Callback done, bool isMode) {
  info->SetText(text);
  bg->SetImage(int(bgColor));
  icon->SetImage(int(iconNumber));
  if (soudEffect && sound == Sound::无) soudEffect->SetEnabled(false);
  if (soudEffect && sound != Sound::无) soudEffect->Play(int(sound));
  complete = std::move(done);
  // A text 200 wide and 30 high makes a box of 350 by 54.
  Owner().SetSize({info->PreferredWidth() + 150, info->PreferredHeight() + 24});
  Centre();
  PlayChain(showTime);
  if (block) block->SetActive(isMode);
}

void InfoBox::Centre() {
  if (!icon->image || !icon->image->picture) return;
  info->Owner().SetPosition({icon->image->Owner().Size().x * 0.5f, 0});
  icon->image->Owner().SetPosition({info->PreferredWidth() * -0.5f, 0});
}

void InfoBox::PlayChain(float showTime) {
  cg = Owner().GetOrAdd<CanvasGroup>();
  Ptr<InfoBox> self = this;
  running = true;
  Tween in(this, kWayTime), hold(this, showTime), out(this, kWayTime);
  FadeGroup(in.WorldPosition({0, -kWay}, Tween::From), cg, kFaintAlpha, Tween::From);
  // The callback comes at the end of the hold, before the box slides out.
  hold.Then([self] { self->Complete(); });
  FadeGroup(out.WorldPosition({0, kWay}), cg, kFaintAlpha, Tween::To).Then([self] {
    self->Owner().Destroy();
  });
  in.Then(hold).Then(out).Start();
}

void InfoBox::Complete() {
  if (isComplete) return;
  isComplete = true;
  if (Callback done = complete) {
    // While a replaced box's callback runs, Show queues instead of showing. The old value is put
    // back, since these calls can be nested.
    bool before = std::exchange(isFollowing, isReplaced);
    Guard("notice", done);
    isFollowing = before;
  }
  // If the callback has shown a box itself, last is no longer this one, and the queue waits for
  // the new box.
  if (isReplaced || last != this || later.empty()) return;
  Callback next = std::move(later.front());
  // Taken out before it runs, because the next Show may change the queue.
  later.pop_front();
  next();
}

// Clearing the screen ends a series of notices, too.
void InfoBox::Destroyed() {
  if (!isComplete) later.clear();
}

void InfoBox::InputDown() {
  if (!isComplete && running) PopOutNow();
}

// The time depends on the way still to go up to kWay. At y = 50 that is 0.1 s. At y = -100 it is
// 0.4 s, more than one leg, so second becomes 0.2 / 0.4 * 0.2 = 0.1 s and the way to the middle
// gets the other 0.1 s.
void InfoBox::PopOutNow() {
  float way = std::max(0.f, (kWay - Owner().WorldPosition().y) / kWay * kWayTime);
  if (way <= kWayTime) return PopOutTween(way);
  // Still rising from below: both legs together take the time of one.
  float second = kWayTime / way * kWayTime;
  Tween::StopAllOf(this);
  running = false;
  Ptr<InfoBox> self = this;
  Tween rest(this, kWayTime - second);
  FadeGroup(rest.WorldPosition({0, 0}), cg, 1, Tween::To)
      .Then([self, second] { self->PopOutTween(second); })
      .Start();
}

void InfoBox::PopOutTween(float dtime) {
  Tween::StopAllOf(this);
  running = false;
  Ptr<InfoBox> self = this;
  Complete();
  // The callback may have destroyed the box.
  if (!self) return;
  Tween out(this, dtime);
  FadeGroup(out.WorldPosition({0, kWay}), cg, kFaintAlpha, Tween::To)
      .Then([self] { self->Owner().Destroy(); })
      .Start();
}

void Action_ShowInfos::Run(const List<String>& infos, std::function<void()> callback_done, bool isMode) {
  auto action = New<Action_ShowInfos>();
  action->infos = infos;
  action->callback_done = std::move(callback_done);
  action->isMode = isMode;
  action->Finish();
}

void Action_ShowInfos::Finish() {
  if (infos.Count() == 0) {
    if (callback_done) callback_done();
    return;
  }
  // Run's own handle ends when it returns; the one captured by the callback carries the action on
  // to the next notice.
  Ref<Action_ShowInfos> self = this;
  String text = infos[0];
  infos.RemoveAt(0);
  InfoBox::Show(
      text, 1.0f, InfoBox::BgColor::黑, InfoBox::Icon::信息, InfoBox::Sound::无, [self] { self->Finish(); },
      isMode);
}

}  // namespace game
