/*
 * Shows how far one vein of a dragon has come, with the player's resources, the skills and the
 * map. SetPet and the vein toggle lead to UpdateView, which redraws all parts for the dragon in
 * _pet and the vein given by Mode. Btn_收缩 is the common way to close things: it hides both kinds
 * of bubble and the sums and sets the fold buttons, and it runs before a new bubble opens. lastTip
 * and lastTool remember the open bubbles, so that they can be closed from here.
 */
#include "sky/veins/line_frame.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "data/seeds/stuff_type.h"
#include "res/icons.h"

namespace game {

REGISTER(DragonVeinLineFrame, "DragonVeinLineFrame")

// --- what is shown ---

void DragonVeinLineFrame::SetPet(const Ref<TD_Pet>& dragon) {
  // The same dragon is not drawn again. After a change to its vein, call UpdateView instead.
  if (dragon == _pet) return;
  _pet = dragon;
  UpdateView(true);
}

// With fixPos the map jumps to the next node; without it the map stays where the player has
// scrolled, as after unlocking a node.
void DragonVeinLineFrame::UpdateView(bool fixPos) {
  if (!_pet) return;
  RefreshSkillList();
  dragonVeinMap->Show(_pet, Mode(), fixPos);
  // This also decides anew whether the unfold button can be used, since an unlocked node may have
  // brought the first gain.
  Btn_收缩();
  ShowHeader();
  ShowLevel();
}

void DragonVeinLineFrame::ShowHeader() {
  const GD_Role& me = *MainData::role;
  int bloodline = _pet->Seed()->Get血脉ID();
  text_金币->SetText(GameUtil::BigNumberToString(me.money));
  text_龙血丹->SetText(GameUtil::BigNumberToString(me.GetStuffCount(Stuff_龙血丹)));
  text_龙脉->SetText(GameUtil::BigNumberToString(me.GetStuffCount(bloodline)));
  Ref<Sprite> icon = ResLoad::LoadGiftStuffIcon(bloodline);
  image_血脉->Owner().SetActive(bool(icon));
  image_血脉->SetPicture(icon);
}

// Nodes come in groups of ten.
void DragonVeinLineFrame::ShowLevel() {
  constexpr int kGroup = 10;
  // Nodes are unlocked in order, so the one before the next is the last activated one. At 0 the
  // label is hidden.
  int activated = NextNode(*MainData::role->Get我的龙脉(_pet->mypId), Mode()) - 1;
  text_级别->Owner().SetActive(activated >= 1);
  bool isDone = activated >= Get龙脉数量(Mode());
  String name = Lng::GetText(Mode() == kVein天罡 ? "Sky.天罡" : "Sky.地煞");
  String text = Replace(Lng::GetText(isDone ? "Sky.龙脉顶级" : "Sky.龙脉等级"), "$0", name);
  // The 1 is taken off before dividing so that node 10 still belongs to the first group: 10 gives
  // group 1, place 10; 11 gives group 2, place 1.
  text = Replace(text, "$1", (activated - 1) / kGroup + 1);
  text_级别->SetText(Replace(text, "$2", (activated - 1) % kGroup + 1));
}

// The two veins share one table and are told apart by vId. A mode that is neither of them counts
// every row.
int DragonVeinLineFrame::Get龙脉数量(int mode) {
  int count = 0;
  for (const auto& row : MainData::sd_allseeds()->dragon_venation())
    count += mode == kVein地煞 ? row->vId > 1000 : mode != kVein天罡 || row->vId < 1001;
  return count;
}

void DragonVeinLineFrame::RefreshSkillList() {
  while (rect->ChildCount() > 0) rect->Child(0)->DestroyNow();
  const TD_DragonVenation& vein = *MainData::role->Get我的龙脉(_pet->mypId);
  const SD_Pet& species = *_pet->Seed();
  if (Mode() == kVein天罡) {
    // A skill stored in the vein takes the place of the species' own; 0 means that the vein has
    // none.
    int skill = vein.JueZhaoId != 0 ? vein.JueZhaoId : species.JueZhaoId;
    DragonVenationAddListItemData(Lng::GetText("UI.绝招"), MainData::GetIdentifyName(skill))
        .WriteTo(dragonVeinText.Get(), rect.Get());
    return;
  }
  auto passives = SplitInts(species.BeiDong.view(), ',');
  const int levels[] = {vein.BeiDong1, vein.BeiDong2, vein.BeiDong3, vein.BeiDong4};
  // Passives and levels are paired by position, and the shorter list sets the end. Levels 2, 0, 1,
  // 0 show the first and the third passive.
  for (size_t i = 0; i < std::min(passives.size(), std::size(levels)); ++i) {
    if (levels[i] == 0) continue;
    String skill =
        Concat(MainData::GetIdentifyName(passives[i]), GameUtil::多语言替换级别X(Concat(levels[i])));
    DragonVenationAddListItemData(Lng::GetText("Sky.被动技能"), skill)
        .WriteTo(dragonVeinText.Get(), rect.Get());
  }
}

// --- what folds out ---

void DragonVeinLineFrame::HideTooltips() {
  if (lastTip) lastTip->Hide();
  if (lastTool) lastTool->Hide();
  lastTip = nullptr;
  lastTool = nullptr;
}

void DragonVeinLineFrame::Btn_收缩() {
  HideTooltips();
  dragonVeinAddForm->Hide();
  btn_收缩->SetActive(false);
  btn_展开->SetActive(true);
  // Needs a dragon as well as gains, since the frame can be folded before SetPet was called.
  btn_展开->Get<Selectable>()->interactable = _pet && DragonVeinAddForm::HasGains(*_pet);
}

void DragonVeinLineFrame::Btn_展开() {
  HideTooltips();
  // Show returns false when there are no gains, and the buttons then stay as in the folded state.
  bool isShown = _pet && dragonVeinAddForm->Show(_pet);
  btn_收缩->SetActive(isShown);
  btn_展开->SetActive(!isShown);
}

void DragonVeinLineFrame::Disabled() {
  // While the frame itself is being destroyed only the bubbles are closed, and the form and the
  // buttons are left alone.
  Owner().IsDoomed() ? HideTooltips() : Btn_收缩();
}

void DragonVeinLineFrame::Toggle_ChangeView() {
  // UpdateView returns early without a dragon, so the folding is done here in any case.
  Btn_收缩();
  UpdateView(true);
}

// --- what a resource is ---

void DragonVeinLineFrame::ShowTip(const String& text, Node* icon) {
  // Has to come before the new bubble is stored, or lastTip would lose the old one while it is
  // still open.
  Btn_收缩();
  lastTip = Tooltip::Show(text, icon->WorldPosition(), Tooltip::PosStyle::Bottom, 1000, 3);
}

static String Held(int stuff) {
  return Concat(MainData::GetIdentifyName(stuff), " ", MainData::role->GetStuffCount(stuff));
}

void DragonVeinLineFrame::Btn_ToolTip_金币(Node* icon) {
  ShowTip(Concat(Lng::GetText("Main.金币"), " ", MainData::role->money), icon);
}
void DragonVeinLineFrame::Btn_ToolTip_血脉(Node* icon) {
  ShowTip(_pet ? Held(_pet->Seed()->Get血脉ID()) : String(""), icon);
}
void DragonVeinLineFrame::Btn_ToolTip_龙血丹(Node* icon) {
  ShowTip(Held(Stuff_龙血丹), icon);
}

}  // namespace game
