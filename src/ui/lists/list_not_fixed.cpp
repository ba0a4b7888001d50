#include "ui/lists/list_not_fixed.h"

#include "engine/draw/graphic.h"

namespace game {

REGISTER(ListViewNotFixed, "ListViewNotFixed")

void DestroyRows(Node* content, int keep) {
  for (int i = content->ChildCount() - 1; i >= keep; --i) content->Child(i)->Destroy();
}

ListViewItem* FindRow(const Node* list, const Object* data) {
  for (auto* row : list->GetAllBelow<ListViewItem>()) {
    if (data && row->Data() == data) return row;
  }
  return nullptr;
}

void UnbindRows(const Node* list) {
  for (auto* row : list->GetAllBelow<ListViewItem>()) row->SetData(nullptr);
}

TweenHandle FadeTint(Graphic* graphic, float alpha, float seconds) {
  Ptr<Graphic> target = graphic;
  return Tween(graphic, seconds)
      .Value([target] { return target->tint.a; }, [target](float a) { target->tint.a = a; }, alpha)
      .Start();
}

TweenHandle GlideTo(ScrollView* view, Vec2 place, bool stayFree) {
  view->movement = Movement::Free;
  Ptr<ScrollView> moved = view;
  return Tween(view->content.Get(), 0.5f)
      .Position(place)
      .Easing(Ease::QuintOut)
      .Then([moved, stayFree] {
        if (moved && !stayFree) moved->movement = Movement::Elastic;
      })
      .Start();
}

void ListViewNotFixed::Started() {
  content = scrollRect->content;
  viewport = scrollRect->viewport ? scrollRect->viewport : Ptr<Node>(&scrollRect->Owner());
  (isHorizontal ? scrollRect->vertical : scrollRect->horizontal) = false;
}

void ListViewNotFixed::Refresh() {
  UnbindRows(&Owner());
}
ListViewItem* ListViewNotFixed::GetItemByData(const Object* data) const {
  return FindRow(&Owner(), data);
}

void ListViewNotFixed::SetLength(float length) {
  Vec2 size = content->Size();
  (isHorizontal ? size.x : size.y) = length;
  content->SetSize(size);
}

void ListViewNotFixed::LateFrame() {
  if (!content) return;  // called by a screen before its first frame
  if (!scrollBarGoTween && scrollbar) scrollbar->tint.a = 0;
  if (dataSource.IsNone()) {
    if (content->ChildCount() == 0) return;
    DestroyRows(content.Get(), 0);
    SetLength(0);
    return;
  }
  int count = dataSource.Count();
  DestroyRows(content.Get(), count);
  while (content->ChildCount() < count) itemSeed->Copy(content.Get())->SetActive(true);
  LayOut();
  MakeShowItemGoTween();
}

void ListViewNotFixed::LayOut() {
  Vec2 view = viewport->Size();
  float at = isHorizontal ? padding.left : padding.top;
  for (int i = 0; i < content->ChildCount(); ++i) {
    Node* node = content->Child(i);
    auto* row = node->Get<ListViewItem>();
    if (i > 0) at += spacing;
    Vec2 size = node->Size();
    float length = isHorizontal ? size.x : size.y;
    if (isHorizontal) {
      node->SetLocalPosition({at + 0.5f * length, padding.top - 0.5f * view.y});
      node->SetSize({length, view.y - padding.top - padding.bottom});
    } else {
      node->SetLocalPosition({padding.left + 0.5f * view.x, -0.5f * length - at});
      node->SetSize({view.x - padding.left - padding.right, length});
    }
    float scrolled = isHorizontal ? -content->Position().x : content->Position().y;
    bool seen = at <= scrolled + (isHorizontal ? view.x : view.y) && at + length >= scrolled;
    if (row && row->content) row->content->SetActive(seen);
    if (row && i < dataSource.Count()) RebindRow(row, dataSource[i]);
    at += length;
  }
  SetLength(at + (isHorizontal ? padding.right : padding.bottom));
}

void ListViewNotFixed::ShowData(Object* data, bool freeMode) {
  showData = data;
  showDataFreeMode = freeMode;
}

void ListViewNotFixed::MakeShowItemGoTween() {
  if (!showData) return;
  int index = dataSource.IndexOf(showData.Get());
  showData = nullptr;
  if (index < 1) return;
  DestroyShowItemGoTween();
  Vec2 all = content->Size(), view = viewport->Size();
  float length = isHorizontal ? all.x : all.y, seen = isHorizontal ? view.x : view.y;
  float target = (float(index) + 0.5f) * length / float(dataSource.Count()) - 0.5f * seen;
  if (!showDataFreeMode) target = std::min(target, length - seen);
  if (target <= 0) return;
  showItemGoTween =
      GlideTo(scrollRect.Get(), isHorizontal ? Vec2{-target, 0} : Vec2{0, target}, showDataFreeMode);
}

void ListViewNotFixed::DestroyScrollBarGoTween() {
  Tween::Stop(std::exchange(scrollBarGoTween, {}));
}
void ListViewNotFixed::DestroyShowItemGoTween() {
  Tween::Stop(std::exchange(showItemGoTween, {}));
}

void ListViewNotFixed::OnBeginDrag(PointerEvent* event) {
  if (scrollRect->IsHeldByOther(event)) return;
  if (!scrollbar) return;
  DestroyShowItemGoTween();
  scrollRect->movement = Movement::Elastic;
  DestroyScrollBarGoTween();
  scrollBarGoTween = FadeTint(scrollbar.Get(), 1, 0.1f);
}

void ListViewNotFixed::OnEndDrag(PointerEvent* event) {
  if (scrollRect->IsHeldByOther(event)) return;
  if (!scrollbar) return;
  DestroyScrollBarGoTween();
  scrollBarGoTween = FadeTint(scrollbar.Get(), 0, 0.5f);
}

}  // namespace game
