// Data objects as rows in places that the panel draws: the content's children in the template are the places.
#pragma once

#include "ui/lists/data_view.h"

namespace game {

class CustomAreaView : public DataView {
  TYPE(CustomAreaView, DataView)
  FIELD(content, Ptr<Node>);
  FIELD(content_area, Ptr<Node>);  // holds the places once it has started

  ListViewItem* GetItemByData(const Object* data) const { return FindRow(data); }

  void Started() override;
  void LateFrame() override;
};

}  // namespace game
