#include "social/card/message_board.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/role.h"
#include "engine/input/input.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "social/card/user_card.h"
#include "social/card/user_card_ui.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"

namespace game {

REGISTER(Page_UserCard_RightItemData, "Page_UserCard_RightItemData")
REGISTER(Page_UserCard_RightView, "Page_UserCard_RightView")
REGISTER(Page_UserCard_RightViewItem, "Page_UserCard_RightViewItem")
REGISTER(Bar_Refresh, "Bar_Refresh")

static DataManager_UserCard& Card() {
  return *DataManager_UserCard::instance();
}

static bool Holds(const DataManager_UserCard::BlackList& list, int uId) {
  for (const auto& entry : list) {
    if (entry->uId == uId) return true;
  }
  return false;
}

// --- the list ---

void Page_UserCard_RightView::refreshTableView() {
  auto rows = List<Ref<Page_UserCard_RightItemData>>::NewEmpty();
  auto muted = Card().blackList();
  for (auto [id, message] : Card().chatitems()) {
    if (Holds(muted, message->uId)) continue;
    auto row = New<Page_UserCard_RightItemData>();
    row->data = message;
    rows.Add(row);
  }
  rows.Sort([](const auto& a, const auto& b) { return a->data->time > b->data->time; });
  LastChatId = rows.Count() > 0 ? rows[0]->data->Id : 0;
  listRightBar->SetDataSource(rows);
}

void Page_UserCard_RightView::Callback_ItemClicked(const Page_UserCard_RightViewItem* tapped) {
  for (auto* row : trsContent->GetAllBelow<Page_UserCard_RightViewItem>()) row->SetCheck(row == tapped);
}

void Page_UserCard_RightViewItem::Refresh() {
  barItem = PlaceBar(*this, Concat("UI/UserCard/RightBar/", data->prefabName, ".prefab"));
  auto* bar = barItem ? barItem->Get<Bar_Message>() : nullptr;
  if (!bar) return;
  bar->SetData(data->data);
  Owner().SetSize({Owner().Size().x, barItem->Size().y});
}

void Page_UserCard_RightViewItem::SetCheck(bool checked) {
  if (auto* bar = barItem ? barItem->Get<Bar_Message>() : nullptr) bar->SetCheck(checked);
}

// --- writing ---

void Page_UserCard_RightView::Callback_Input_输入内容改变() {
  btnSend->interactable = !inputField->GetText().IsEmpty();
}

void Page_UserCard_RightView::Callback_Btn_我要留言() {
  constexpr int kLongest = 128;
  const String& text = inputField->GetText();
  if (Holds(Card().blackList(), MainData::role->uId)) {
    MessageBox::Show(Lng::GetText("UserCard.无法留言"), Lng::GetText("UserCard.无法留言内容"), [] {});
    return;
  }
  if (text.IsEmpty()) return;
  if (text.Length() > kLongest) {
    InfoBox::Notice(Lng::GetText("UserCard.输入文本过长"));
    return;
  }
  Ref<GD_Role> owner = Card().gameUser();
  Ask(this, New<UL_villagecp_nameCard_addMsg>(owner->serverId, owner->uId, text, LastChatId),
      [this](GameCmdContext& ctx) {
        Card().LoadMessage(ctx.response["myNameCard"].AsBonDocument());
        refreshTableView();
        trsContent->SetPosition({trsContent->Position().x, 0});
        inputField->SetText("");
      },
      {.uId = owner->uId});
}

// --- older messages ---

// How far the list is pulled beyond its lower end.
float Page_UserCard_RightView::PullLength() const {
  float beyond = trsContent->Size().y - listRightBar->Owner().Size().y;
  return trsContent->Position().y - std::max(0.f, beyond);
}

void Page_UserCard_RightView::Frame() {
  constexpr float kSeen = 12, kEnough = 44, kMost = 88;
  Node& hint = text上拉刷新->Owner();
  hint.SetActive(false);
  if (Input::IsPointerHeld()) {
    float pull = PullLength();
    if (pull <= kSeen) return;
    canRefresh = pull >= kEnough;
    hint.SetActive(true);
    hint.SetSize({hint.Size().x, std::min(pull, kMost)});
    text上拉刷新->SetText(Lng::GetText(canRefresh ? "UserCard.松开可刷记录" : "UserCard.上拉可刷记录"));
  } else if (std::exchange(canRefresh, false)) {
    FetchPage();
  }
}

void Page_UserCard_RightView::FetchPage() {
  Ref<GD_Role> owner = Card().gameUser();
  if (!owner) return;
  int page = Card().curPageIndex + 1;
  Ask(this, New<UL_villagecp_nameCard_getMsgs>(owner->serverId, owner->uId, page, 0),
      [this](GameCmdContext& ctx) {
        int before = Card().chatitems().Count();
        Card().LoadMessage(ctx.response["myNameCard"].AsBonDocument());
        if (Card().chatitems().Count() > before)
          ++Card().curPageIndex;
        else
          InfoBox::Notice(Lng::GetText("UserCard.没有更早的留言"));
        refreshTableView();
      },
      {.uId = owner->uId});
}

void Bar_Refresh::Callback_Btn_刷新消息() {
  Owner().GetAbove<Page_UserCard_RightView>()->FetchPage();
}

}  // namespace game
