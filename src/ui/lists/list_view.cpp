#include "ui/lists/list_view.h"

#include <cmath>

#include "engine/draw/graphic.h"
#include "ui/lists/list_not_fixed.h"

namespace game {

REGISTER(ListViewItemDataDirtyable, "ListViewItemDataDirtyable")
REGISTER(ListViewItem, "ListViewItem")
REGISTER(ListView, "ListView")

void RebindRow(ListViewItem* row, Object* data) {
  auto* dirtyable = dynamic_cast<IListViewItemDataDirtyable*>(data);
  bool dirty = dirtyable && dirtyable->Dirty();
  if (row->Data() == data && !dirty) return;
  row->SetData(data);
  if (dirty) dirtyable->SetDirty(false);
}

int DataSource::IndexOf(const Object* data) const {
  for (int i = 0; i < Count(); ++i) {
    if ((*this)[i] == data) return i;
  }
  return -1;
}

// --- sizes ---

float ListView::RowLength() const {
  return itemSeed ? Along(itemSeed->Size()) : 0;
}

float ListView::PaddingLength() const {
  return isHorizontal ? Padding().left + Padding().right : Padding().top + Padding().bottom;
}

float ListView::ContentLength(int count) const {
  return float(count) * (RowLength() + Spacing()) - Spacing() + PaddingLength();
}

float ListView::GetSize(int count) const {
  return isHorizontal ? 0 : ContentLength(count);
}

void ListView::SetLength(Node* node, float length) {
  Vec2 size = node->Size();
  (isHorizontal ? size.x : size.y) = length;
  node->SetSize(size);
}

// --- rows ---

void ListView::Started() {
  content = scrollRect->content;
  viewport = scrollRect->viewport ? scrollRect->viewport : Ptr<Node>(&scrollRect->Owner());
  if (layoutGroup) {
    layoutGroup->SetEnabled(false);
    isHorizontal = layoutGroup->Axis() == 0;
  }
}

void ListView::Refresh() {
  UnbindRows(&Owner());
}

ListViewItem* ListView::GetItem(int index) {
  Ptr<ListViewItem>& slot = items.at(size_t(index));
  if (slot) return slot.Get();
  Node* row = itemSeed->Copy();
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
  int index = dataSource.IndexOf(data);
  if (index < 0 || index >= int(items.size())) return nullptr;
  ListViewItem* row = GetItem(index);
  row->SetData(data);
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
    if (autoSizeMaxItem > 0) length = std::min(length, ContentLength(autoSizeMaxItem));
    if (autoSizeMaxSize > 0) length = std::min(length, float(autoSizeMaxSize));
    if (Along(Owner().Size()) != length) SetLength(&Owner(), length);
  }
  for (size_t i = items.size(); i-- > size_t(count);) {
    if (items[i]) items[i]->Owner().Destroy();
  }
  items.resize(size_t(count));
}

void ListView::BindRows() {
  float length = RowLength(), step = length + Spacing(), lead = Lead();
  float view = Along(viewport->Size());
  float scrolled = isHorizontal ? -content->Position().x : content->Position().y;
  // Only the rows around the view are looked at; the last ones that were shown are switched off.
  int count = int(items.size());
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
  if (!isDrag_小助手按格走 && isTouch_小助手按格走 && std::abs(scrollRect->velocity.x) < 70) {
    scrollRect->StopMovement();
    小助手按格走();
  }
  if (!scrollBarGoTween && scrollbar && scrollbar->tint.a != 0) scrollbar->tint.a = 0;
  int count = dataSource.Count();
  if (count == 0) return Empty();
  if (count != int(items.size())) FitCount(count);
  BindRows();
  MakeShowItemGoTween();
}

// --- movements ---

void ListView::ShowData(Object* data, bool freeMode) {
  showData = data;
  showDataFreeMode = freeMode;
}

void ListView::MakeShowItemGoTween() {
  if (!showData) return;
  int index = dataSource.IndexOf(showData.Get());
  showData = nullptr;
  if (index < 1) return;
  DestroyShowItemGoTween();
  float length = Along(content->Size()), view = Along(viewport->Size());
  float target = (float(index) + 0.5f) * length / float(dataSource.Count()) - 0.5f * view;
  if (!showDataFreeMode) target = target < 0 ? 0 : std::min(target, length - view);
  showItemGoTween =
      GlideTo(scrollRect.Get(), isHorizontal ? Vec2{-target, 0} : Vec2{0, target}, showDataFreeMode);
}

void ListView::DestroyShowItemGoTween() {
  Tween::Stop(std::exchange(showItemGoTween, {}));
}
void ListView::DestroyScrollBarGoTween() {
  Tween::Stop(std::exchange(scrollBarGoTween, {}));
}

void ListView::FadeScrollbar(float alpha, float seconds) {
  DestroyScrollBarGoTween();
  scrollBarGoTween = FadeTint(scrollbar.Get(), alpha, seconds);
}

void ListView::OnBeginDrag(PointerEvent* event) {
  if (scrollRect->IsHeldByOther(event)) return;
  if (开启小助手按格走) {
    isDrag_小助手按格走 = true;
    Tween::Stop(std::exchange(goTween小助手按格走, {}));
  }
  if (!scrollbar) return;
  DestroyShowItemGoTween();
  scrollRect->movement = Movement::Elastic;
  FadeScrollbar(1, 0.1f);
}

void ListView::OnEndDrag(PointerEvent* event) {
  if (scrollRect->IsHeldByOther(event)) return;
  if (开启小助手按格走) {
    isDrag_小助手按格走 = false;
    isTouch_小助手按格走 = true;
  }
  if (scrollbar) FadeScrollbar(0, 0.5f);
}

void ListView::小助手按格走() {
  isTouch_小助手按格走 = false;
  if (items.empty()) return;
  float x = content->Position().x, width = itemSeed->Size().x, spacing = Spacing();
  if (x > 0 || x < -(float(items.size()) * (width + spacing) - spacing - Owner().Size().x)) return;
  float cells = x / width;
  float whole = std::trunc(cells);
  if (std::abs(cells - whole) > 0.5f) whole += cells < 0 ? -1 : 1;
  goTween小助手按格走 = Tween(content.Get(), 0.2f)
                            .Position({whole * (width + spacing) - spacing, content->Position().y})
                            .Start();
}

}  // namespace game
