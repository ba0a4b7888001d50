// What every row of every list and page is: a component on the row's node that shows one data object.
//
//   class BagRow : public ListRow<TD_Item> {
//     TYPE(BagRow, ListViewItem)
//     FIELD(名称, Ptr<Text>);
//     void Refresh() override { 名称->SetText(data->Name()); }   // called only with data
//   };
#pragma once

#include "core/game.h"
#include "core/reflect/dirty.h"
#include "engine/tree/component.h"

namespace game {

// A plain data object that can say so.
class ListViewItemDataDirtyable : public Object, public IListViewItemDataDirtyable {
  TYPE(ListViewItemDataDirtyable, Object)
};

class ListViewItem : public Component {
  TYPE(ListViewItem, Component)
  static constexpr bool kIsListRow = true;
  FIELD(content, Ptr<Node>);  // everything visible; switched off while the row is out of view

  // Takes any object, and none to be bound again; a row keeps only what it can show.
  virtual Object* Data() const = 0;
  virtual void SetData(Object* data) = 0;
};

// A row for data of class T; the class must be registered.
template <class T>
class ListRow : public ListViewItem {
 public:
  using Self = ListRow;
  Object* Data() const override { return data.Get(); }
  void SetData(Object* value) override {
    data = As<T>(value);
    if (data) Refresh();
  }
  virtual void Refresh() = 0;

 protected:
  Ref<T> data;
};

// The rule by which all lists show what changed: the very object at its place, or one that says it is dirty.
void RebindRow(ListViewItem* row, Object* data);

}  // namespace game
