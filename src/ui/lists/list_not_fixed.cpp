/*
 * Keeps one row node for each data object, as long as its own content asks for, and lays all of
 * them out again in every late frame. LateFrame first brings the number of rows in line with the
 * source, then LayOut places and binds them from the start to the end. Binding can change a row's
 * length, so the layout may need a second pass.
 */
#include "ui/lists/list_not_fixed.h"

namespace game {

REGISTER(ListViewNotFixed, "ListViewNotFixed")

void ListViewNotFixed::Started() {
  ScrolledRows::Started();
  if (scrollRect) (isHorizontal ? scrollRect->vertical : scrollRect->horizontal) = false;
}

bool ListViewNotFixed::IsAtEnd() const {
  bool fits = content->Size().y <= Owner().Size().y;
  return fits || IsGliding() || scrollRect->ScrolledPart().y <= 0.001f;
}

void ListViewNotFixed::LateFrame() {
  if (!IsReady()) return;  // called by a screen before its first frame
  HideUnusedBar();
  if (dataSource.IsNone()) {
    if (content->ChildCount() == 0) return;
    DestroyRows(content.Get(), 0);
    SetLength(content.Get(), 0);
    return;
  }
  int count = dataSource.Count();
  // Asked before the new rows exist: once they lengthen the content, a player who was at the end
  // no longer is.
  if (followsEnd && count > content->ChildCount() && IsAtEnd()) ShowData(dataSource[count - 1]);
  DestroyRows(content.Get(), count);
  while (content->ChildCount() < count) {
    Node* row = itemSeed->Copy(content.Get());
    row->SetAnchors(content->Pivot(), content->Pivot());  // so that a new length of the content moves no row
    row->SetActive(true);
  }
  float now = isHorizontal ? viewport->Size().y : viewport->Size().x;
  isResized = std::exchange(breadth, now) != now;  // other lines, other lengths
  // The first pass places each row by its old length and then binds it; the second moves the rows
  // to fit the lengths that came out.
  if (LayOut()) LayOut();
  MakeShowItemGoTween();
}

// Along the list the position is the row's middle: in a vertical list, at = 10 and length = 40
// give y = -20 - 10 = -30.
void ListViewNotFixed::Place(Node* row, float at, float length) {
  Vec2 view = viewport->Size();
  if (isHorizontal) {
    row->SetLocalPosition({at + 0.5f * length, padding.top - 0.5f * view.y});
    row->SetSize({length, view.y - padding.top - padding.bottom});
  } else {
    row->SetLocalPosition({padding.left + 0.5f * view.x, -0.5f * length - at});
    row->SetSize({view.x - padding.left - padding.right, length});
  }
}

bool ListViewNotFixed::LayOut() {
  bool changed = false;
  float at = isHorizontal ? padding.left : padding.top, view = Along(viewport->Size());
  for (int i = 0; i < content->ChildCount(); ++i) {
    Node* node = content->Child(i);
    auto* row = node->Get<ListViewItem>();
    if (i > 0) at += spacing;
    float length = Along(node->Size());
    Place(node, at, length);
    bool seen = at <= Scrolled() + view && at + length >= Scrolled();
    if (row && row->content) row->content->SetActive(seen);
    // Rows out of view are bound too, because the length of each one shifts those after it.
    if (row && i < dataSource.Count())
      isResized ? row->SetData(dataSource[i]) : RebindRow(row, dataSource[i]);
    changed = changed || Along(node->Size()) != length;
    at += length;
  }
  SetLength(content.Get(), at + (isHorizontal ? padding.right : padding.bottom));
  return changed;
}

}  // namespace game
