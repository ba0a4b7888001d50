// Data objects as rows in places that the panel draws: the content's children in the template are the places.
#pragma once

#include "ui/lists/list_view.h"

namespace game {

class CustomAreaView : public Component {
  TYPE(CustomAreaView, Component)
  FIELD(itemSeed, Ptr<Node>);
  FIELD(content, Ptr<Node>);
  FIELD(content_area, Ptr<Node>);  // holds the places once it has started

  DataSource dataSource;

  void SetDataSource(const DataSource& source) { dataSource = source; }
  const DataSource& GetDataSource() const { return dataSource; }
  void Refresh();
  ListViewItem* GetItemByData(const Object* data) const;

  void Started() override;
  void LateFrame() override;
};

}  // namespace game
