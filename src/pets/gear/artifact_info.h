// An artifact, or the empty place for one. A template holds the parts that it wants.
#pragma once

#include "ui/widgets/small_widgets.h"

namespace game {

class ArtifactInfoUI : public Component {
  TYPE(ArtifactInfoUI, Component)
  FIELD(图标, Ptr<ImageGroupUI>);  // by kind; six further on, the empty places
  FIELD(名称, Ptr<Text>);
  FIELD(等级, Ptr<Text>);
  FIELD(名称_等级, Ptr<Text>);
  void SetData(int myArtifactId, int index);  // -1 for none
};

}  // namespace game
