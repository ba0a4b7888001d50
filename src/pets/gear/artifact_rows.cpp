// The cells and places of the artifact page.
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/artifacts.h"
#include "pets/gear/artifact_page.h"
#include "pets/gear/refine_box.h"
#include "ui/widgets/dragable.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(ArtifactListItem, "ArtifactListItem")
REGISTER(PetArtifactListItem, "PetArtifactListItem")

static void OpenRefining(const Ptr<PetInfoPage_Artifact>& page, const Ref<TD_Artifact>& artifact) {
  // The box can close after the page has gone, hence the check. A plain Refresh keeps the order of
  // the free cells, even if refining has changed a level.
  RefineBox::Show(page.Get(), artifact, [page] {
    if (page) page->Refresh();
  });
}

// Gives what was dragged if it is a T, and null otherwise. That is how a cell tells an artifact
// taken from a place from one taken from another free cell, which it ignores.
template <class T>
static Ref<T> Dropped(const PointerEvent* event) {
  auto* drag = DragableUI::DroppedBy(event);
  return drag ? As<T>(drag->data.Get()) : nullptr;
}

// --- free ---

void ArtifactListItem::Refresh() {
  // The second -1 means no place, so an empty cell gets no placeholder picture.
  artifactInfoUI->SetData(data->artifact ? data->artifact->myArtifactsId : -1, -1);
}

void ArtifactListItem::Clicked() {
  if (data && data->artifact) OpenRefining(petInfoPage_Artifact, data->artifact);
}

void ArtifactListItem::OnBeginDrag() {
  auto* drag = Get<DragableUI>();
  if (!data || !data->artifact) return drag->Cancel();
  drag->data = data;
}

void ArtifactListItem::OnDrop(PointerEvent* event) {
  Ref<PetArtifactItem> place = Dropped<PetArtifactItem>(event);
  if (!place || !place->artifact || !data) return;
  // An empty cell is a valid target; only a missing row is refused above. The drop counts as used
  // at once, before the server has answered.
  petInfoPage_Artifact->TakeOff(place->artifact, data);
  event->used = true;
}

// --- worn ---

void PetArtifactListItem::Refresh() {
  artifactInfoUI->SetData(data->artifact ? data->artifact->myArtifactsId : -1, data->index);
  锁->SetActive(data->isLocked);
  // This has to follow SetData, which hides the icon when there is no artifact. An open but empty
  // place gets it back here, with its pale picture, while a locked one shows only the lock.
  ShowPart(artifactInfoUI->图标, !data->isLocked);
  int level = MainData::sd_allseeds()->Artifacts()->GetNeedPetLevel(data->index);
  needLevel->SetText(GameUtil::多语言替换X级(Concat(level)));
}

void PetArtifactListItem::Clicked() {
  if (data && data->artifact) OpenRefining(petInfoPage_Artifact, data->artifact);
}

void PetArtifactListItem::OnBeginDrag() {
  auto* drag = Get<DragableUI>();
  if (!data || !data->artifact) return drag->Cancel();
  drag->data = data;
}

// Wherever it is dropped, it goes to the place of its kind.
void PetArtifactListItem::OnDrop(PointerEvent* event) {
  Ref<ArtifactItem> cell = Dropped<ArtifactItem>(event);
  // The dropped cell alone decides the place, so this row's own data is not needed. The check
  // matters because PutOn reads the artifact without testing it.
  if (cell && cell->artifact) event->used = petInfoPage_Artifact->PutOn(cell);
}

}  // namespace game
