/*
 * Finds an artifact's name by its kind and its strength by its level, counting just the attributes
 * that its holes name.
 */
#include "data/player/artifact.h"

#include "data/player/rows.h"
#include "data/seeds/artifacts.h"

namespace game {

REGISTER(TD_Artifact, "kestrin.palu.data.gs.TD_Artifact")

String TD_Artifact::Name() const {
  return MainData::GetIdentifyName(artifactsId);
}
Ref<SD_ArtifactLevel> TD_Artifact::Seed() const {
  return RowOf(MainData::sd_allseeds()->artifactLevel_map(), artifactsLevel, "TD_Artifact.artifactsLevel");
}

// The holes are checked before Seed, so no row is looked up for an attribute that adds nothing.
int TD_Artifact::Value(Attribute attribute) const {
  const AttributeSource& source = SourceOf(attribute);
  return source.artifact && CheckId(source.artifactId) ? (*Seed()).*source.artifact : 0;
}

}  // namespace game
