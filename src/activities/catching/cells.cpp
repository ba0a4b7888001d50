/*
 * Shows each board cell as its data says and walks the monster's figure between them. Refresh
 * picks a page for the cell's value and animates a new obstacle only during play: it drops in, or
 * bursts out of a cell that was green. The figure moves apart from the board's data: SetPetMove
 * notes a target, FixedStep covers the way, and the completion tells the caller that it has
 * arrived. InitPet must come first, as standing and walking need the sprite it makes.
 */
#include "activities/catching/cells.h"

#include <algorithm>

#include "activities/catching/mind.h"
#include "activities/catching/screen.h"
#include "battle/figures/qv_sprite.h"
#include "engine/draw/image.h"
#include "res/icons.h"

namespace game {

REGISTER(MiniGame001ListItemData, "MiniGame001ListItemData")
REGISTER(MiniGame001ListItem, "MiniGame001ListItem")
REGISTER(MiniGame001PetMovePath, "MiniGame001PetMovePath")
REGISTER(MiniGame001Pet, "MiniGame001Pet")

using Logic = MiniGame001_Logic;

// --- a cell ---

static void Burst(const Ptr<Node>& effect) {
  effect->SetActive(true);
  effect->SetScale(0.4f);
  Tween(effect.Get(), 0.35f)
      .Scale(1.5f)
      .Step([image = Ptr<Image>(effect->Get<Image>())](float part) {
        if (image) image->colour.a = 1 - part;
      })
      .Start();
}

void MiniGame001ListItem::Refresh() {
  enum Page { kPlain, kRedPage, kSpecial, kGreenPage };
  constexpr int kUnused = 4;
  Owner().SetName(Concat(data->index));
  阻挡物->SetZ(Owner().Position().y);  // what stands further down is nearer
  // The cases below only switch parts on, so what an earlier refresh showed must go first.
  for (Node* part : {阻挡物.Get(), eff0.Get(), eff1.Get()}) part->SetActive(false);
  if (data->isEditor) is5 = false;
  switch (data->mapData()) {
    case Logic::kFree:
      return switcher->SetIdx(kPlain);
    case Logic::kRed:
      return switcher->SetIdx(kRedPage);
    case kUnused:
      return switcher->SetIdx(kSpecial);
    case Logic::kGreen:
      is5 = true;
      return switcher->SetIdx(kGreenPage);
    case Logic::kMonster:
      // During play the page of the cell it enters stays in view.
      if (data->isEditor) switcher->SetIdx(kPlain);
      return;
    case Logic::kBlocked:
      break;
    default:
      return;
  }
  阻挡物->SetActive(true);
  // is5 outlives the green value: the page stays green under the burst, and nothing drops.
  if (!data->isEditor && is5) return Burst(eff1);
  switcher->SetIdx(kPlain);
  if (!data->isEditor) DropIn();
}

void MiniGame001ListItem::DropIn() {
  constexpr float kHeight = 500;
  Ptr<MiniGame001ListItem> self = this;
  Tween(阻挡物.Get(), 0.2f)
      .Position(阻挡物->Position() + Vec2{0, kHeight}, Tween::From)
      .Easing(Ease::CubicIn)
      .Then([self] {
        if (!self) return;
        if (self->miniGame001) self->miniGame001->Shake();
        Burst(self->eff0);
      })
      .Start();
}

void MiniGame001PetMovePath::SetData(Object* value) {
  data = dynamic_cast<Boxed<int>*>(value);
  info->SetText(data ? Concat(data->value) : "");
}

// --- the monster ---

void MiniGame001Pet::InitPet(int species) {
  if (newSprite) newSprite->Owner().DestroyNow();
  seedId = species;
  startPos = Owner().Position();
  newSprite = QVSprite::Create(*ResLoad::Load怪兽(species));
  newSprite->Owner().SetParent(&Owner());
  newSprite->Owner().SetPosition({});
  SetPetStand();
}

void MiniGame001Pet::SetPetStand() {
  newSprite->SetCurAnimate("stand", true);
}

void MiniGame001Pet::SetPetMove(Vec2 target, std::function<void()> completion) {
  newSprite->SetCurAnimate("move", true);
  canMove = true;
  // Zero makes the next step work out the frames for the new way.
  frameCount = 0;
  tagetPos = target;
  onComplete = std::move(completion);
}

void MiniGame001Pet::MoveImmediate() {
  startPos = tagetPos;
  Put(tagetPos);
}

void MiniGame001Pet::Put(Vec2 at) {
  Owner().SetPosition(at);
  Owner().SetZ(at.y);
}

void MiniGame001Pet::FixedStep() {
  constexpr float kSpeed = 2;
  if (!canMove) return;
  Vec2 way = tagetPos - startPos;
  if (frameCount < 1 || frame > frameCount) {
    newSprite->SetFlipX(way.x > 0);  // pictures look to the left
    frame = 0;
    // A way of 20 takes 10 frames: frame 0 is the start, frame 9 is at 18, still 2 away, and frame
    // 10 arrives.
    frameCount = std::max(1, int(way.Length() / kSpeed));
  }
  Vec2 at = startPos + way * (float(frame) / float(frameCount));
  ++frame;
  Put(at);
  if ((tagetPos - at).Length() >= kSpeed) return;
  canMove = false;
  SetPetStand();
  startPos = at;
  // Emptied before the call, so that a walk begun by the completion keeps its own.
  if (auto done = std::exchange(onComplete, {})) done();
}

}  // namespace game
