/*
 * Plays a growth effect by copying a prepared node under a place, after clearing away earlier
 * copies.
 */
#include "pets/growth/effects.h"

#include "core/root/sounds.h"

namespace game {

static void RemoveFrom(const Ptr<Node>& place, int first) {
  if (!place) return;
  // Goes backwards, so that a removal can't shift the children still to come.
  for (int i = place->ChildCount() - 1; i >= first; --i) place->Child(i)->Destroy();
}

void ClearGrowth(const Ptr<Node>& place) {
  RemoveFrom(place, 0);
}

void PlayGrowth(const Ptr<Node>& seed, const Ptr<Node>& place) {
  if (!seed || !place) return;
  RemoveFrom(place, 1);
  Node* effect = seed->Copy(place.Get());
  effect->SetPosition({});
  effect->SetActive(true);
  if (auto* sound = effect->Get<SoundEffectGroup>()) sound->Play(0);
}

}  // namespace game
