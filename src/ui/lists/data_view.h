// What lists and pages have in common: the data that they show, the seed of their rows, the view that
// scrolls.
#pragma once

#include "engine/object/collections.h"
#include "engine/tween/tween.h"
#include "engine/widgets/scroll_view.h"
#include "ui/lists/list_view_item.h"

namespace engine {
class CanvasGroup;
}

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

class DataView : public Component {
  TYPE(DataView, Component)
  FIELD(itemSeed, Ptr<Node>);

  DataSource dataSource;

  void SetDataSource(const DataSource& source) { dataSource = source; }
  const DataSource& GetDataSource() const { return dataSource; }
  void Refresh();  // shows every row again

 protected:
  ListViewItem* FindRow(const Object* data) const;   // that shows it now
  static void DestroyRows(Node* content, int keep);  // the last ones first
};

// In a scroll view. Drags of a second finger mean nothing.
class ScrolledDataView : public DataView, public HandlesDrag {
  TYPE(ScrolledDataView, DataView)
  FIELD(scrollRect, Ptr<ScrollView>);

  void Started() override;
  void OnBeginDrag(PointerEvent* event) final;
  void OnDrag(PointerEvent*) final {}
  void OnEndDrag(PointerEvent* event) final;

 protected:
  virtual void DragBegins() = 0;
  virtual void DragEnds() = 0;
  Node* NewRow() const;  // hidden until it is in view
  bool IsReady() const {
    return content && viewport && itemSeed;
  }  // false before its start, and without parts

  Ptr<Node> content, viewport;
};

// Rows one after the other, with a bar that shows only while they are dragged.
class ScrolledRows : public ScrolledDataView {
  TYPE(ScrolledRows, ScrolledDataView)
  FIELD(scrollbar, Ptr<CanvasGroup>);
  FIELD(isHorizontal, bool);

  // Scrolls to the object in the next late frame; in free mode beyond the ends, too.
  void ShowData(Object* data, bool freeMode = false);
  void ShowStart();  // at once, such as when the list shows something else
  void MakeShowItemGoTween();
  void DestroyScrollBarGoTween();
  void DestroyShowItemGoTween();

 protected:
  void DragBegins() override;
  void DragEnds() override;
  virtual bool GoesBackToStart() const { return true; }  // for an object near the start
  void HideUnusedBar();
  bool IsGliding() const { return Tween::IsRunning(showItemGoTween); }  // to what was asked for
  float Along(Vec2 size) const { return isHorizontal ? size.x : size.y; }
  float Scrolled() const { return isHorizontal ? -content->Position().x : content->Position().y; }
  void SetLength(Node* node, float length) const;

 private:
  void FadeBar(float alpha, float seconds);
  void GlideTo(float place, bool stayFree);
  TweenHandle scrollBarGoTween, showItemGoTween;
  Ref<Object> showData;
  bool showDataFreeMode = false;
};

}  // namespace game
