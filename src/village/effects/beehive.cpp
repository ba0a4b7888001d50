/*
 * Plays a particle system between two named events of a sprite, and holds it still until the
 * first.
 */
#include "village/effects/beehive.h"

namespace game {

REGISTER(Effect_FengChaoPop, "Effect_FengChaoPop")

void Effect_FengChaoPop::Started() {
  ps->Stop();
  sprite->AddEvent({this, &Effect_FengChaoPop::OnMoment});
}

void Effect_FengChaoPop::OnMoment(const String& name) {
  if (name == "PopStart") ps->Play();
  if (name == "PopEnd") ps->Stop();
}

}  // namespace game
