// Artifacts: fitted to pets, refined by level, each hole naming one attribute.
#pragma once

#include "core/reflect/base_data.h"
#include "data/player/attribute.h"
#include "data/rules/pets.h"

namespace game {

class SD_ArtifactLevel;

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

  String Name() const;
  Ref<SD_ArtifactLevel> Seed() const;
  bool CheckId(int id) const { return id == AId || id == BId || id == CId; }
  int Value(Attribute attribute) const;  // 0 unless a hole names it
  ATTRIBUTES
  int 先攻() const { return PetRules::ArtifactSpeed(artifactsLevel); }
  int 气势() const { return 0; }
};

}  // namespace game
