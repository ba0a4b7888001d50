/*
 * Runs small effects that drive themselves from their frame or step callbacks. Those that tint
 * several graphics look for them below their own node, at the start or anew on a frame. Number
 * counting has a panel of its own, which Frame closes after reporting the end. The delayed
 * destruction of a node can outlast the component, so it holds a Ptr and checks it.
 */
#include "ui/effects/animations.h"

#include <algorithm>
#include <cmath>

#include "core/game_util.h"
#include "core/random.h"
#include "core/updater.h"
#include "engine/draw/figure.h"
#include "engine/draw/frames.h"
#include "engine/draw/text.h"
#include "engine/tree/stage.h"
#include "engine/tween/tween.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/small_widgets.h"

namespace game {

REGISTER(IAnimationEffect, "IAnimationEffect")
REGISTER(UIFrameAnime, "UIFrameAnime")
REGISTER(UIFadeLeft, "UIFadeLeft")
REGISTER(NumberEffect, "NumberEffect")
REGISTER(ParticleSystemDestroyer, "ParticleSystemDestroyer")
REGISTER(ColorModifier, "ColorModifier")
REGISTER(Breathing, "Breathing")
REGISTER(ImageBreath, "ImageBreath")
REGISTER(FloatingAnimator, "FloatingAnimator")
REGISTER(AutoRotation, "AutoRotation")
REGISTER(AutoScale, "AutoScale")
REGISTER(FadeInOut, "FadeInOut")

void UIFrameAnime::FixedStep() {
  int count = imageGroup ? imageGroup->images.Count() : 0;
  if (count == 0) return;
  time += Clock::kFixedStep;
  int frame = int(time * fps);
  // Without loop the last picture stays: with 12 pictures at 30 a second, frame 15 shows picture
  // 11, while a loop shows 3.
  bool over = frame >= count && !loop;
  imageGroup->SetImage(imageGroup->idxOffset + (over ? count - 1 : frame % count));
  if (over && callback_PlayEnd) callback_PlayEnd();
}

void UIFadeLeft::LateFrame() {
  for (auto* graphic : Owner().GetAllBelow<Graphic>(Node::Which::All)) {
    // The room is the distance to the nearer edge, negative outside. With edges 0 and 500 and a
    // range of 100, a graphic at 450 has room 50 and alpha 0.5. Without a range the edge is sharp.
    float x = graphic->Owner().WorldPosition().x, room = std::min(x - left, right - x);
    graphic->tint.a = fadeRange > 0 ? Clamp(room / fadeRange, 0, 1) : float(room >= 0);
  }
}

void UIFadeLeft::Disabled() {
  for (auto* graphic : Owner().GetAllBelow<Graphic>(Node::Which::All)) graphic->tint.a = 1;
}

// --- numbers ---

void NumberEffect::Show(const NumberEffectData& data, Callback onComplete, float durationTime) {
  Show(std::vector{data}, std::move(onComplete), durationTime);
}

void NumberEffect::Show(const std::vector<NumberEffectData>& list, Callback onComplete, float durationTime) {
  Node* panel = UIManager::AddUI("UI/Common/NumberEffect");
  if (panel) panel->Get<NumberEffect>()->Init(list, std::move(onComplete), durationTime);
}

void NumberEffect::Init(const std::vector<NumberEffectData>& entries, Callback done, float seconds) {
  list = entries;
  onComplete = std::move(done);
  durationTime = seconds;
  // A count that does not rise is shown at its end at once.
  int quotient = list.empty() || list[0].endVal == 0 ? 1 : list[0].startVal / list[0].endVal;
  // The first entry decides for the whole list, by integer division: 0 to 100 gives 0 and counts
  // from the start, while 100 to 50 gives 2 and puts the time past the end, so the next Frame is
  // the last.
  curTime = durationTime * float(quotient);
}

void NumberEffect::Frame() {
  if (list.empty()) return;
  curTime += Clock::Delta();
  float rate = durationTime > 0 ? Clamp(curTime / durationTime, 0, 1) : 1;
  for (auto& entry : list) {
    // Worked in double, as the difference of two ints can overflow an int.
    int value = int(double(entry.startVal) + (double(entry.endVal) - entry.startVal) * rate);
    if (entry.text) entry.text->SetText(Concat(entry.startString, value, entry.endString));
  }
  if (rate < 1) return;
  // The callback may destroy this panel, so self is checked before closing. The exchange lets the
  // callback run only once.
  Ptr<NumberEffect> self = this;
  if (auto done = std::exchange(onComplete, {})) done();
  if (self) OnClose();
}

void NumberEffect::OnClose() {
  list.clear();
  UIManager::RemoveUI(&Owner());
}

// --- particles ---

// Runs on the frame hub: it hides its own node, which would end a routine of its own.
Routine ParticleSystemDestroyer::Run(Ptr<ParticleSystemDestroyer> self, float delay, float duration) {
  if (delay > 0) {
    self->Owner().SetActive(false);
    co_await Seconds(delay);
    if (!self) co_return;
    self->Owner().SetActive(true);
  }
  if (duration > 0) co_await Seconds(duration);
  if (self) self->Stop();
}

void ParticleSystemDestroyer::Started() {
  for (auto* system : Owner().GetAllBelow<Particles>()) {
    systems.push_back(system);
    m_MaxLifetime = std::max(m_MaxLifetime, system->LongestLifetime());
  }
  Updater::Instance()->proxy->StartRoutine(Run(this, delayTime, duration));
}

// Acts once. Unless it is destroyed at once, the node lives on for the longest lifetime found in
// Started, so that the last particles can run out.
void ParticleSystemDestroyer::Stop() {
  if (isDestroy) return;
  isDestroy = true;
  for (auto& system : systems) {
    if (system) system->Stop();
  }
  if (destroyImmediate) return Owner().Destroy();
  Ptr<Node> node = &Owner();
  GameUtil::RunDelay(m_MaxLifetime, [node] {
    if (node) node->Destroy();
  });
}

// --- decorations ---

void Breathing::Started() {
  for (auto* graphic : Owner().GetAllBelow<Graphic>()) rds.push_back(graphic);
}

void Breathing::Frame() {
  if (max && rate == 1) return;
  if (delayTime > 0) {
    delayTime -= Clock::Delta();
    return;
  }
  // Time rises while ft is 1 and falls while it is -1. With duration 1, a step to 1.05 is set back
  // to 1 and turned by pingpong, held by max, and otherwise begins again at 0.
  _dt += Clock::Delta() * ft;
  if (_dt > duration) {
    ft = pingpong ? -1.f : 1.f;
    _dt = pingpong || max ? duration : 0;
  } else if (_dt < 0) {
    _dt = 0;
    ft = 1;
  }
  rate = duration > 0 ? _dt / duration : 1;
  for (auto& graphic : rds) {
    if (graphic) graphic->tint = Lerp(color1, color2, rate);
  }
  // Reached on the wrap to 0 or at the bottom of the way back. With max, the return at the top
  // comes first once the second colour is reached.
  if (endAnim && _dt == 0 && ft == 1) {
    endAnim = false;
    if (Node* parent = Owner().Parent()) parent->SetActive(false);
  }
}

void ImageBreath::Started() {
  if (!image) image = Get<Image>();
}

void ImageBreath::Frame() {
  // Time rises while back is true. The clamp lands exactly on 0 or 1, which the comparison below
  // relies on.
  time = Clamp(time + (back ? Clock::Delta() : -Clock::Delta()), 0, 1);
  if (image) image->colour.a = curve.At(time);
  if (time == 0 || time == 1) back = !back;
}

void FloatingAnimator::Started() {
  float pace = Random::Real(0.8f, 1.2f);
  if (auto* figure = Get<Figure>()) figure->speed = pace;
  if (auto* frames = Get<FrameAnimation>()) frames->framesPerSecond *= pace;
}

void AutoRotation::Frame() {
  Owner().SetAngle(Owner().Angle() + speed * Clock::Delta());
}

void AutoScale::Frame() {
  if (delayTime > 0) {
    delayTime -= Clock::Delta();
    return;
  }
  _dt = std::min(duration, _dt + Clock::Delta());
  float way = duration > 0 ? _dt / duration : 1;
  if (!curve.IsEmpty()) way = curve.At(way);
  Owner().SetScale(Lerp(scaleFrom, scaleTo, Clamp(way, 0, 1)));
  if (way == 1) SetEnabled(false);
}

void FadeInOut::Started() {
  bool in = fadeAction == fadeaction::淡入;
  for (auto* graphic : Owner().GetAllBelow<Graphic>()) {
    Ptr<Graphic> target = graphic;
    float alpha = graphic->tint.a;
    // Hidden right away, or it would show during the delay. The tween then leads back to the alpha
    // read above.
    if (in) graphic->tint.a = 0;
    Tween(graphic, duration)
        .Delay(delayTime)
        .Value([target] { return target->tint.a; }, [target](float a) { target->tint.a = a; }, in ? alpha : 0)
        .Start();
  }
  if (in || !autoDestroy) return;
  Ptr<Node> node = &Owner();
  GameUtil::RunDelay(duration + delayTime, [node] {
    if (node) node->Destroy();
  });
}

}  // namespace game
