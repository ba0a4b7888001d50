#pragma once

#include "engine/widgets/selectable.h"

namespace engine {

// Raises the template's "change" with the new value, by a finger or by code.
class Slider : public Selectable, public HandlesDrag {
  TYPE(Slider, Selectable)
  FIELD(value, float);  // written by templates only
  FIELD(minValue, float);
  FIELD_SET(maxValue, 1, float);
  FIELD(wholeNumbers, bool);
  FIELD(vertical, bool);
  FIELD(fill, Ptr<Node>);    // stretched inside its parent from the lower end to the value
  FIELD(handle, Ptr<Node>);  // stands at the value; the way is its parent's length

  float Value() const { return value; }
  void SetValue(float value);
  float Part() const;  // 0 to 1
  Event<float> onChange;

  void Created() override;
  void LateFrame() override;
  void OnPointerDown(PointerEvent* event) override;
  void OnDrag(PointerEvent* event) override;

 private:
  void ShowValue();
  void Follow(PointerEvent* event);
};

// For bars. Fills the part of its parent's length between two points, 0 to 1.
void Stretch(Node* node, bool vertical, float from, float to);
// Stands at a point of its parent's length.
void StandAt(Node* node, bool vertical, float part);
// Where a point of the world lies along a node's length.
float PartAt(const Node* node, Vec2 world, bool vertical);

}  // namespace engine
