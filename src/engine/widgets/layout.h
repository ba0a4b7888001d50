// Components that place children one after the other, or give a node the size that its content asks for.
//
// One pass a frame, before drawing, works on what changed: children, their sizes, the group's own fields.
// Stage::LayoutNow() runs it early. A child that a tween moves meanwhile is left alone. All fields can be
// read while the group is switched off.
#pragma once

#include "engine/draw/text.h"
#include "engine/tree/node.h"

namespace engine {

// In templates "left,bottom,right,top", or one number for all sides.
struct Insets {
  float left = 0, bottom = 0, right = 0, top = 0;
  friend bool operator==(const Insets&, const Insets&) = default;
  Vec2 Low() const { return {left, bottom}; }
  Vec2 Sum() const { return {left + right, bottom + top}; }
};
bool ParseValue(Insets& out, std::string_view text);

// What a child asks of its group. Values below 0 are left to its content.
class LayoutElement : public Component {
  TYPE(LayoutElement, Component)
  FIELD(ignoreLayout, bool);
  FIELD_SET(minSize, (Vec2{-1, -1}), Vec2);
  FIELD_SET(preferredSize, (Vec2{-1, -1}), Vec2);
  FIELD_SET(flexible, (Vec2{-1, -1}), Vec2);  // its share of what is left over
};

class LayoutPart : public Component {
  TYPE(LayoutPart, Component)
  void Enabled() override;
  void Disabled() override;

 private:
  friend class LayoutPass;
  uint64_t seen_[2] = {};  // what the last pass worked on, across and up
};

class LayoutGroup : public LayoutPart {
  TYPE(LayoutGroup, LayoutPart)
  FIELD(padding, Insets);
  FIELD_SET(childAlign, Align::TopLeft, Align);

  // Axis 0 goes across, 1 goes up.
  virtual float Preferred(int axis) { return 0; }
  virtual void Arrange(int axis) {}

 protected:
  std::vector<Node*> Members() const;                   // the children that take part
  float Lead(int axis, float inner, float used) const;  // from the lower left corner
};

// One row or column. Children keep their size, unless the group controls it: then they get what they prefer,
// and with `expand` share what is left over. Without control `expand` spreads them out.
class LineGroup : public LayoutGroup {
  TYPE(LineGroup, LayoutGroup)
  FIELD(spacing, float);
  FIELD(controlWidth, bool);
  FIELD(controlHeight, bool);
  FIELD(expandWidth, bool);
  FIELD(expandHeight, bool);
  FIELD(reversed, bool);

  virtual int Axis() const { return 0; }
  float Preferred(int axis) override;
  void Arrange(int axis) override;
};

class HorizontalGroup : public LineGroup {
  TYPE(HorizontalGroup, LineGroup)
};

class VerticalGroup : public LineGroup {
  TYPE(VerticalGroup, LineGroup)
  int Axis() const override { return 1; }
};

class GridGroup : public LayoutGroup {
  TYPE(GridGroup, LayoutGroup)
  FIELD_SET(cellSize, (Vec2{100, 100}), Vec2);
  FIELD(spacing, Vec2);
  FIELD(columns, int);       // fixed number; 0: as many as fit
  FIELD(rows, int);          // fixed number, when `columns` is 0
  FIELD(columnFirst, bool);  // fills downwards, then across
  FIELD(fromBottom, bool);
  FIELD(fromRight, bool);

  float Preferred(int axis) override;
  void Arrange(int axis) override;

 private:
  void Count(int members, int& columns, int& rows) const;
};

// Gives its own node the size that its text, picture or layout group prefers.
class FitContent : public LayoutPart {
  TYPE(FitContent, LayoutPart)
  FIELD(width, bool);
  FIELD_SET(height, true, bool);
  FIELD(minSize, Vec2);
};

// What a node asks for along an axis: what its LayoutElement says, else the most that a component prefers.
float PreferredSize(const Node* node, int axis);

}  // namespace engine
