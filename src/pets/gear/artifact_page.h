// The artifacts of the pet screen: six places, each for one kind, and the artifacts that nobody carries.
// Cells stay where they are while things move between the two.
#pragma once

#include <functional>

#include "data/player/artifact.h"
#include "pets/gear/artifact_info.h"
#include "pets/screen/page.h"
#include "ui/lists/custom_area_view.h"
#include "ui/lists/grid_page_view.h"

namespace game {

class ArtifactItem : public ListViewItemDataDirtyable {
  TYPE(ArtifactItem, ListViewItemDataDirtyable)
  ArtifactItem() = default;
  explicit ArtifactItem(const Ref<TD_Artifact>& held) : artifact(held) {}
  void Set(const Ref<TD_Artifact>& held) {
    artifact = held;
    SetDirty(true);
  }
  Ref<TD_Artifact> artifact;  // none: an empty cell
};

class PetArtifactItem : public Object {
  TYPE(PetArtifactItem, Object)
  PetArtifactItem() = default;
  explicit PetArtifactItem(int place) : index(place) {}
  int index = 0;
  bool isLocked = false;
  Ref<TD_Artifact> artifact;
};

class PetInfoPage_Artifact : public PetInfoPage {
  TYPE(PetInfoPage_Artifact, PetInfoPage)
  FIELD(神器列表, Ptr<GridPageView>);
  FIELD(精炼石数量, Ptr<Text>);
  FIELD(怪兽神器列表, Ptr<CustomAreaView>);
  List<Ref<ArtifactItem>> 空闲神器;  // kept as it is while the page is open; none: made again
  List<Ref<PetArtifactItem>> 怪兽神器;

  void SetPet(const Ref<TD_Pet>& pet) override;
  void Refresh();
  void Refresh空闲神器();
  List<Ref<PetArtifactItem>> Get怪兽神器信息();
  List<Ref<ArtifactItem>> Get空闲神器();
  void Add空闲神器(int idx, const Ref<ArtifactItem>& entry);  // the next hole closes
  void RemoveArtifact(const Ref<TD_Artifact>& artifact);
  ACTION(Button_锻造_Clicked);
  void Enabled() override;

  // Drops; false when the artifact's place is closed.
  bool PutOn(const Ref<ArtifactItem>& from);
  void TakeOff(const Ref<TD_Artifact>& artifact, const Ref<ArtifactItem>& cell);

 private:
  // `before`, when there is one, is taken off first. `change` moves the cells once the server has agreed.
  void Move(const Ref<TD_Artifact>& before, const Ref<TD_Artifact>& artifact, int mypId,
            std::function<void()> change);
};

class ArtifactListItem : public ListRow<ArtifactItem>, public HandlesDrop {
  TYPE(ArtifactListItem, ListViewItem)
  FIELD(petInfoPage_Artifact, Ptr<PetInfoPage_Artifact>);
  FIELD(artifactInfoUI, Ptr<ArtifactInfoUI>);
  void Refresh() override;
  void OnDrop(PointerEvent* event) override;
  ACTION(Clicked);
  ACTION(OnBeginDrag);
};

class PetArtifactListItem : public ListRow<PetArtifactItem>, public HandlesDrop {
  TYPE(PetArtifactListItem, ListViewItem)
  FIELD(petInfoPage_Artifact, Ptr<PetInfoPage_Artifact>);
  FIELD(artifactInfoUI, Ptr<ArtifactInfoUI>);
  FIELD(锁, Ptr<Node>);
  FIELD(needLevel, Ptr<Text>);
  void Refresh() override;
  void OnDrop(PointerEvent* event) override;
  ACTION(Clicked);
  ACTION(OnBeginDrag);
};

}  // namespace game
