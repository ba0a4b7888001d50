/*
 * Shows one wedding on a full screen and sends a guest's present to the pair. Started looks up the
 * saved entry and picks the request by cId, so Show must set cId before that. The player's own
 * wedding is read from myCouple, another one from the answer, and both become the TD_Wedding that
 * Refresh paints. GiveToPair also serves the wedding list.
 */
#include "marriage/wedding/wedding_ui.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/role.h"
#include "data/rules/couples.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/social.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/full_window.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"

namespace game {

REGISTER(WeddingUI, "WeddingUI")

WeddingUI* WeddingUI::Show(int cId) {
  Node* window = FullWindowManager::Instence()->Create("UI/Marry/WeddingUI", true, {}, true);
  auto* screen = window->Get<WeddingUI>();
  screen->cId = cId;
  return screen;
}

void WeddingUI::Started() {
  if (!MainData::role) return;
  for (auto& head : {head1, head2}) head->Owner().SetActive(false);  // until it is known whose they are
  data = WeddingSave::Instance()->Find(cId);
  const Ref<TD_Couple>& mine = MainData::role->myCouple;
  bool isMine = mine && mine->cId == cId;
  // Without a saved entry there is nothing on which to mark the present, so the button stays
  // hidden.
  btn随礼->SetActive(data && !data->gifted && !isMine);
  if (isMine)
    Ask(this, New<UL_user_couple_getMyWedding>(), [this](GameCmdContext&) {
      // Read afresh, since the couple may have changed or gone while the request was under way.
      // With null, Refresh paints nothing.
      wedding = MainData::role->myCouple ? TD_Wedding::FromCouple(MainData::role->myCouple) : nullptr;
      Refresh();
    });
  else
    Ask(this, New<UL_user_couple_getWedding>(cId), [this](GameCmdContext& ctx) {
      wedding = New<TD_Wedding>();
      wedding->FromBon(ctx.response["couple"].AsBonDocument());
      Refresh();
    });
}

void WeddingUI::Refresh() {
  if (!wedding) return;
  const List<String>& kinds = MainData::sd_allseeds()->couple()->weddingNames;
  // A size outside the list of names gives an empty kind and not an index out of range.
  String kind = wedding->wSize >= 0 && wedding->wSize < kinds.Count() ? kinds[wedding->wSize] : String("");
  String title = Replace(Lng::GetText("Marry.M与N的W现场"), "$0", ShownName(wedding->uName1));
  wName->SetText(Replace(Replace(title, "$1", ShownName(wedding->uName2)), "$2", kind));
  name1->SetText(ShownName(wedding->uName1));
  name2->SetText(ShownName(wedding->uName2));
  for (auto& head : {head1, head2}) head->Owner().SetActive(true);
  head1->SetUrl(wedding->uAvatar1);
  head2->SetUrl(wedding->uAvatar2);
  time->SetText(Concat(Lng::GetText("Marry.典礼时间"), TimeUtil::GetDateText_HHMMSS(wedding->wsTime), "~",
                       TimeUtil::GetDateText_HHMMSS(wedding->weTime)));
  wpCount->SetText(Replace(Lng::GetText("Marry.随礼M人"), "$0", wedding->wpCount));
  desc1->SetText(wedding->wDesc1);
  desc2->SetText(wedding->wDesc2);
}

void WeddingUI::OnItem随礼() {
  if (data) GiveToPair(this, data);
}

void GiveToPair(Component* widget, const Ref<WeddingListItemData>& wedding, std::function<void()> done) {
  // Having exactly the price is enough.
  if (MainData::role->money < CoupleRules::kWeddingGift)
    return void(InfoBox::Notice(Lng::GetText("Main.金币不够")));
  // The widget is not handed to Ask but only held as a Ptr: the present must be marked as given
  // even if the panel has closed by then. Only `done` depends on the widget.
  Ask(New<UL_user_couple_partakeWedding>(wedding->cId),
      [widget = Ptr<Component>(widget), wedding, done](GameCmdContext& ctx) {
        // GiftDone reaches the save through the role's uId, so it can't run without a role.
        if (!MainData::role) return;
        wedding->GiftDone(ctx);
        if (widget && done) done();
      });
}

}  // namespace game
