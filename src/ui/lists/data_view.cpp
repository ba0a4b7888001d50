/*
 * Binds rows to data objects and moves the scroll views that hold them. RebindRow is the way by
 * which views hand an object to a row; it compares the row before and after, so that a press does
 * not act on something the player did not touch. ScrolledRows adds a glide to a requested object
 * and a bar that fades. ShowData only stores the request, and MakeShowItemGoTween uses it up once
 * the sizes can be read.
 */
#include "ui/lists/data_view.h"

#include <algorithm>

#include "core/reflect/base_data.h"
#include "engine/draw/groups.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/input/press.h"
#include "engine/log.h"

namespace game {

REGISTER(ListViewItemDataDirtyable, "ListViewItemDataDirtyable")
REGISTER(ListViewItem, "ListViewItem")
REGISTER(DataView, "DataView")
REGISTER(ScrolledDataView, "ScrolledDataView")
REGISTER(ScrolledRows, "ScrolledRows")

// What the player sees of a row.
static std::string LookOf(const ListViewItem& row) {
  std::string look;
  for (auto* graphic : row.Owner().GetAllBelow<Graphic>()) {
    if (auto* text = As<Text>(graphic)) look += Concat(text->GetText(), "|");
    if (auto* image = As<Image>(graphic); image && image->picture) look += Concat(image->picture->path, "|");
  }
  return look;
}

// Another object can be the same thing, since many replies refill the lists; and an object without a key can
// have become another thing.
static bool IsSameThing(const ListViewItem& row, Object* before, Object* now, bool looksTheSame) {
  if (!before) return true;  // it was to be shown again
  auto *a = As<Base_Data>(before), *b = As<Base_Data>(now);
  // Where both objects have keys, these alone decide, even if the look has changed.
  if (a && b && *a->KeyFields() && *b->KeyFields()) return a->Key() == b->Key();
  auto* list = row.Owner().GetAbove<DataView>();
  // If X is put before A, row 0 turns from A to X while A is still in the list: the row now stands
  // for something else, even if both look alike.
  bool hasMoved = before != now && list && list->dataSource.IndexOf(before) >= 0;
  return looksTheSame && !hasMoved;
}

// A press counts only for what its row showed when the finger went down.
void RebindRow(ListViewItem* row, Object* data) {
  auto* dirtyable = dynamic_cast<IListViewItemDataDirtyable*>(data);
  bool dirty = dirtyable && dirtyable->Dirty();
  // The same object is shown again only if it reports itself dirty; a change of its fields alone
  // goes unseen.
  if (row->Data() == data && !dirty) return;
  bool isPressed = Press::LiesOn(row->Owner());
  Ref<Object> before = row->Data();
  // The look has to be read before SetData, which changes it.
  std::string look = isPressed ? LookOf(*row) : "";
  row->SetData(data);
  if (dirty) dirtyable->SetDirty(false);
  if (isPressed && !IsSameThing(*row, before.Get(), data, LookOf(*row) == look)) Press::Forget(row->Owner());
}

// Compares addresses, not keys, and gives the first place of an object that is listed twice.
int DataSource::IndexOf(const Object* data) const {
  for (int i = 0; i < Count(); ++i) {
    if ((*this)[i] == data) return i;
  }
  return -1;
}

void DataView::Refresh() {
  for (auto* row : Owner().GetAllBelow<ListViewItem>()) {
    bool isPressed = Press::LiesOn(row->Owner());  // it has to know what it showed
    // Null makes the next RebindRow see a difference. A pressed row keeps its object, since null
    // as the former one would let the press count for whatever comes next.
    row->SetData(isPressed ? row->Data() : nullptr);
  }
}

ListViewItem* DataView::FindRow(const Object* data) const {
  for (auto* row : Owner().GetAllBelow<ListViewItem>()) {
    if (data && row->Data() == data) return row;
  }
  return nullptr;
}

void DataView::DestroyRows(Node* content, int keep) {
  // Counts down so that removing a child does not shift those still to be visited.
  for (int i = content->ChildCount() - 1; i >= keep; --i) content->Child(i)->Destroy();
}

// --- in a scroll view ---

void ScrolledDataView::Started() {
  if (!scrollRect || !scrollRect->content || !itemSeed) {
    // Leaving here keeps content empty, so IsReady stays false and drags are ignored.
    return LogError(Owner().Name(), " lacks its scroll view, its content or the seed of its rows");
  }
  content = scrollRect->content;
  viewport = scrollRect->viewport ? scrollRect->viewport : Ptr<Node>(&scrollRect->Owner());
}

Node* ScrolledDataView::NewRow() const {
  Node* made = itemSeed->Copy();
  if (auto* row = made->Get<ListViewItem>(); row && row->content) row->content->SetActive(false);
  return made;
}

void ScrolledDataView::OnBeginDrag(PointerEvent* event) {
  if (IsReady() && !scrollRect->IsHeldByOther(event)) DragBegins();
}
void ScrolledDataView::OnEndDrag(PointerEvent* event) {
  if (IsReady() && !scrollRect->IsHeldByOther(event)) DragEnds();
}

// --- rows ---

void ScrolledRows::SetLength(Node* node, float length) const {
  Vec2 size = node->Size();
  (isHorizontal ? size.x : size.y) = length;
  node->SetSize(size);
}

void ScrolledRows::ShowData(Object* data, bool freeMode) {
  showData = data;
  showDataFreeMode = freeMode;
}

void ScrolledRows::ShowStart() {
  if (!content) return;
  DestroyShowItemGoTween();
  scrollRect->StopMovement();
  content->SetPosition({0, 0});
}

void ScrolledRows::MakeShowItemGoTween() {
  if (!showData) return;
  int index = dataSource.IndexOf(showData.Get());
  showData = nullptr;
  // Covers a missing object (-1) as well as the first one (0); the request is already used up and
  // is not tried again.
  if (index < 1) return;
  DestroyShowItemGoTween();
  float length = Along(content->Size()), view = Along(viewport->Size());
  // Centres the row, taking rows as equally long: row 5 of 10 in a content of 1000 with a view of
  // 300 gives 5.5 * 100 - 150 = 400. Row 9 gives 800, which the next line cuts to 700 unless in
  // free mode.
  float target = (float(index) + 0.5f) * length / float(dataSource.Count()) - 0.5f * view;
  if (!showDataFreeMode) target = std::min(target, length - view);
  if (target <= 0 && !GoesBackToStart()) return;
  GlideTo(showDataFreeMode ? target : std::max(0.f, target), showDataFreeMode);
}

// The view can move beyond its ends only during the glide, unless `stayFree`: rows that are removed later
// must not leave an empty view behind.
void ScrolledRows::GlideTo(float place, bool stayFree) {
  scrollRect->movement = Movement::Free;
  // The end of the glide holds the scroll view itself and checks it, because it may be gone by
  // then.
  Ptr<ScrollView> moved = scrollRect;
  showItemGoTween = Tween(content.Get(), 0.5f)
                        .Position(isHorizontal ? Vec2{-place, 0} : Vec2{0, place})
                        .Easing(Ease::QuintOut)
                        .Then([moved, stayFree] {
                          if (moved && !stayFree) moved->movement = Movement::Elastic;
                        })
                        .Start();
}

void ScrolledRows::DestroyScrollBarGoTween() {
  Tween::Stop(std::exchange(scrollBarGoTween, {}));
}
void ScrolledRows::DestroyShowItemGoTween() {
  if (!showItemGoTween) return;
  Tween::Stop(std::exchange(showItemGoTween, {}));
  // A glide that is cut short must give the ends their pull back here.
  scrollRect->movement = Movement::Elastic;
}

void ScrolledRows::HideUnusedBar() {
  // A held fade is left alone, or the bar would vanish in the middle of it.
  if (!scrollBarGoTween && scrollbar) scrollbar->alpha = 0;
}

void ScrolledRows::FadeBar(float alpha, float seconds) {
  DestroyScrollBarGoTween();
  Ptr<CanvasGroup> bar = scrollbar;
  scrollBarGoTween = Tween(bar.Get(), seconds)
                         .Value([bar] { return bar->alpha; }, [bar](float a) { bar->alpha = a; }, alpha)
                         .Start();
}

void ScrolledRows::DragBegins() {
  if (!scrollbar) return;
  DestroyShowItemGoTween();
  FadeBar(1, 0.1f);
}

void ScrolledRows::DragEnds() {
  if (scrollbar) FadeBar(0, 0.5f);
}

}  // namespace game
