/*
 * Shows one gem with the crystals it needs, and passes the player's choices on to the gem page.
 * The page talks to the server and calls back when a change is done: an upgrade redraws the box,
 * while dissolving, fitting and taking off close it. Closing runs the callback given at opening,
 * then removes the panel.
 */
#include "pets/gear/gem_boxes.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "pets/gear/gem_page.h"
#include "pets/gear/gem_rows.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(GemBox, "GemBox")
REGISTER(GemInfoBox, "GemInfoBox")
REGISTER(PetGemInfoBox, "PetGemInfoBox")

constexpr auto kPop = UIManager::PopHideViewType::缩放变换小变大;

void GemBox::Open(const char* path, PetInfoPage_Gem* page, const Ref<TD_Gem>& shown, Callback closed) {
  Node* panel = UIManager::AddUI(path, kPop, 0.2f);
  if (panel) panel->Get<GemBox>()->SetData(page, shown, std::move(closed));
}

void GemBox::SetData(PetInfoPage_Gem* page, const Ref<TD_Gem>& shown, Callback closed) {
  petInfoPage_Gem = page;
  gem = shown;
  onClosed = std::move(closed);
  Refresh();
}

void GemBox::Refresh() {
  宝石信息->SetGem(gem);
  int held = MainData::role->myGemFind ? MainData::role->myGemFind->exp : 0;
  if (gem->已满级()) {
    宝石结晶->SetText(Concat(held));
    宝石持有->SetText(Lng::GetText("UI.持有"));
  } else {
    int needed = gem->升级经验值();
    // The price comes before the stock: 50 needed with 30 held reads 50/30 in red. Exactly enough
    // stays plain.
    String text = Concat(needed, "/", held);
    宝石结晶->SetText(held < needed ? String(Concat("<color=#FF0000FF>", text, "</color>")) : text);
    宝石持有->SetText(Lng::GetText("UI.消耗"));
  }
  float wanted = 效果项->Size().y * float(gem->效果().Count()), now = 效果列表->Size().y;
  // The content grows by what the effects lack, plus a margin of 10. With 120 wanted, 90 there and
  // a content height of 400, it becomes 440.
  if (wanted != now) 内容->SetSize({内容->Size().x, wanted + 内容->Size().y - now + 10});
}

GemBox::Callback GemBox::Closing() {
  return Handler<>(this, &GemBox::Close);
}

void GemBox::Close() {
  // The callback is moved out before it is called, so a second Close, even from inside it, does
  // not run it again.
  if (auto closed = std::exchange(onClosed, {})) closed();
  UIManager::RemoveUI(&Owner(), kPop, 0.2f);
}

void GemBox::Button_升级_Clicked() {
  if (!petInfoPage_Gem) return;
  petInfoPage_Gem->宝石升级(gem, Handler<>(this, &GemBox::PlayLevelUp));
}

void GemBox::PlayLevelUp() {
  FlyCrystals(uiEffectManager.Get(), 宝石结晶图标.Get(), gem->升级经验值(), 宝石结晶图标位置->WorldPosition(),
              宝石图标位置->WorldPosition());
  // The page refreshes only itself after an upgrade, so the box has to redraw its own level and
  // price.
  Refresh();
}

void GemBox::Button_溶解_Clicked() {
  if (petInfoPage_Gem) petInfoPage_Gem->宝石溶解(gem, Closing());
}

void GemInfoBox::Button_装配_Clicked() {
  if (petInfoPage_Gem) petInfoPage_Gem->装配宝石(gem, -1, Closing());
}

void PetGemInfoBox::Button_卸下_Clicked() {
  if (petInfoPage_Gem) petInfoPage_Gem->卸下宝石(gem, Closing());
}

}  // namespace game
