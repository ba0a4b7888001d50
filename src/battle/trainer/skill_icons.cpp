/*
 * Shows trainer skills from their shared data items, which it only reads. Each frame an icon
 * compares the current CD with the one it showed last and animates a drop. The group finds an icon
 * by its skill or by how soon it is ready, passing over inactive ones.
 */
#include "battle/trainer/skill_icons.h"

#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "res/icons.h"
#include "ui/effects/tweens.h"

namespace game {

REGISTER(RSIconItem, "RSIconItem")
REGISTER(RSIconGroup, "RSIconGroup")
REGISTER(FightRoleSkillText, "FightRoleSkillText")

void RSIconItem::SetData(const Ref<RoleSkillDataItem>& skill) {
  data = skill;
  Owner().SetActive(bool(skill));
  if (!skill) return;
  icon->SetPicture(ResLoad::LoadRolsSkillIcon(skill->ResId));
  cdMask->fillAmount = skill->Left();
}

Tween RSIconItem::StartShake() {
  FadeShake shake;
  shake.magnitude = {6, 0};
  return fadeShake(&Owner(), 1 / 3.f, shake);
}

void RSIconItem::Reset() {
  isSilence = false;
  // Higher than a real CD, so the next frame treats it as a drop and draws number and mask anew.
  oldCd = INT_MAX;
}

void RSIconItem::Frame() {
  if (!data) return;
  // Must come before ShowMask, which stores the new CD in oldCd; the other way round, the number
  // would not notice the change.
  ShowNumber();
  ShowMask();
  silence->SetActive(isSilence);
}

void RSIconItem::ShowNumber() {
  constexpr int kHighest = 5;
  bool isShown = data->CD > 0 && data->CD <= kHighest;
  cdNum->Owner().SetActive(isShown);
  if (!isShown || data->CD == oldCd) return;
  cdNum->SetText(Concat(data->CD));
  if (data->CD < oldCd) Tween(&cdNum->Owner(), 1 / 6.f).Scale(0, Tween::From).Start();
}

void RSIconItem::ShowMask() {
  if (data->CD == oldCd) return;
  if (data->CD < oldCd) {
    Ptr<Image> mask = cdMask;
    // A drop glides: from 3 to 2 of 4, the mask shrinks from 0.75 to 0.5. A rise is set at once.
    Tween(mask.Get(), 0.1f)
        .Value([mask] { return mask->fillAmount; }, [mask](float part) { mask->fillAmount = part; },
               data->Left())
        .Start();
  } else {
    cdMask->fillAmount = data->Left();
  }
  oldCd = data->CD;
}

RSIconItem* RSIconGroup::GetRSIconItem(int skill) const {
  for (const Ptr<RSIconItem>& item : items) {
    if (item->Owner().IsActive() && item->data && item->data->ResId == skill) return item.Get();
  }
  return nullptr;
}

RSIconItem* RSIconGroup::GetNextRSIconItem() const {
  RSIconItem* next = nullptr;
  for (const Ptr<RSIconItem>& item : items) {
    if (!item->Owner().IsActive() || !item->data) continue;
    // At 1 or less it is ready by the next round, so the first such icon wins: CDs of 3, 1, 0 give
    // the second.
    if (item->data->CD < 2) return item.Get();
    if (!next || item->data->CD < next->data->CD) next = item.Get();
  }
  return next;
}

void RSIconGroup::Reset() {
  for (const Ptr<RSIconItem>& item : items) {
    if (item->Owner().IsActive()) item->Reset();
  }
}

}  // namespace game
