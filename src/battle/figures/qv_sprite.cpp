/*
 * Plays the animations of battle figures and places, scales and tints them. A sprite sits on an
 * outer node and drives a figure, which may be missing. Animations asked for before the start are
 * only remembered and begin in Started; later ones begin at once. The figure reports loops and
 * named moments, which are recorded here and passed on to listeners, so other code can either poll
 * loopCount and events or subscribe. Without a figure, loopCount becomes 1, so nobody waits for an
 * animation that cannot end.
 */
#include "battle/figures/qv_sprite.h"

#include <cmath>

#include "ui/effects/animations.h"

namespace game {

REGISTER(QVSprite, "QVSprite")
REGISTER(NeverFlip, "NeverFlip")
REGISTER(AutoDestroyEffect, "AutoDestroyEffect")

// --- places ---

Spot SpotOf(const Node& node) {
  float z = 0;
  // Depth adds up over the parents, short of the field itself.
  for (const Node* each = &node; each && !each->IsField(); each = each->Parent()) z += each->Z();
  return {node.WorldPosition(), z};
}

void MoveTo(Node& node, Spot spot) {
  node.SetWorldPosition(spot.at);
  // Only the node's own share of the depth is changed. With 3 of its own and 10 from its parents
  // it lies at 13; to reach 20 its own becomes 3 + 20 - 13 = 10.
  node.SetZ(node.Z() + spot.z - SpotOf(node).z);
}

Tween MoveOver(Node& node, Spot spot, float seconds) {
  Ptr<Node> moved = &node;
  Tween tween(&node, seconds);
  // Depth is set through MoveTo on each step, so it stays right even if a parent's depth changes
  // during the tween.
  tween.WorldPosition(spot.at).Value([moved] { return SpotOf(*moved).z; },
                                     [moved](float z) { MoveTo(*moved, {moved->WorldPosition(), z}); },
                                     spot.z);
  return tween;
}

// --- birth and death ---

QVSprite* QVSprite::Create(Template& seed) {
  // A template that brings its own QVSprite is used as it is. Any other gets a new node around it,
  // and sa stays empty if no Figure is found in it. The result has no parent yet, so the caller
  // has to place it.
  Node* copy = seed.Copy(nullptr);
  if (auto* sprite = copy->Get<QVSprite>()) return sprite;
  Node* around = Node::Make(copy->Name());
  copy->SetParent(around);
  auto* sprite = around->Add<QVSprite>();
  sprite->sa = copy->GetBelow<Figure>(Node::Which::All);
  return sprite;
}

void QVSprite::Destroty() {
  Owner().SetActive(false);
  Owner().Destroy();
}

void QVSprite::Started() {
  if (sa) {
    // Connected before the first animation begins, so that none of its loops or moments is missed.
    sa->finished.Add({this, &QVSprite::OnLoop});
    sa->named.Add({this, &QVSprite::OnMoment});
    ApplyAnimate(initAnim.IsNone() ? AnimationName(0) : initAnim, initLoop);
  } else {
    loopCount = 1;
    AnimeDone();
  }
  started = true;
}

void QVSprite::Destroyed() {
  AnimeDone.Clear();
  AnimeEvent.Clear();
}

// --- animations ---

int QVSprite::AnimationCount() const {
  return animations ? animations.Count() : Figure::MoveCount();
}

String QVSprite::AnimationName(int id) const {
  // From "attack:hit" this takes "attack"; without a colon find gives npos and the whole entry is
  // the name.
  if (!animations) return Figure::MoveName(id);
  std::string_view entry = animations[id];
  return entry.substr(0, entry.find(':'));
}

int QVSprite::AnimationIndex(const String& name) const {
  for (int i = 0; i < AnimationCount(); ++i) {
    if (AnimationName(i) == name) return i;
  }
  return -1;
}

// Before Started only the last request counts, as each replaces the one before.
void QVSprite::SetCurAnimate(const String& name, bool loop) {
  if (!sa) {
    loopCount = 1;
  } else if (started) {
    ApplyAnimate(name, loop);
  } else {
    initAnim = name;
    initLoop = loop;
  }
}

// A number past the last animation counts as already played, so code that waits for loopCount is
// not held up.
void QVSprite::SetCurAnimate(int id, bool loop) {
  if (sa && id < AnimationCount())
    SetCurAnimate(AnimationName(id), loop);
  else
    loopCount = 1;
}

void QVSprite::ApplyAnimate(const String& name, bool loop) {
  events.clear();
  // Reset before the figure plays, so a loop of the previous animation is not taken for one of the
  // new.
  loopCount = 0;
  int id = AnimationIndex(name);
  // A name that is not in the list goes to the figure unchanged; with id -1 it gets neither
  // picture nor attached parts.
  String move = name;
  if (id >= 0 && animations) {
    std::string_view entry = animations[id];
    move = entry.substr(entry.find(':') + 1);  // all of it when there is no colon
  }
  if (id >= 0 && id < pictures.Count()) sa->picture = pictures[id];
  sa->Play(move, loop);
  SpawnAttached(id);
}

// Parts named "front", "back" and "bottom" lie before, behind and far behind the figure.
void QVSprite::SpawnAttached(int id) {
  if (id < 0 || id >= refObjs.Count()) return;
  Node* copy = refObjs[id]->Copy(&sa->Owner());
  // The copy hangs below the figure and takes on its scale, so its own is set to 1. Larger z is
  // farther away, hence the additions below.
  copy->SetScale(1);
  if (Node* back = copy->Find("back")) back->SetZ(back->Z() + 5);
  if (Node* bottom = copy->Find("bottom")) bottom->SetZ(bottom->Z() + 200);
}

void QVSprite::OnLoop() {
  events.clear();
  // Counted before listeners are called, so they already see the finished loop, and an animation
  // they start resets the count after it.
  ++loopCount;
  AnimeDone();
}

void QVSprite::OnMoment(const String& name) {
  events.push_back(name);
  AnimeEvent(name);
}

void QVSprite::AddEvent(const Handler<const String&>& handler) {
  if (sa) sa->named.Add(handler);
}
void QVSprite::RemoveEvent(const Handler<const String&>& handler) {
  if (sa) sa->named.Remove(handler);
}
void QVSprite::AddAnimeDoneEvent(const Handler<>& handler) {
  if (sa) sa->finished.Add(handler);
}
void QVSprite::RemoveAnimeDoneEvent(const Handler<>& handler) {
  if (sa) sa->finished.Remove(handler);
}

// --- looks ---

Rect QVSprite::areaInWorld() const {
  return sa ? sa->Owner().WorldRect() : Rect{};
}

void QVSprite::SetScale(float scale) {
  // Mirroring is a negative x scale: 0.8 flipped is stored as -0.8. That is why scaleX returns the
  // absolute value and each setter puts the sign back.
  Owner().SetScale({_flipX ? -scale : scale, scale});
}
float QVSprite::scaleX() const {
  return std::abs(Owner().Scale().x);
}
void QVSprite::SetScaleX(float scale) {
  Owner().SetScale({_flipX ? -scale : scale, Owner().Scale().y});
}
void QVSprite::SetScaleY(float scale) {
  Owner().SetScale({Owner().Scale().x, scale});
}
void QVSprite::SetFlipX(bool flip) {
  _flipX = flip;
  SetScaleX(scaleX());
}

TweenHandle QVSprite::ScaleTo(float seconds, float scale) {
  Ptr<QVSprite> self = this;
  return Tween(this, seconds)
      .Value([self] { return self->scale(); }, [self](float value) { self->SetScale(value); }, scale)
      .Start();
}

Colour QVSprite::color() const {
  auto* modifier = sa ? sa->Get<ColorModifier>() : nullptr;
  return modifier ? modifier->Color() : Colour{};
}
void QVSprite::SetColor(Colour colour) {
  if (sa) sa->Owner().GetOrAdd<ColorModifier>()->SetColor(colour);
}
void QVSprite::SetColorAll(Colour colour) {
  SetColor(colour);
  // Reaches only the direct children of the outer node, each through a modifier of its own.
  for (Node* part : Owner().Children()) part->GetOrAdd<ColorModifier>()->SetColor(colour);
}
void QVSprite::SetOrder(int order) {
  if (sa) sa->Owner().SetOrder(order);
}

// --- helpers on its node ---

void NeverFlip::LateFrame() {
  // Turns its own x scale round whenever the total is mirrored. When a parent is turned back, the
  // total becomes negative again and the next pass undoes the change.
  if (Owner().WorldScale().x < 0) Owner().SetScale({-Owner().Scale().x, Owner().Scale().y});
}

void AutoDestroyEffect::Started() {
  sprite = Get<QVSprite>();
  if (!sprite) Owner().Destroy();
}

void AutoDestroyEffect::Frame() {
  // A sprite without a figure has loopCount 1 from its start, so it is removed as well.
  if (sprite && sprite->loopCount > 0) sprite->Destroty();
}

}  // namespace game
