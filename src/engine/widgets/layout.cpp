/*
 * Sizes and places nodes once per layout phase. A LayoutPart joins a shared list when enabled and
 * leaves it when disabled; LayoutPass::Run keeps that list sorted by depth and finishes the
 * horizontal axis before the vertical one. On an axis, FitContent nodes are sized first, from the
 * innermost outwards, by PreferredSize, which asks a node's groups and graphics. Groups then run
 * from the outside inwards, and Arrange is called only where a hash of what it depends on has
 * changed.
 */
#include "engine/widgets/layout.h"

#include <algorithm>
#include <bit>
#include <charconv>

#include "engine/tree/stage.h"

namespace engine {

REGISTER(LayoutElement, "LayoutElement")
REGISTER(LayoutPart, "LayoutPart")
REGISTER(LayoutGroup, "LayoutGroup")
REGISTER(LineGroup, "LineGroup")
REGISTER(HorizontalGroup, "HorizontalGroup")
REGISTER(VerticalGroup, "VerticalGroup")
REGISTER(GridGroup, "GridGroup")
REGISTER(FitContent, "FitContent")

bool ParseValue(Insets& out, std::string_view text) {
  Rect sides;
  if (ParseValue(sides, text)) {
    out = {sides.x, sides.y, sides.w, sides.h};
    return true;
  }
  float all = 0;
  auto result = std::from_chars(text.data(), text.data() + text.size(), all);
  // The number must use up the whole text: "12" gives 12 on all sides, "12px" and an empty text
  // fail and leave `out` as it was.
  if (result.ec != std::errc() || result.ptr != text.data() + text.size()) return false;
  out = {all, all, all, all};
  return true;
}

static float On(int axis, const Vec2& v) {
  return axis == 0 ? v.x : v.y;
}
static float& Part(int axis, Vec2& v) {
  return axis == 0 ? v.x : v.y;
}

// A preferredSize of 0 or more settles it, raised to minSize if that is larger: minimum 50 and
// preferred 30 give 50. Otherwise the largest wish among the node's groups and graphics counts,
// again never below the minimum. A LineGroup that controls its children asks them through this
// same function.
float PreferredSize(const Node* node, int axis) {
  auto* element = node->Get<LayoutElement>();
  float least = element ? std::max(0.f, On(axis, element->minSize)) : 0;
  if (element && On(axis, element->preferredSize) >= 0)
    return std::max(least, On(axis, element->preferredSize));
  float wish = least;
  for (Component* component : node->Components()) {
    if (auto* group = As<LayoutGroup>(component))
      wish = std::max(wish, group->Preferred(axis));
    else if (auto* graphic = As<Graphic>(component))
      wish = std::max(wish, On(axis, graphic->PreferredSize()));
  }
  return wish;
}

static void SetExtent(Node* node, int axis, float extent) {
  Vec2 size = node->Size();
  if (On(axis, size) == extent) return;
  Part(axis, size) = extent;
  node->SetSize(size);
}

// Puts the child's lower end at `from`, counted from the lower left corner of its parent.
static void PlaceAt(Node* child, int axis, float from, const Node* parent) {
  Rect inside = parent->LocalRect();
  Vec2 corner{inside.x, inside.y};
  Vec2 place = child->LocalPosition();
  // A node's position is that of its pivot, so the part of the child below the pivot is added:
  // corner -50, from 10, size 20 and pivot 0.5 give -30.
  Part(axis, place) = On(axis, corner) + from + On(axis, child->Size()) * On(axis, child->Pivot());
  child->SetLocalPosition(place);
}

// --- groups ---

std::vector<Node*> LayoutGroup::Members() const {
  std::vector<Node*> members;
  for (Node* child : Owner().Children()) {
    auto* element = child->Get<LayoutElement>();
    if (child->IsActiveSelf() && !child->IsDoomed() && !(element && element->ignoreLayout))
      members.push_back(child);
  }
  return members;
}

float LayoutGroup::Lead(int axis, float inner, float used) const {
  // Align counts row by row from the top left, so value 5 is 2 across and 1 up. With 40 to spare,
  // the parts 0, 1 and 2 leave 0, 20 and 40 in front. If the children need too much, the spare
  // space is negative and the middle lets them stick out equally at both ends.
  int part = axis == 0 ? int(childAlign) % 3 : 2 - int(childAlign) / 3;  // 0 low, 1 middle, 2 high
  return On(axis, padding.Low()) + (inner - used) * float(part) / 2;
}

float LineGroup::Preferred(int axis) {
  float most = 0, sum = 0;
  bool control = axis == 0 ? controlWidth : controlHeight;
  auto members = Members();
  for (Node* child : members) {
    float extent = control ? PreferredSize(child, axis) : On(axis, child->Size());
    most = std::max(most, extent);
    sum += extent;
  }
  // The test keeps size() - 1 from wrapping around. Children of 10, 20 and 30 with spacing 5 give
  // 70 along the line and 30 across it, before padding.
  if (!members.empty()) sum += spacing * float(members.size() - 1);
  return On(axis, padding.Sum()) + (axis == Axis() ? sum : most);
}

void LineGroup::Arrange(int axis) {
  auto members = Members();
  if (members.empty()) return;
  bool control = axis == 0 ? controlWidth : controlHeight, expand = axis == 0 ? expandWidth : expandHeight;
  float inner = On(axis, Owner().Size()) - On(axis, padding.Sum());
  if (axis != Axis()) {
    for (Node* child : members) {
      if (control) SetExtent(child, axis, expand ? inner : std::min(inner, PreferredSize(child, axis)));
      PlaceAt(child, axis, Lead(axis, inner, On(axis, child->Size())), &Owner());
    }
    return;
  }
  std::vector<float> extents;
  float used = spacing * float(members.size() - 1), shares = 0;
  for (Node* child : members) {
    auto* element = child->Get<LayoutElement>();
    // A flexible of 0 or more overrides expand, so 0 keeps a child from growing in an expanding
    // group.
    float share = element && On(axis, element->flexible) >= 0 ? On(axis, element->flexible) : float(expand);
    shares += control ? share : 0;
    extents.push_back(control ? PreferredSize(child, axis) : On(axis, child->Size()));
    used += extents.back();
  }
  float rest = std::max(0.f, inner - used), gap = spacing;
  if (control && shares > 0) {
    for (size_t i = 0; i < members.size(); ++i) {
      auto* element = members[i]->Get<LayoutElement>();
      float share = element && On(axis, element->flexible) >= 0 ? On(axis, element->flexible) : float(expand);
      // With 60 left over, shares of 1 and 2 add 20 and 40. The rest is never negative, so
      // children that do not fit keep their size and run over.
      extents[i] += rest * share / shares;
    }
    used += rest;
  } else if (expand) {
    gap += rest / float(members.size());
    used += rest;
  }
  // Columns run from the top down.
  bool fromHigh = (axis == 1) != reversed;
  // Spreading out also leaves half of the extra gap before the first child: with 60 left over and
  // three children the gaps grow by 20, and 10 stays free at either end.
  float at = Lead(axis, inner, used) + (expand && !control ? (gap - spacing) / 2 : 0);
  for (size_t i = 0; i < members.size(); ++i) {
    // Places are handed out from the low end upwards, so a line that starts high is walked from
    // its last child to its first.
    size_t next = fromHigh ? members.size() - 1 - i : i;
    if (control) SetExtent(members[next], axis, extents[next]);
    PlaceAt(members[next], axis, at, &Owner());
    at += extents[next] + gap;
  }
}

void GridGroup::Count(int members, int& acrossCount, int& upCount) const {
  if (columns > 0) {
    acrossCount = columns;
  } else if (rows > 0) {
    // Rounded up: 7 members in 3 rows need 3 columns.
    acrossCount = (members + rows - 1) / rows;
  } else {
    float step = cellSize.x + spacing.x;
    // n cells have only n - 1 gaps, so one spacing is added: 320 wide with cells of 100 and
    // spacing 10 gives 330 / 110 = 3. The 0.001 keeps a rounding error from losing a cell that
    // just fits.
    float inner = Owner().Size().x - padding.Sum().x + spacing.x;
    acrossCount = step > 0 ? int(inner / step + 0.001f) : 1;
  }
  acrossCount = std::max(1, acrossCount);
  upCount = std::max(1, (members + acrossCount - 1) / acrossCount);
}

float GridGroup::Preferred(int axis) {
  int across, up;
  Count(int(Members().size()), across, up);
  float count = float(axis == 0 ? across : up);
  return On(axis, padding.Sum()) + count * On(axis, cellSize) + (count - 1) * On(axis, spacing);
}

void GridGroup::Arrange(int axis) {
  auto members = Members();
  int across, up;
  Count(int(members.size()), across, up);
  int count = axis == 0 ? across : up;
  float step = On(axis, cellSize) + On(axis, spacing);
  float inner = On(axis, Owner().Size()) - On(axis, padding.Sum());
  float lead = Lead(axis, inner, float(count) * step - On(axis, spacing));
  for (int i = 0; i < int(members.size()); ++i) {
    // With 3 across, member 4 lands in column 1 of row 1; filling columns of 2 it lands in column
    // 2 of row 0.
    int column = columnFirst ? i / up : i % across, row = columnFirst ? i % up : i / across;
    int cell = axis == 0 ? column : row;
    if (axis == 0 ? fromRight : !fromBottom) cell = count - 1 - cell;
    SetExtent(members[size_t(i)], axis, On(axis, cellSize));
    PlaceAt(members[size_t(i)], axis, lead + float(cell) * step, &Owner());
  }
}

// --- the pass ---

class LayoutPass {
 public:
  static void Run() {
    std::erase_if(parts, [](auto& part) { return part.IsNone(); });
    if (unsorted) {
      std::stable_sort(parts.begin(), parts.end(), [](auto& a, auto& b) { return Depth(a) < Depth(b); });
      unsorted = false;
    }
    // Widths are finished for all parts before heights begin, because a height can hang on a
    // width: a grid without fixed columns or rows counts its columns from its width.
    for (int axis : {0, 1}) {
      // Contents tell their size from the innermost outwards; groups place from the outside inwards.
      for (size_t i = parts.size(); i-- > 0;) {
        if (auto* fit = As<FitContent>(parts[i].Get())) Fit(*fit, axis);
      }
      for (size_t i = 0; i < parts.size(); ++i) {
        auto* group = As<LayoutGroup>(parts[i].Get());
        if (!group) continue;
        uint64_t now = Signature(*group, axis);
        if (now == group->seen_[axis]) continue;
        group->Arrange(axis);
        // Arrange may have changed child sizes that are part of the signature. Taking it anew
        // keeps the next pass from seeing its own work as a change and placing the children again.
        group->seen_[axis] = Signature(*group, axis);
      }
    }
  }
  static void Join(LayoutPart* part) {
    part->seen_[0] = part->seen_[1] = 0;
    parts.push_back(part);
    unsorted = true;
  }
  static void Leave(LayoutPart* part) { std::erase(parts, Ptr<LayoutPart>(part)); }

