// A list of data objects as rows in a scroll view.
//
//   list->SetDataSource(role->pets);   // any List; changes show by themselves in the next late frame
//
// Rows are made when they first come into view, and belong to one place of the source for life.
#pragma once

#include <vector>

#include "engine/object/collections.h"
#include "engine/tween/tween.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/scroll_view.h"
#include "ui/lists/list_view_item.h"

namespace game {

// What a list shows: any List, held as it is and read live.
class DataSource {
 public:
  DataSource() = default;
  DataSource(std::nullptr_t) {}
  template <class T>
  DataSource(const List<T>& list) : list_(list.Object()) {}
  bool IsNone() const { return list_.IsNone(); }
  int Count() const { return list_ ? list_->Count() : 0; }
  Object* operator[](int index) const { return list_->ObjectAt(index); }
  int IndexOf(const Object* data) const;  // -1 when missing
  ListBase* List() const { return list_.Get(); }

 private:
  Ref<ListBase> list_;
};

class ListView : public Component, public HandlesDrag {
  TYPE(ListView, Component)
  FIELD(itemSeed, Ptr<Node>);
  FIELD(scrollRect, Ptr<ScrollView>);
  FIELD(scrollbar, Ptr<Graphic>);  // shown while the list is dragged
  FIELD(autoSize, bool);           // the list's own length follows its content, up to the two limits
  FIELD(autoSizeMaxItem, int);
  FIELD(autoSizeMaxSize, int);
  FIELD(layoutGroup, Ptr<LineGroup>);  // on the content; only its padding and spacing are used
  FIELD(开启小助手按格走, bool);       // stops at whole rows after a drag

  DataSource dataSource;

  void SetDataSource(const DataSource& source) { dataSource = source; }
  void Refresh();  // shows every row anew
  ListViewItem* GetItem(int index);
  ListViewItem* GetItemByData(Object* data);  // bound to it; none when it is not in the list
  // Scrolls to the object in the next late frame; in free mode beyond the ends, too.
  void ShowData(Object* data, bool freeMode = false);
  void MakeShowItemGoTween();
  float GetSize(int count) const;  // the content's length for so many rows of a vertical list
  void DestroyScrollBarGoTween();
  void DestroyShowItemGoTween();
  void 小助手按格走();

  void Started() override;
  void LateFrame() override;
  void OnBeginDrag(PointerEvent* event) override;
  void OnDrag(PointerEvent* event) override {}
  void OnEndDrag(PointerEvent* event) override;

 private:
  float RowLength() const;
  float Spacing() const { return layoutGroup ? layoutGroup->spacing : 0; }
  Insets Padding() const { return layoutGroup ? layoutGroup->padding : Insets{}; }
  float Lead() const { return isHorizontal ? Padding().left : Padding().top; }
  float PaddingLength() const;
  float ContentLength(int count) const;
  float Along(Vec2 size) const { return isHorizontal ? size.x : size.y; }
  void SetLength(Node* node, float length);
  void Empty();
  void FitCount(int count);
  void BindRows();
  void FadeScrollbar(float alpha, float seconds);

  std::vector<Ptr<ListViewItem>> items;
  int shownFirst = 0, shownLast = -1;  // the rows that the last step looked at
  bool isHorizontal = false;
  Ptr<Node> content, viewport;
  TweenHandle goTween小助手按格走, scrollBarGoTween, showItemGoTween;
  bool isDrag_小助手按格走 = false, isTouch_小助手按格走 = false;
  Ref<Object> showData;
  bool showDataFreeMode = false;
};

}  // namespace game
