// Data that can ask every list that shows it to draw its row again, without being replaced. A list rebinds
// the row in its next late frame and clears the flag.
#pragma once

namespace game {

class IListViewItemDataDirtyable {
 public:
  virtual ~IListViewItemDataDirtyable() = default;
  bool Dirty() const { return dirty_; }
  void SetDirty(bool dirty) { dirty_ = dirty; }

 private:
  bool dirty_ = false;
};

}  // namespace game
