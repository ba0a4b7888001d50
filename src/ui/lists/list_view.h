// A list of data objects as rows in a scroll view.
//
//   list->SetDataSource(role->pets);   // any List; changes show by themselves in the next late frame
//
// Rows are made when they first come into view, and belong to one place of the source for life.
#pragma once

#include <vector>

#include "engine/widgets/layout.h"
#include "ui/lists/data_view.h"

namespace game {

class ListView : public ScrolledRows {
  TYPE(ListView, ScrolledRows)
  FIELD(autoSize, bool);  // the list's own length follows its content, up to the two limits
  FIELD(autoSizeMaxItem, int);
  FIELD(autoSizeMaxSize, int);
  FIELD(layoutGroup, Ptr<LineGroup>);  // on the content; only its padding and spacing are used
  FIELD(开启小助手按格走, bool);       // stops at whole rows after a drag

  ListViewItem* GetItem(int index);
  ListViewItem* GetItemByData(Object* data);  // bound to it; none when it is not in the list
  float GetSize(int count) const;             // the content's length for this many rows of a vertical list
  void 小助手按格走();

  void Started() override;
  void LateFrame() override;

 protected:
  void DragBegins() override;
  void DragEnds() override;

 private:
  float RowLength() const;
  float Spacing() const { return layoutGroup ? layoutGroup->spacing : 0; }
  Insets Padding() const { return layoutGroup ? layoutGroup->padding : Insets{}; }
  float Lead() const { return isHorizontal ? Padding().left : Padding().top; }
  float PaddingLength() const;
  float ContentLength(int count) const;
  void Empty();
  void FitCount(int count);
  void BindRows();

  std::vector<Ptr<ListViewItem>> items;
  int shownFirst = 0, shownLast = -1;  // the rows that the last step looked at
  TweenHandle goTween小助手按格走;
  bool isDrag_小助手按格走 = false, isTouch_小助手按格走 = false;
};

}  // namespace game
