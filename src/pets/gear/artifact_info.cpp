/*
 * Fills one icon, name and level display from an artifact's id, or shows it as an empty place. The
 * id is looked up among the player's artifacts, and an id that finds none leads to the empty look.
 * Only then does the index matter, to choose the picture of the place.
 */
#include "pets/gear/artifact_info.h"

#include "core/main_data.h"
#include "data/player/artifact.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/artifacts.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(ArtifactInfoUI, "ArtifactInfoUI")

void ArtifactInfoUI::SetData(int myArtifactId, int index) {
  Ref<TD_Artifact> artifact = MainData::role->MyArtifacts_EX().Get(myArtifactId);
  constexpr int kPlaces = 6;
  ShowPart(图标, bool(artifact));
  // With an idxOffset of 121, empty place 2 asks for image 129, six above the 123 that an artifact
  // of that place's kind asks for. A negative index leaves the picture as it was.
  if (图标 && artifact)
    图标->SetImage(artifact->artifactsId);
  else if (图标 && index >= 0)
    图标->SetImage(index + 图标->idxOffset + kPlaces);
  if (图标) {  // a place that waits is pale, jewels and all
    图标->image->shade = artifact ? Shade::Plain : Shade::Grey;
    图标->image->colour = artifact ? Colour{} : Colour{1, 1, 1, 0.5f};
  }
  int level = artifact ? artifact->artifactsLevel : 0;
  Ref<SD_ArtifactLevel> row = artifact ? MainData::sd_allseeds()->artifactLevel_map().Get(level) : nullptr;
  String name = artifact ? artifact->Name() : String(""),
         suffix = level > 0 ? String(Concat("+", level)) : "";
  Write(名称, name);
  Write(等级, suffix);
  Write(名称_等级, Concat(name, suffix));
  // Without a row for the level the texts keep their colour.
  for (const Ptr<Text>& text : {名称, 名称_等级}) {
    if (text && row) text->colour = row->Color();
  }
}

}  // namespace game
