/*
 * Shows a data source as rows of one fixed length, so that a row's place follows from its index
 * alone. In each late frame the number of slots is fitted to the source, then the scrolled
 * distance gives the range of rows to look at, and only those in view are made, switched on and
 * bound. Slots share their index with the source and stay empty until GetItem fills them. After a
 * drag the list can also glide to a whole row.
 */
#include "ui/lists/list_view.h"

#include <cmath>

namespace game {

REGISTER(ListView, "ListView")

// --- sizes ---

float ListView::RowLength() const {
  return itemSeed ? Along(itemSeed->Size()) : 0;
}

float ListView::PaddingLength() const {
  return isHorizontal ? Padding().left + Padding().right : Padding().top + Padding().bottom;
}

// Spacing lies only between rows: 3 rows of 100 with spacing 10 and padding 20 in all give 3 * 110
// - 10 + 20 = 340.
float ListView::ContentLength(int count) const {
  return float(count) * (RowLength() + Spacing()) - Spacing() + PaddingLength();
}

float ListView::GetSize(int count) const {
  return isHorizontal ? 0 : ContentLength(count);
}

// --- rows ---

void ListView::Started() {
  ScrolledRows::Started();
  if (!layoutGroup) return;
  // GetItem computes each place itself; an active layout group would place the rows as well.
  layoutGroup->SetEnabled(false);
  isHorizontal = layoutGroup->Axis() == 0;
}

ListViewItem* ListView::GetItem(int index) {
  Ptr<ListViewItem>& slot = items.at(size_t(index));
  if (slot) return slot.Get();
  Node* row = NewRow();
  float length = RowLength(), start = float(index) * (length + Spacing());
  Insets padding = Padding();
  row->SetPivot({0, 1});
  if (isHorizontal) {
    row->SetAnchors({0, 0}, {0, 1});
    row->SetOffsets({0, padding.bottom}, {length, -padding.top});
    row->SetPosition({padding.left + start, -padding.top});
  } else {
    row->SetAnchors({0, 1}, {1, 1});
    row->SetOffsets({padding.left, -length}, {-padding.right, 0});
    row->SetPosition({padding.left, -padding.top - start});
  }
  row->SetParent(content.Get());
  row->SetActive(true);
  slot = row->Get<ListViewItem>();
  return slot.Get();
}

ListViewItem* ListView::GetItemByData(Object* data) {
  // The source may have grown since the last late frame, so an index can lie beyond the slots that
  // exist; such data gets no row yet.
  int index = dataSource.IndexOf(data);
  if (index < 0 || index >= int(items.size())) return nullptr;
  ListViewItem* row = GetItem(index);
  row->Data() == data ? row->SetData(data) : RebindRow(row, data);
  return row;
}

void ListView::Empty() {
  DestroyRows(content.Get(), 0);
  items.clear();
  SetLength(content.Get(), 0);
}

void ListView::FitCount(int count) {
  float length = ContentLength(count);
  SetLength(content.Get(), length);
  if (autoSize) {
    // A limit of 0 means none. With rows of 100, spacing 10 and no padding, 8 rows need 870; a
    // limit of 5 rows makes that 540, and a size limit of 500 then makes it 500.
    if (autoSizeMaxItem > 0) length = std::min(length, ContentLength(autoSizeMaxItem));
    if (autoSizeMaxSize > 0) length = std::min(length, float(autoSizeMaxSize));
    if (Along(Owner().Size()) != length) SetLength(&Owner(), length);
  }
  // Shrinking the vector drops only the handles, so the surplus nodes are destroyed first.
  for (size_t i = items.size(); i-- > size_t(count);) {
    if (items[i]) items[i]->Owner().Destroy();
  }
  items.resize(size_t(count));
}

void ListView::BindRows() {
  float length = RowLength(), step = length + Spacing(), lead = Lead();
  float view = Along(viewport->Size());
  float scrolled = Scrolled();
  // Only the rows around the view are looked at; the last ones that were shown are switched off.
  int count = int(items.size());
  // The range may be a row too wide, and the test in the loop settles it. With length 100, step
  // 110, no lead, scrolled 250 and a view of 300, first is 1 and last is 5; row 1 ends at 210 and
  // is switched off.
  int first = step > 0 ? std::max(0, int(std::floor((scrolled - lead - length) / step))) : 0;
  int last = step > 0 ? std::min(count - 1, int(std::ceil((scrolled + view - lead) / step))) : count - 1;
  for (int i = shownFirst; i <= shownLast && i < count; ++i) {
    if ((i < first || i > last) && items[size_t(i)]) items[size_t(i)]->content->SetActive(false);
  }
  shownFirst = first, shownLast = last;
  for (int i = first; i <= last; ++i) {
    float start = lead + float(i) * step;
    if (start > scrolled + view || start + length < scrolled) {
      if (items[size_t(i)]) items[size_t(i)]->content->SetActive(false);
      continue;
    }
    ListViewItem* row = GetItem(i);
    if (!row) return;
    row->content->SetActive(true);
    RebindRow(row, dataSource[i]);
  }
}

void ListView::LateFrame() {
  if (!IsReady()) return;
  // Waits until the swing after a released drag has nearly died down; stopping it earlier would
  // cut the player's fling short.
  if (!isDrag_小助手按格走 && isTouch_小助手按格走 && std::abs(scrollRect->velocity.x) < 70) {
    scrollRect->StopMovement();
    小助手按格走();
  }
  HideUnusedBar();
  int count = dataSource.Count();
  if (count == 0) return Empty();
  if (count != int(items.size())) FitCount(count);
  BindRows();
  MakeShowItemGoTween();
}

// --- movements ---

void ListView::DragBegins() {
  if (开启小助手按格走) {
    isDrag_小助手按格走 = true;
    Tween::Stop(std::exchange(goTween小助手按格走, {}));
  }
  ScrolledRows::DragBegins();
}

void ListView::DragEnds() {
  if (开启小助手按格走) {
    isDrag_小助手按格走 = false;
    isTouch_小助手按格走 = true;
  }
  ScrolledRows::DragEnds();
}

void ListView::小助手按格走() {
  isTouch_小助手按格走 = false;
  if (items.empty()) return;
  float x = content->Position().x, width = itemSeed->Size().x, spacing = Spacing();
  // Outside the scroll range nothing glides. When the rows are shorter than the view, the lower
  // limit is above 0 and this returns for every x.
  if (x > 0 || x < -(float(items.size()) * (width + spacing) - spacing - Owner().Size().x)) return;
  float cells = x / width;
  float whole = std::trunc(cells);
  // Rounds to the nearest whole number, a half towards zero: -2.6 becomes -3 and -2.5 becomes -2.
  if (std::abs(cells - whole) > 0.5f) whole += cells < 0 ? -1 : 1;
  goTween小助手按格走 = Tween(content.Get(), 0.2f)
                            .Position({whole * (width + spacing) - spacing, content->Position().y})
                            .Start();
}

}  // namespace game
