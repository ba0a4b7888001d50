// A list of rows of different sizes: each row sets its own from its content. All rows exist and are bound in
// every late frame, so it serves short lists such as chats and rewards.
#pragma once

#include "engine/widgets/layout.h"
#include "ui/lists/data_view.h"

namespace game {

class ListViewNotFixed : public ScrolledRows {
  TYPE(ListViewNotFixed, ScrolledRows)
  FIELD(padding, Insets);
  FIELD(spacing, float);
  FIELD(followsEnd, bool);  // whoever is at the end goes down with new rows; a reader of older ones stays

  ListViewItem* GetItemByData(const Object* data) const { return FindRow(data); }
  bool 已经同步() const { return content && content->ChildCount() == dataSource.Count(); }

  void Started() override;
  void LateFrame() override;

 protected:
  bool GoesBackToStart() const override { return false; }

 private:
  bool IsAtEnd() const;
  bool LayOut();  // true when a row has another length now
  void Place(Node* row, float at, float length);
  float breadth = 0;
  bool isResized = false;
};

}  // namespace game