 private:
  static int Depth(const Ptr<LayoutPart>& part) {
    int depth = 0;
    for (Node* node = part ? &part->Owner() : nullptr; node; node = node->Parent()) ++depth;
    return depth;
  }

  static void Fit(FitContent& fit, int axis) {
    if (axis == 0 ? !fit.width : !fit.height) return;
    SetExtent(&fit.Owner(), axis, std::max(On(axis, fit.minSize), PreferredSize(&fit.Owner(), axis)));
  }

  static void Mix(uint64_t& hash, uint64_t value) {
    // The result depends on the order of the values, so two children that swap places give another
    // hash.
    hash = (hash ^ value) * 0x9E3779B97F4A7C15u + (hash >> 29);
  }
  static void Mix(uint64_t& hash, float value) { Mix(hash, uint64_t(std::bit_cast<uint32_t>(value))); }

  // All that decides where the children go. Where they are is left out: a tween may be moving them.
  static uint64_t Signature(LayoutGroup& group, int axis) {
    uint64_t hash = 1;
    Mix(hash, On(axis, group.Owner().Size()));
    if (axis == 1) Mix(hash, group.Owner().Size().x);  // it decides how many cells there are in a row
    for (const Field& field : group.GetType().Fields()) {
      auto* bytes = static_cast<const uint8_t*>(field.At(static_cast<const Object&>(group)));
      for (uint32_t i = 0; i < field.type->size; ++i) Mix(hash, uint64_t(bytes[i]));
    }
    for (Node* child : group.Owner().Children()) {
      if (!child->IsActiveSelf()) continue;
      Mix(hash, uint64_t(reinterpret_cast<uintptr_t>(child)));
      Mix(hash, On(axis, child->Size()));
      Mix(hash, On(axis, child->Pivot()));
      Mix(hash, PreferredSize(child, axis));
      if (auto* element = child->Get<LayoutElement>()) {
        Mix(hash, On(axis, element->flexible));
        Mix(hash, uint64_t(element->ignoreLayout));
      }
    }
    return hash;
  }

  static inline std::vector<Ptr<LayoutPart>> parts;  // outer ones first
  static inline bool unsorted = false;
};

void LayoutPart::Enabled() {
  LayoutPass::Join(this);
}
void LayoutPart::Disabled() {
  LayoutPass::Leave(this);
}

static const bool joined = (Stage::SetPhase(Stage::Phase::Layout, &LayoutPass::Run), true);

}  // namespace engine
