/*
 * Turns the place of a finger along a track into a value between two limits, and that value back
 * into the look of a fill and a handle. A press or a drag goes through Follow and PartAt to
 * SetValue, which stores the value, redraws and only then raises the events.
 */
#include "engine/widgets/slider.h"

#include <cmath>

namespace engine {

REGISTER(Slider, "Slider")

void Stretch(Node* node, bool vertical, float from, float to) {
  Node::Placement place = node->Place();
  (vertical ? place.anchorMin.y : place.anchorMin.x) = from;
  (vertical ? place.anchorMax.y : place.anchorMax.x) = to;
  (vertical ? place.position.y : place.position.x) = 0;
  (vertical ? place.size.y : place.size.x) = 0;
  node->SetPlace(place);
}

void StandAt(Node* node, bool vertical, float part) {
  Node::Placement place = node->Place();
  (vertical ? place.anchorMin.y : place.anchorMin.x) = part;
  (vertical ? place.anchorMax.y : place.anchorMax.x) = part;
  (vertical ? place.position.y : place.position.x) = 0;
  node->SetPlace(place);
}

float PartAt(const Node* node, Vec2 world, bool vertical) {
  Rect rect = node->LocalRect();
  Vec2 at = node->ToLocal(world) - Vec2{rect.x, rect.y};
  float length = vertical ? rect.h : rect.w;
  return length > 0 ? (vertical ? at.y : at.x) / length : 0;
}

void Slider::Created() {
  Selectable::Created();
  ShowValue();
}

float Slider::Part() const {
  // With limits 10 and 30, a value of 15 gives 0.25. Equal or reversed limits give 0 instead of a
  // division by zero.
  return maxValue > minValue ? Clamp((value - minValue) / (maxValue - minValue), 0, 1) : 0;
}

void Slider::ShowValue() {
  if (fill) Stretch(fill.Get(), vertical, 0, Part());
  if (handle) StandAt(handle.Get(), vertical, Part());
}

void Slider::LateFrame() {
  Selectable::LateFrame();
  ShowValue();  // the limits may have changed
}

void Slider::SetValue(float wanted) {
  wanted = Clamp(wholeNumbers ? std::round(wanted) : wanted, minValue, maxValue);
  // NaN equals nothing, not even itself, so the first test alone would let it through.
  if (wanted == value || std::isnan(wanted)) return;
  value = wanted;
  ShowValue();
  // A handler of "change" may destroy this slider, so onChange is raised only if it is still
  // there.
  Ptr<Slider> alive(this);
  Owner().RaiseBound("change", wanted);
  if (alive) onChange(wanted);
}

void Slider::Follow(PointerEvent* event) {
  if (!IsInteractable()) return;
  // The handle's parent comes before the fill's; with neither, the slider's own node is the track.
  Node* way = handle ? handle->Parent() : fill ? fill->Parent() : nullptr;
  float part = PartAt(way ? way : &Owner(), event->World(), vertical);
  SetValue(minValue + Clamp(part, 0, 1) * (maxValue - minValue));
}

void Slider::OnPointerDown(PointerEvent* event) {
  Ptr<Slider> alive(this);
  Selectable::OnPointerDown(event);
  if (alive) Follow(event);
}

void Slider::OnDrag(PointerEvent* event) {
  Follow(event);
}

}  // namespace engine
