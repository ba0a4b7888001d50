/*
 * Shows one pet's gem slots beside the gems that nobody wears, and builds both lists anew from the
 * player's data on each Refresh. A tap on an idle gem and the 合成 button hand Refresh on as a
 * callback, so the lists can be read again after a change made elsewhere. GemAppearEffect moves
 * the slot rows outward once a pet is set, and GemDropHandler takes a worn gem off when it is
 * dropped there.
 */
#include "pets/gear/gem_page.h"

#include <cmath>

#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/building_manager.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/rules/pets.h"
#include "data/seeds/building_type.h"
#include "data/seeds/gems.h"
#include "pets/gear/gem_boxes.h"
#include "pets/gear/gem_rows.h"
#include "ui/boxes/info_box.h"
#include "ui/effects/tweens.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"
#include "ui/widgets/dragable.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetInfoPage_Gem, "PetInfoPage_Gem")
REGISTER(GemAppearEffect, "PetInfoPage_Gem/AppearEffect")
REGISTER(GemDropHandler, "GemDropHandler")

void PetInfoPage_Gem::Show() {
  PetInfoPage::Show();
  Ref<TD_Building> shop = BuildingManager::GetOwnFirstByBid(Building_首饰殿);
  ShowPart(首饰店, shop && shop->IsConfirm());
}

void PetInfoPage_Gem::SetPet(const Ref<TD_Pet>& shown) {
  // The pet must be set before Refresh, which reads its gems and level, and the rows must be
  // filled before the effect places them.
  pet = shown;
  Refresh();
  怪兽宝石列表->Owner().GetOrAdd<GemAppearEffect>()->Begin(leftCanvasGroup.Get(), 怪兽宝石列表.Get());
}

void PetInfoPage_Gem::Refresh() {
  怪兽宝石列表->SetDataSource(Get怪兽宝石信息());
  怪兽宝石列表->Refresh();
  宝石列表->SetDataSource(Get空闲宝石());
  宝石列表->Refresh();
  // The record may be missing, which shows as 0.
  const Ref<TD_GemFind>& find = MainData::role->myGemFind;
  宝石结晶->SetText(Concat(find ? find->exp : 0));
}

List<Ref<PetGemItem>> PetInfoPage_Gem::Get怪兽宝石信息() const {
  auto slots = List<Ref<PetGemItem>>::NewEmpty();
  for (const Ref<TD_Gem>& gem : pet->宝石With位置()) {
    // The count so far is the slot's index, so an empty slot has to come as a null gem, or those
    // behind it would move up. The third slot gets index 2 and stays locked while pLevel is below
    // GemSlotOpensAt(2); an equal level opens it.
    int index = slots.Count(), needed = PetRules::GemSlotOpensAt(index);
    slots.Add(New<PetGemItem>(index, pet->pLevel < needed, needed, gem));
  }
  return slots;
}

List<Ref<TD_Gem>> PetInfoPage_Gem::IdleGems() {
  List<Ref<TD_Gem>> gems = MainData::role->空闲宝石();
  gems.Sort([](const Ref<TD_Gem>& a, const Ref<TD_Gem>& b) {
    // Higher quality first, then the smaller GemId, then the higher level: within one quality,
    // GemId 7 at level 1 stands before GemId 9 at level 5.
    int qualityA = a->GetSeed()->Quality, qualityB = b->GetSeed()->Quality;
    if (qualityA != qualityB) return qualityA > qualityB;
    return a->GemId != b->GemId ? a->GemId < b->GemId : a->gLevel > b->gLevel;
  });
  return gems;
}

// Each gem learns its place in the list.
List<Ref<GemItem>> PetInfoPage_Gem::Get空闲宝石() {
  auto items = List<Ref<GemItem>>::NewEmpty();
  for (const Ref<TD_Gem>& gem : IdleGems()) {
    gem->index = items.Count();
    items.Add(New<GemItem>(gem, Handler<GemItem*>(this, &PetInfoPage_Gem::GemItem_Clicked)));
  }
  return items;
}

void PetInfoPage_Gem::GemItem_Clicked(GemItem* item) {
  if (!item->gem) return;
  GemInfoBox::Show(this, item->gem, Handler<>(this, &PetInfoPage_Gem::Refresh));
}

void PetInfoPage_Gem::Button_合成_Clicked() {
  OpenScreenThen("GemCompose", Handler<>(this, &PetInfoPage_Gem::Refresh));
}

void PetInfoPage_Gem::Button_寻宝_Clicked() {
  FullWindowManager::Instence()->RemoveAll([](Node* window) { return window->Name() == "FindGem"; });
  if (MainData::role->Enable()->寻宝()->Enabled())
    OpenScreen("FindGem", true);
  else
    InfoBox::Notice(Lng::GetText("Main.功能尚未开启"));
}

void PetInfoPage_Gem::Add特效_飞向宝石结晶(int exp, const Node& start) {
  FlyCrystals(uiEffectManager.Get(), 宝石结晶图标.Get(), exp, start.WorldPosition(),
              宝石结晶图标位置->WorldPosition());
}

// --- effects and drops ---

void GemAppearEffect::Begin(CanvasGroup* group, CustomAreaView* view) {
  customAreaView = view;
  frameCount = 0;
  // Puts the rows in the middle at once, as frame 0 has radius 0, without waiting for the next
  // step.
  FixedStep();
  Tween::StopAllOf(group);  // an earlier effect's
  group->alpha = 0;
  alphaTo(group, frameCountMax / 30.f, 1);
}

void GemAppearEffect::FixedStep() {
  // Frames 0 to 15 are placed, and the step after them removes this component.
  if (frameCount > frameCountMax || !customAreaView) return Destroy();
  const auto& rows = customAreaView->content->Children();
  float radius = 200.f * float(frameCount) / frameCountMax;
  for (size_t i = 0; i < rows.size(); ++i) {
    // The rows stand evenly around the circle and turn by 12 degrees a frame while the radius
    // grows to 200. With eight rows, row 0 ends at 180 + 0 + 90 = 270 degrees, which is (0, 200).
    int degrees = 180 * frameCount / frameCountMax;
    float angle = (float(degrees) + float(i) * 360 / float(rows.size()) + 90) * 3.14159265f / 180;
    rows[i]->SetPosition({radius * std::cos(angle), -radius * std::sin(angle)});
  }
  ++frameCount;
}

void GemDropHandler::OnDrop(PointerEvent* event) {
  auto* drag = DragableUI::DroppedBy(event);
  // An idle gem comes as a GemItem, so the cast gives null and the event stays unused.
  auto* slot = drag ? As<PetGemItem>(drag->data.Get()) : nullptr;
  if (!slot || !slot->gem) return;
  petInfoPage_Gem->卸下宝石(slot->gem, {});
  event->used = true;
}

}  // namespace game
