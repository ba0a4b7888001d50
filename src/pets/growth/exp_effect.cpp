/*
 * Animates a pet's level bar from old values to new ones. SetData arms it, Frame advances the
 * clock and redraws through Refresh, one level after another, and RefreshEnd settles on the exact
 * target. `init` gates Frame, so nothing moves before SetData or after the end.
 */
#include "pets/growth/exp_effect.h"

#include "engine/draw/image.h"
#include "engine/tree/stage.h"
#include "engine/tween/tween.h"
#include "pets/growth/feeding.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetExpEffect, "PetExpEffect")

void PetExpEffect::SetData(const PetExpEffectData& from, const PetExpEffectData& to, float secondsForALevel) {
  init = true;
  durationTime = secondsForALevel;
  oldData = from;
  newData = to;
  curPLevel = from.pLevel;
  // Starts the clock where the old bar stood: 100 of 400 points at 3 seconds a level gives 0.75.
  curTime = PartOfLevel(from.pLevelExp, curPLevel) * durationTime;
  ShowPart(挡板, true);
}

void PetExpEffect::Frame() {
  if (!init) return;
  curTime += Clock::Delta();
  // A duration of zero or less counts as a full bar, so a level then passes in one frame and
  // nothing is divided by zero.
  float rate = durationTime > 0 ? Clamp(curTime / durationTime, 0, 1) : 1;
  Refresh(rate);
  if (curPLevel >= newData.pLevel) {
    // The end of the bar ends it, too: the tables may have changed since the numbers were made.
    if (rate < 1 && rate * float(ExperienceOfLevel(curPLevel)) < float(newData.pLevelExp)) return;
    Btn_快速结束();
  } else if (rate == 1) {
    ++curPLevel;
    curTime = 0;
    Refresh(0);
    LevelAnim();
  }
}

void PetExpEffect::Refresh(float rate) {
  int needed = ExperienceOfLevel(curPLevel);
  Write(经验值, Concat(int(float(needed) * rate), "/", needed));
  if (经验条) 经验条->fillAmount = rate;
  Write(等级, Concat(等级前缀, curPLevel));
}

void PetExpEffect::LevelAnim() {
  if (!等级) return;
  const Vec2 v1{1.2f, 1.2f}, v2{0.85f, 0.85f}, v4{1, 1};
  Tween swell(等级.Get(), 0.1f), shrink(等级.Get(), 0.1f), rest(等级.Get(), 0.1f);
  shrink.Scale(v2).Then(rest.Scale(v4).Easing(Ease::CubicOut));
  swell.Scale(v1).Then(shrink).Start();
}

void PetExpEffect::RefreshEnd() {
  ShowPart(挡板, false);
  // Written from newData, because the number of the last frame is truncated and may overshoot the
  // target.
  Write(经验值, Concat(newData.pLevelExp, "/", ExperienceOfLevel(newData.pLevel)));
  if (经验条) 经验条->fillAmount = PartOfLevel(newData.pLevelExp, newData.pLevel);
  Write(等级, Concat(等级前缀, newData.pLevel));
}

void PetExpEffect::Btn_快速结束() {
  init = false;
  RefreshEnd();
}

}  // namespace game
