// Artifacts: refine levels, forging, and what opens the slots of a pet.
#pragma once

#include "core/reflect/base_data.h"
#include "engine/geometry.h"

namespace game {

class SD_Artifact900FBPrice : public Base_SeedData {
  TYPE(SD_Artifact900FBPrice, Base_SeedData)
  FIELD(num, int);
  FIELD(FBPrice, int);
};

// What an artifact of this level gives, and what the step to the next one costs.
class SD_ArtifactLevel : public Base_SeedData {
  TYPE(SD_ArtifactLevel, Base_SeedData)
  FIELD(aLevel, int);
  FIELD(HP, int);
  FIELD(PG, int);
  FIELD(PF, int);
  FIELD(JG, int);
  FIELD(JF, int);
  FIELD(FG, int);
  FIELD(FF, int);
  FIELD(BJ, int);
  FIELD(RX, int);
  FIELD(GD, int);
  FIELD(PJ, int);
  FIELD(SB, int);
  FIELD(MZ, int);
  FIELD(BS, int);
  FIELD(chances, int);   // of a refine, shown by its screen
  FIELD(stuff, String);  // material, "stuff id|count"
  FIELD(gold, int);
  FIELD(YueLi, int);
  FIELD(punish, int);  // the level after a failure; below 0 the artifact is lost
  FIELD(resolve, int);
  FIELD(color, int);  // 1 to 6

  int 精炼石() const;              // the count in stuff
  int GetHoleValue(int id) const;  // by attribute id, 50051 to 50064
  Colour Color() const;
  String TextColor() const;  // "00b208"
};

class SD_ArtifactForge : public Base_SeedData {
  TYPE(SD_ArtifactForge, Base_SeedData)
  FIELD(id, int);
  FIELD(lifeskill, String);
  FIELD(stuff, String);
  FIELD(hole1, String);
  FIELD(hole2, String);
  FIELD(hole3, String);
  FIELD(bLv, int);
};

class SD_Artifact : public Base_SeedData {
  TYPE(SD_Artifact, Base_SeedData)
  FIELD(unlockFBPrice, int);
  FIELD(StuffFBPrice, int);
  FIELD(refreshFBPrice, int);
  FIELD(safeFBPrice, int);
  FIELD(_900FBPrice, List<Ref<SD_Artifact900FBPrice>>);
  FIELD(needPetLevel, String);  // of each slot, "10|30|50"
  FIELD(needLevel, String);
  FIELD(Level, List<Ref<SD_ArtifactLevel>>);
  FIELD(Forge, List<Ref<SD_ArtifactForge>>);

  int GetNeedRoleLevel(int index) const;
  int GetNeedPetLevel(int index) const;
};

}  // namespace game
