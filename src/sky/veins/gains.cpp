// The sum of what the unlocked nodes of a dragon give.
#include <cmath>

#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "sky/veins/line_frame.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(DragonVenationAddListItemData, "DragonVenationAddListItemData")
REGISTER(DragonVeinAddForm, "DragonVeinAddForm")

constexpr auto kFade = UIManager::PopHideViewType::Alpha变换;

// The seed needs at least two children that each carry a Text: the first takes the name, the
// second the value.
Node* DragonVenationAddListItemData::WriteTo(Node* seed, Node* parent) const {
  Node* row = seed->Copy(parent);
  row->SetActive(true);
  row->Child(0)->Get<Text>()->SetText(name);
  row->Child(1)->Get<Text>()->SetText(value);
  return row;
}

static std::vector<DragonVenationAddListItemData> GetDataSource(const TD_DragonVenation& vein) {
  using V = TD_DragonVenation;
  // The order here is the order of the rows on screen. A gain that has no entry is not shown and
  // does not count for HasGains.
  constexpr struct {
    int V::* value;
    const char* label;
  } kGains[] = {{&V::HP, "UI.生命"},          {&V::WuLi, "UI.武力"},
                {&V::JueJi, "UI.绝技"},       {&V::FaShu, "UI.法术"},
                {&V::BiSha, "UI.必杀等级"},   {&V::PG, "UI.普通攻击"},
                {&V::JG, "UI.绝技攻击"},      {&V::FG, "UI.法术攻击"},
                {&V::BaoJi, "UI.暴击等级"},   {&V::MingZhong, "UI.命中等级"},
                {&V::PoJi, "UI.破击等级"},    {&V::PF, "UI.普通防御"},
                {&V::JF, "UI.绝技防御"},      {&V::FF, "UI.法术防御"},
                {&V::RenXing, "UI.韧性等级"}, {&V::ShanBi, "UI.闪避等级"},
                {&V::GeDang, "UI.格挡等级"}};
  std::vector<DragonVenationAddListItemData> rows;
  for (auto [value, label] : kGains) {
    // Gains of 0 get no row, so an empty result means that there is nothing to fold out.
    if (vein.*value > 0) rows.emplace_back(Lng::GetText(label), Concat(vein.*value));
  }
  return rows;
}

// Builds the same rows as Show, so the unfold button can be used exactly when Show would have
// something to list.
bool DragonVeinAddForm::HasGains(const TD_Pet& pet) {
  return !GetDataSource(*MainData::role->Get我的龙脉(pet.mypId)).empty();
}

bool DragonVeinAddForm::Show(const Ref<TD_Pet>& pet) {
  constexpr int kWidth = 268, kHeight = 28, kMostRows = 9;
  auto rows = GetDataSource(*MainData::role->Get我的龙脉(pet->mypId));
  // Leaves before anything is changed, so the caller can keep its buttons as they are for a folded
  // form.
  if (rows.empty()) return false;
  petInfo = oldPet = pet;
  // Rounds up to whole columns: 9 rows take (9 + 8) / 9 = 1 column, 10 rows take 2, and all 17
  // gains still fit in 2.
  int count = int(rows.size()), columns = (count + kMostRows - 1) / kMostRows;
  // The height follows the fullest column: 12 rows give 2 columns, 536 wide and 9 * 28 + 2 = 254
  // high.
  rect().SetSize({float(kWidth * columns), float(kHeight * std::min(count, kMostRows) + 2)});
  while (rect().ChildCount() > 0) rect().Child(0)->DestroyNow();
  for (int i = 0; i < count; ++i) {
    Node* row = rows[size_t(i)].WriteTo(dragonVeinText.Get(), &rect());
    // Fills a column downwards before starting the next: row 10 lands in column 1, second from the
    // top, at (268, -28).
    row->SetPosition({float(kWidth * (i / kMostRows)), float(-kHeight * (i % kMostRows))});
  }
  UIManager::PopView(&rect(), kFade);
  return true;
}

void DragonVeinAddForm::Hide() {
  // The frame calls Hide whenever it folds, often with the form already hidden, and then no fade
  // is started.
  if (Owner().IsActiveSelf()) UIManager::HideView(&Owner(), kFade);
}

}  // namespace game
