/*
 * Moves an icon along a thrown path: Started picks a random speed to either side, and Frame
 * applies gravity, turns the icon back at the height of `land` and, on the second landing, starts
 * the fade that destroys it.
 */
#include "core/random.h"
#include "engine/draw/groups.h"
#include "engine/tree/stage.h"
#include "marriage/house/feeding.h"
#include "net/request.h"
#include "ui/effects/tweens.h"

namespace game {

REGISTER(Effect_CareReward, "Effect_CareReward")

void Effect_CareReward::Started() {
  constexpr float kSmall = 0.6f, kGrows = 0.3f;
  float aside = Random::Real(minx, maxx);
  v = {Random::Chance(50) ? aside : -aside, Random::Real(miny, maxy)};
  Tween(&Owner(), kGrows).Scale(kSmall, Tween::From).Start();
}

void Effect_CareReward::Frame() {
  constexpr float kBounce = -0.75f;
  constexpr int kBounces = 2;
  float seconds = Clock::Delta(), faster = v.y + g * seconds;
  // The mean of the old and the new vertical speed keeps the arc the same at any frame rate.
  Vec2 place = Owner().LocalPosition() + Vec2{v.x, (v.y + faster) / 2} * seconds;
  v.y = faster;
  float ground = land->LocalPosition().y;
  if (place.y < ground) {
    place.y = ground;
    v.y *= kBounce;
    // From -1 on, later landings still bounce but start no second fade.
    if (jumpTimes >= 0 && ++jumpTimes == kBounces) {
      jumpTimes = -1;
      Tween tween(&Owner(), 1);
      FadeGroup(tween, cg, 0).Then([self = Ptr<Node>(&Owner())] { self->Destroy(); }).Start();
    }
  }
  Owner().SetLocalPosition(place);
}

}  // namespace game
