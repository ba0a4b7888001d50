/*
 * Shows the player's own coming wedding and lets the player rewrite the vow in place. The panel
 * first paints the couple held in MainData, then asks the server and paints again, or closes if
 * the answer fails or no couple is left. Editing swaps the vow's text for an input field and back.
 */
#include "marriage/wedding/countdown.h"

#include "core/main_data.h"
#include "core/text/split.h"
#include "core/time_util.h"
#include "data/player/couple.h"
#include "data/player/role.h"
#include "engine/input/input.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(WeddingCountdownUI, "WeddingCountdownUI")

WeddingCountdownUI* WeddingCountdownUI::Show() {
  return UIManager::AddUI("UI/Marry/WeddingCountdownUI", UIManager::PopHideViewType::上下浮动)
      ->Get<WeddingCountdownUI>();
}

void WeddingCountdownUI::OnClose() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void WeddingCountdownUI::Started() {
  if (!MainData::role) return;
  text1->SetText(" ");
  text2->SetText(" ");
  time->SetText("");
  Refresh();
  // AnyReply lets failures through to the handler too; without them the panel could not close
  // itself when the request fails.
  Ask(this, New<UL_user_couple_getInfo>(),
      [this](GameCmdContext& ctx) {
        bool isKnown = ctx.code == 0 && MainData::role && MainData::role->HasCouple();
        isKnown ? Refresh() : OnClose();
      },
      {.on = On::AnyReply});
}

void WeddingCountdownUI::Refresh() {
  const Ref<TD_Couple>& couple = MainData::role->myCouple;
  if (!couple) return;
  bg->SetImage(couple->wSize);
  cs->SetIdx(couple->wSize);
  time->SetText(
      Concat(TimeUtil::GetDateText_MM月DD日(couple->wsTime), TimeUtil::GetDateText_HHMM(couple->wsTime)));
  text1->SetText(couple->wDesc1);
  text2->SetText(couple->wDesc2);
}

void WeddingCountdownUI::Frame() {
  // The mark holds until the pointer is released, so the next tap can open the editor again.
  if (!Input::IsPointerHeld()) isTapSpent = false;
}

void WeddingCountdownUI::On修改宣言Click() {
  if (isTapSpent) return;
  editText1->SetText(String(Trim(text1->GetText().view())));
  text1->SetEnabled(false);
  editText1->Owner().SetActive(true);
  editText1->Focus();
}

void WeddingCountdownUI::On修改宣言完成() {
  isTapSpent = Input::IsPointerHeld();
  String vow = editText1->GetText();
  // Compared with the trimmed text that the editing began with, so an unchanged vow sends nothing.
  if (vow != Trim(text1->GetText().view())) {
    text1->SetText(vow);
    Tell(New<UL_user_couple_updateWedding>(vow));
  }
  editText1->Owner().SetActive(false);
  text1->SetEnabled(true);
}

}  // namespace game
