// Artifacts: fitted to pets, refined by level, each hole naming one attribute.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class TD_Artifact : public Base_TickData {
  TYPE(TD_Artifact, Base_TickData)
  RECORD_KEY(uId, myArtifactsId)
  FIELD(uId, int);
  FIELD(myArtifactsId, int);
  FIELD(artifactsId, int);  // kind
  FIELD(artifactsLevel, int);
  FIELD(mypId, int);  // pet that wears it
  FIELD(AId, int);    // attributes of the three holes, 50051 to 50064
  FIELD(BId, int);
  FIELD(CId, int);
};

}  // namespace game
