// One hunter of the hunters' house: rests, hunts for free, or names a price.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/server_config.h"
#include "engine/input/input.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "pets/getting/gacha.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(HunterListItem, "HunterListItem")

void HunterListItem::Refresh() {
  switcher桌布->SetIdx(data->index);
  首抽说明->Owner().SetActive(data->isFirst);
  首抽说明->SetText(data->首充说明);
}

// Decides anew every frame, so a row turns from countdown to free hunt when the time comes,
// without a refresh.
void HunterListItem::Frame() {
  if (!data) return;
  bool isFree = data->IsFree();
  免费狩猎->SetActive(isFree);
  狩猎->SetActive(!isFree);
  if (isFree)
    ShowFree();
  else
    ShowPrice(data->SecondsLeft());
}

void HunterListItem::ShowFree() {
  免费狩猎文本->SetText(Lng::GetText("Gacha.免费狩猎"));
  // A number is named only from 2 up: 3 left shows the text with 3, while 1 or 0 just says that
  // this hunt is free.
  免费时间->SetText(data->freeCount < 2 ? Lng::GetText("Gacha.本次狩猎免费")
                                        : Replace(Lng::GetText("Gacha.免费狩猎说明"), "$0", data->freeCount));
}

void HunterListItem::ShowPrice(int secondsLeft) {
  免费时间->SetText(
      Replace(Lng::GetText("Gacha.免费狩猎时间"), "$0", TimeUtil::GetTimeText_HHMMSS(secondsLeft)));
  // Both texts get the price, as the switcher decides which currency's part is seen.
  狩猎文本->SetText(Concat(data->price));
  狩猎文本2->SetText(Concat(data->price));
  switcher->SetIdx(data->index == 1 ? 1 : 0);
  const SD_AllSeeds2& config = *MainData::sd_allseeds2;
  // The daily limit concerns diamond hunts only. Where it applies, its text takes the place of the
  // first-hunt note that Refresh wrote.
  if (data->index == 1 || !config.有抽奖次数限制()) return;
  首抽说明->Owner().SetActive(true);
  首抽说明->SetText(Replace(Lng::GetText("UI.每日可花钻狩猎限X次"), "$0", config.限制抽奖次数()));
}

void HunterListItem::Button_Clicked() {
  if (!data || Input::IsDoubleTap(0.5f)) return;  // the first one closed the window of what was won
  // A free hunt goes first, so it meets neither the daily limit nor a question about diamonds.
  if (data->IsFree()) return SendGS(1);
  if (data->index == 1) return SendGS(0);
  if (!MainData::sd_allseeds2->MayDrawAgain(data->付费次数())) {
    InfoBox::Notice(Lng::GetText("UI.次数已达到上限"));
    return;
  }
  // The row may be gone by the time the player confirms, hence the test of self. The price is the
  // one that was shown in the question.
  auto pay = [self = Ptr<HunterListItem>(this), price = data->price] {
    if (MessageBox::Show满足钻石(price) && self) self->SendGS(0);
  };
  MessageBox::Show花费钻石确认(data->price, pay, {});
}

void HunterListItem::SendGS(int isFree) {
  auto show = [this](GameCmdContext& ctx) {
    // ShowReward has to come first: it updates isFirst, which Refresh then reads.
    gacha->ShowReward(ctx.response);
    if (data) Refresh();
  };
  // The request counts hunters from 1, so index 2 is sent as 3.
  Ask(this, New<UL_villagecp_gacha_getPet>(data->index + 1, isFree), show);
}

}  // namespace game
