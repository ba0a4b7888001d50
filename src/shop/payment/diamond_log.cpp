/*
 * Shows one day of the diamond log and steps between days. The day shown changes when the answer
 * for the new day arrives, so a failed request leaves list, date and buttons as they were. Each
 * entry is made into coloured text once, when it is built from the reply, and the rows print that
 * text.
 */
#include "shop/payment/diamond_log.h"

#include <cstdlib>

#include "core/bon/bon.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/days.h"
#include "data/seeds/server_config.h"
#include "engine/draw/text.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"

namespace game {

REGISTER(ChargeInfo, "ChargeInfo")
REGISTER(ChargeView, "ChargeView")
REGISTER(ChargeListItem, "ChargeListItem")

constexpr int kDaysBack = 30;

static String Coloured(const char* colour, const String& text) {
  return Concat("<color=#", colour, ">", text, "</color>");
}

ChargeInfo::ChargeInfo(const BonDocument& entry)
    : date(entry.GetInt("dateline")), FBbalance(entry.GetInt("FBbalance")) {
  // The sign picks the sentence, and the number is then shown without it: -30 uses the spending
  // line with 30. Zero counts as spending.
  int amount = entry.GetInt("tradeFBAMT");
  is购买钻石 = amount > 0;
  String line = Lng::GetText(is购买钻石 ? "BuyDiamond.收入记录" : "BuyDiamond.消费记录");
  line = Replace(line, "$0", Coloured("9F9F9FFF", TimeUtil::GetDateText_YYMMDD_HHMM(date)));
  line = Replace(line, "$1", entry.GetString("shopDesc", ""));
  line = Replace(line, "$2", Coloured("FF0000FF", Concat(std::abs(amount))));
  text = Replace(line, "$3", Coloured("0B7D0BFF", Concat(FBbalance)));
}

bool IsNewer(const ChargeInfo& a, const ChargeInfo& b) {
  if (a.date != b.date) return a.date > b.date;
  // Within one second the balances tell the order. Two purchases raise the balance, so the higher
  // one is later; otherwise the lower one is taken as later: after spending from 70 down to 40,
  // the entry with 40 comes first.
  return a.is购买钻石 && b.is购买钻石 ? a.FBbalance > b.FBbalance : a.FBbalance < b.FBbalance;
}

int ChargeView::StartOfToday() {
  return int(ServersCalendar().StartOf(MainData::ServerTimeInt()));
}

void ChargeView::Started() {
  // Today is read once, here; the range of the two buttons is measured from it.
  toDayDate = curDayDate = StartOfToday();
  Refresh();
  更新记录();
}

void ChargeView::Refresh() {
  列表->SetDataSource(chargeInfos);
  日期->SetText(TimeUtil::GetDateText_YYMMDD(curDayDate));
  // Still on at 29 days back, off at 30, so 31 days can be seen with today included.
  前->interactable = curDayDate > toDayDate - kDaysBack * kDay;
  后->interactable = curDayDate < toDayDate;
  // Before the first answer there is no list, and the hint of an empty day stays hidden.
  空提示->SetActive(chargeInfos && chargeInfos.Count() == 0);
}

void ChargeView::更新记录(int days) {
  int day = curDayDate + days * kDay;
  auto loaded = [this, day](GameCmdContext& ctx) {
    if (ctx.code != 0 || !ctx.response["myShoppingLog"].IsBonArray()) return;
    std::vector<Ref<ChargeInfo>> entries;
    for (const BonValue& entry : ctx.response["myShoppingLog"].AsBonArray())
      entries.push_back(New<ChargeInfo>(entry.AsBonDocument()));
    // The order of three entries of the same second can be circular, which std::sort can't handle.
    for (size_t i = 1; i < entries.size(); ++i) {
      // An entry moves up only while it is newer than its neighbour, at most `i` places, so this
      // ends whatever IsNewer says, and ties keep the server's order.
      for (size_t k = i; k > 0 && IsNewer(*entries[k], *entries[k - 1]); --k)
        std::swap(entries[k], entries[k - 1]);
    }
    // Stores the new day and tells whether it differs: loading the same day again doesn't send the
    // list back to its start.
    if (std::exchange(curDayDate, day) != day) 列表->ShowStart();
    chargeInfos = List<Ref<ChargeInfo>>::NewEmpty();
    for (const Ref<ChargeInfo>& entry : entries) chargeInfos.Add(entry);
    Refresh();
  };
  Ask(this, New<UL_villagecp_shopping_getMyShoppingLog>(day), loaded, {.on = On::AnyReply});
}

void ChargeView::NextPage() {
  if (curDayDate < toDayDate) 更新记录(1);
}

void ChargeView::PrePage() {
  if (curDayDate > toDayDate - kDaysBack * kDay) 更新记录(-1);
}

void ChargeListItem::Refresh() {
  信息->SetText(GameUtil::AdjustOldTextWithColor(data->text));
}

}  // namespace game
