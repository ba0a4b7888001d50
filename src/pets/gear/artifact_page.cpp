/*
 * Shows what the pet wears beside the artifacts that are free, and moves artifacts between the two
 * through the server. The six places are built anew on each Refresh, while the free cells are
 * cached in 空闲神器 until Refresh空闲神器 drops them. PutOn and TakeOff both go through Move, which
 * changes the cells only after the server's answer and then refreshes. A pet has to be set before
 * Refresh, since its artifacts and level are read there.
 */
#include "pets/gear/artifact_page.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/artifacts.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/screens.h"

namespace game {

REGISTER(ArtifactItem, "ArtifactItem")
REGISTER(PetArtifactItem, "PetArtifactItem")
REGISTER(PetInfoPage_Artifact, "PetInfoPage_Artifact")

constexpr int kPlaces = 6, kCells = 12;

// Each kind has its place; -1 for one that has none.
static int PlaceOf(const TD_Artifact& artifact) {
  constexpr int kFirstKind = 121;
  // Kinds 121 to 126 give places 0 to 5; 127 gives 6, which is out of range and becomes -1.
  int place = artifact.artifactsId - kFirstKind;
  return place >= 0 && place < kPlaces ? place : -1;
}

void PetInfoPage_Artifact::SetPet(const Ref<TD_Pet>& shown) {
  pet = shown;
  Refresh();
}

void PetInfoPage_Artifact::Enabled() {
  // Before the first SetPet there is nothing to draw. Later the cache is dropped, so each opening
  // sorts the free artifacts afresh.
  if (pet) Refresh空闲神器();
}

void PetInfoPage_Artifact::Refresh空闲神器() {
  空闲神器 = nullptr;
  Refresh();
}

void PetInfoPage_Artifact::Refresh() {
  精炼石数量->SetText(Concat(MainData::role->精炼石()));
  怪兽神器列表->SetDataSource(Get怪兽神器信息());
  怪兽神器列表->Refresh();
  神器列表->SetDataSource(Get空闲神器());
  神器列表->Refresh();
}

List<Ref<PetArtifactItem>> PetInfoPage_Artifact::Get怪兽神器信息() {
  怪兽神器 = List<Ref<PetArtifactItem>>::NewEmpty();
  for (int i = 0; i < kPlaces; ++i) 怪兽神器.Add(New<PetArtifactItem>(i));
  for (const Ref<TD_Artifact>& artifact : pet->神器()) {
    if (int place = PlaceOf(*artifact); place >= 0) 怪兽神器[place]->artifact = artifact;
  }
  const SD_Artifact& table = *MainData::sd_allseeds()->Artifacts();
  for (const Ref<PetArtifactItem>& place : 怪兽神器) {
    // A place opens when both the player and the pet have the level for it. One that holds an
    // artifact is never locked, whatever the levels, so it can still be emptied.
    place->isLocked = !place->artifact && (MainData::role->level < table.GetNeedRoleLevel(place->index) ||
                                           pet->pLevel < table.GetNeedPetLevel(place->index));
  }
  return 怪兽神器;
}

// Pads with empty cells to whole pages, at least one: 0 and 5 become 12, 12 stays, 13 becomes 24.
static void FillPages(const List<Ref<ArtifactItem>>& cells) {
  while (cells.Count() < kCells || cells.Count() % kCells != 0) cells.Add(New<ArtifactItem>());
}

List<Ref<ArtifactItem>> PetInfoPage_Artifact::Get空闲神器() {
  if (空闲神器) return 空闲神器;
  List<Ref<TD_Artifact>> free = MainData::role->空闲神器();
  // By kind, then the higher level first, then by id, so that equal ones always come in the same
  // order.
  free.Sort([](const Ref<TD_Artifact>& a, const Ref<TD_Artifact>& b) {
    if (a->artifactsId != b->artifactsId) return a->artifactsId < b->artifactsId;
    if (a->artifactsLevel != b->artifactsLevel) return a->artifactsLevel > b->artifactsLevel;
    return a->myArtifactsId < b->myArtifactsId;
  });
  空闲神器 = List<Ref<ArtifactItem>>::NewEmpty();
  for (const Ref<TD_Artifact>& artifact : free) 空闲神器.Add(New<ArtifactItem>(artifact));
  FillPages(空闲神器);
  return 空闲神器;
}

void PetInfoPage_Artifact::Add空闲神器(int idx, const Ref<ArtifactItem>& entry) {
  List<Ref<ArtifactItem>> cells = Get空闲神器();
  // Cells A, B, empty, C with X put in at 1 become A, X, B, C: the empty cell is removed and C
  // keeps its index. Without a hole further on, the list grows and FillPages adds a page.
  cells.Insert(idx, entry);
  for (int i = idx; i < cells.Count(); ++i) {
    if (cells[i]->artifact) continue;
    cells.RemoveAt(i);
    break;
  }
  FillPages(cells);
  // The cells between the insertion and the hole have shifted, so they are drawn again.
  for (const Ref<ArtifactItem>& cell : cells) cell->SetDirty(true);
}

void PetInfoPage_Artifact::RemoveArtifact(const Ref<TD_Artifact>& artifact) {
  for (const Ref<ArtifactItem>& cell : 空闲神器) {
    // The cell is emptied, not removed, so the others keep their places.
    if (cell->artifact == artifact) cell->Set(nullptr);
  }
  MainData::role->myArtifacts.Remove(artifact->myArtifactsId);
}

void PetInfoPage_Artifact::Button_锻造_Clicked() {
  OpenScreenThen("Forge", Handler<>(this, &PetInfoPage_Artifact::Refresh空闲神器));
}

// --- moves ---

void PetInfoPage_Artifact::Move(const Ref<TD_Artifact>& before, const Ref<TD_Artifact>& artifact, int mypId,
                                std::function<void()> change) {
  // The old artifact has to leave its place before the new one can have it, so this request is
  // sent first.
  if (before) Ask(New<UL_villagecp_artifacts2_allocate>(before->myArtifactsId, 0), [] {});
  // If only the first of the two requests succeeds, the cells are rebuilt.
  auto done = [this, change] {
    change();
    Refresh();
  };
  Ask(this, New<UL_villagecp_artifacts2_allocate>(artifact->myArtifactsId, mypId), done,
      {.otherwise = [this, isExchange = bool(before)] {
        // When a single move fails nothing has changed, so only an exchange needs the rebuild.
        if (isExchange) Refresh空闲神器();
      }});
}

bool PetInfoPage_Artifact::PutOn(const Ref<ArtifactItem>& from) {
  int place = PlaceOf(*from->artifact);
  // 怪兽神器 is indexed by place, so an artifact without one must be turned away first. True means
  // that the request was sent, not that the server agreed.
  if (place < 0 || 怪兽神器[place]->isLocked) return false;
  Ref<TD_Artifact> worn = 怪兽神器[place]->artifact;
  // The cell that the new artifact leaves receives the worn one, or becomes empty if there was
  // none.
  Move(worn, from->artifact, pet->mypId, [from, worn] { from->Set(worn); });
  return true;
}

// A cell with the same kind trades places; one with another kind makes room. Another finger may have turned
// to the next pet.
void PetInfoPage_Artifact::TakeOff(const Ref<TD_Artifact>& artifact, const Ref<ArtifactItem>& cell) {
  Ref<TD_Artifact> other = cell->artifact;
  if (other && other->artifactsId == artifact->artifactsId)
    return Move(artifact, other, artifact->mypId, [cell, artifact] { cell->Set(artifact); });
  Move(nullptr, artifact, 0, [self = Ptr<PetInfoPage_Artifact>(this), cell, artifact] {
    // The cell is looked at once the answer is in, as it may have been filled or moved meanwhile.
    // An empty one is simply filled; an occupied one is pushed along.
    int place = cell->artifact ? self->Get空闲神器().IndexOf(cell) : -1;
    if (place >= 0)
      self->Add空闲神器(place, New<ArtifactItem>(artifact));
    else
      cell->Set(artifact);
  });
}

}  // namespace game
