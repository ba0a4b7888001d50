/*
 * Fills the box for one gem and passes the player's choice to the hunt screen. Given a FindGem it
 * offers picking up and dissolving; without one it shows the 确定 button instead. The choice buttons
 * do not close the box: they hand Close to the screen, which calls it once the server has agreed.
 */
#include "activities/gems/found_gem_box.h"

#include "activities/gems/find_gem.h"
#include "core/lng.h"
#include "core/text_util.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(FindGemInfoBox, "FindGemInfoBox")
SCREEN(FindGemInfoBox, [](const Argument& gem) { FindGemInfoBox::Show(As<TD_Gem>(gem.AsObject()), {}); })

constexpr auto kPop = UIManager::PopHideViewType::缩放变换小变大;

void FindGemInfoBox::Show(FindGem* screen, const Ref<GemItem>& cell, Callback closed) {
  if (Node* panel = UIManager::AddUI("UI/Gem/FindGemInfoBox", kPop))
    panel->Get<FindGemInfoBox>()->SetData(screen, cell, std::move(closed));
}

void FindGemInfoBox::Show(const Ref<TD_Gem>& gem, Callback closed) {
  Show(nullptr, New<GemItem>(gem, nullptr), std::move(closed));
}

void FindGemInfoBox::SetData(FindGem* screen, const Ref<GemItem>& cell, Callback closed) {
  findGem = screen;
  gemItem = cell;
  onClosed = std::move(closed);
  Refresh();
}

void FindGemInfoBox::Refresh() {
  bool isFound = bool(findGem);
  确定->SetActive(!isFound);
  for (Node* part : {拾取.Get(), 溶解.Get(), &提示->Owner()}) part->SetActive(isFound);
  宝石信息->SetGem(gemItem->gem);
  // The gem must not be null here, even when the hint is hidden.
  提示->SetText(Replace(Lng::GetText("FindGem.溶解获得M宝石碎片"), "$0", gemItem->gem->溶解经验值()));
}

FindGemInfoBox::Callback FindGemInfoBox::Closing() {
  return Handler<>(this, &FindGemInfoBox::Close);
}

void FindGemInfoBox::Button_拾取_Clicked() {
  if (findGem && gemItem->gem) findGem->宝石拾取(gemItem, Closing());
}
void FindGemInfoBox::Button_溶解_Clicked() {
  if (findGem && gemItem->gem) findGem->宝石溶解(gemItem, Closing());
}

void FindGemInfoBox::Close() {
  // onClosed is emptied before it is called, so a second Close cannot run it again.
  if (auto closed = std::exchange(onClosed, {})) closed();
  UIManager::RemoveUI(&Owner(), kPop);
}

}  // namespace game
