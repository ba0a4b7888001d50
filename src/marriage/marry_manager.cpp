/*
 * Sorts incoming news about couples into a queue for the marquee, a saved table of weddings, and
 * messages that the player has to read. LoadData passes each document through AddMsg, which files
 * it and raises flags; the sorting, the saving and the request for the couple's info then happen
 * at most once for the whole batch. Need显示信息 tells whether something personal waits, and Show信息
 * shows it, one message at a time. The wedding table loses what has ended whenever it is saved or
 * listed.
 */
#include "marriage/marry_manager.h"

#include "chat/messages/message_manager.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/save/save_data.h"
#include "core/text_util.h"
#include "data/player/couple.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/social.h"
#include "marriage/house/couple_house.h"
#include "marriage/proposals/received.h"
#include "marriage/wedding/wedding_save.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "ui/boxes/message_box.h"
#include "ui/screens.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(MarryManger, "MarryManger")

static constexpr const char* kSave = "MarryManger";

// Made on first use. The constructor reads the save under the uId of MainData::role, so that role
// has to be set before the first call.
const Ref<MarryManger>& GD_Role::marryManger() {
  if (!marryManger_) marryManger_ = New<MarryManger>();
  return marryManger_;
}

void GD_Role::TakeMarriageNews(const BonArray& news) {
  marryManger()->LoadData(news);
}

MarryManger::MarryManger() {
  WeddingLoad();
}

// --- news ---

static Ref<TD_CsMsg> Read(const BonDocument& document) {
  String type = document.GetString("type");
  Ref<TD_CsMsg> message;
  if (type == TD_CsMsg::TYPE_WEDDING)
    message = New<TD_CsMsg_Wedding>();
  else if (type == TD_CsMsg::TYPE_PROPOSE)
    message = New<TD_CsMsg_Propose>();
  else if (type == TD_CsMsg::TYPE_AGREE_PROPOSE || type == TD_CsMsg::TYPE_REFUSE_PROPOSE ||
           type == TD_CsMsg::TYPE_REMOVE_ENGAGEMENT || type == TD_CsMsg::TYPE_DIVORCE)
    message = New<TD_CsMsg_Common>();
  if (message) message->FromBon(document);
  // News of an unknown type, or without its pair of players, becomes null here, and AddMsg skips
  // it.
  return message && message->Pair() ? message : nullptr;
}

// Weddings first, by their hour; the others as they happened.
static bool ComesFirst(const Ref<TD_CsMsg>& a, const Ref<TD_CsMsg>& b) {
  auto *one = As<TD_CsMsg_Wedding>(a.Get()), *other = As<TD_CsMsg_Wedding>(b.Get());
  if (one && other) return one->args->wsTime < other->args->wsTime;
  return one || other ? one != nullptr : a->cTime < b->cTime;
}

void MarryManger::LoadData(const BonArray& news) {
  bool aboutMe = false, listChanged = false, weddingChanged = false;
  for (const BonValue& each : news) AddMsg(each.AsBonDocument(), aboutMe, listChanged, weddingChanged);
  if (listChanged) msgShowList.Sort(ComesFirst);
  if (weddingChanged) WeddingSave();
  ForgetProposals();
  // The reply may bring a partner who was not known when the batch came in, so proposals are
  // dropped a second time. The role is looked up again because it may be gone by then.
  auto answered = [] {
    if (MainData::role) MainData::role->marryManger()->ForgetProposals();
  };
  if (aboutMe) Ask(New<UL_user_couple_getInfo>(), answered, {.modal = false});
}

void MarryManger::ForgetProposals() {
  if (!MainData::role->HasCouple()) return;
  hasNewBePropose = false;
  MainData::role->MessageManager()->systemMessageManager->Settle(SystemMessageType::爱心伙伴邀请通知);
}

void MarryManger::AddMsg(const BonDocument& document, bool& aboutMe, bool& msgShowListChanged,
                         bool& weddingChange) {
  Ref<TD_CsMsg> message = document.IsNone() ? nullptr : Read(document);
  if (!message) return;
  int me = MainData::role->uId;
  auto* wedding = As<TD_CsMsg_Wedding>(message.Get());
  if (wedding) {
    // The same wedding gives the same key for this player, so a repeat ends here, before it
    // reaches the marquee or raises a flag. With cId 40 and uId 1000 the key is 1040. Weddings
    // restored by WeddingLoad count as known, too.
    int key = wedding->args->cId + me;
    if (weddingDic.Has(key)) return;
    weddingDic.Set(key, wedding);
    ::game::WeddingSave::Instance()->Add(New<WeddingListItemData>(*wedding->args));
    weddingChange = true;
  }
  msgShowList.Add(message);
  msgShowListChanged = true;
  Ref<TD_CsMsgA2BArgs> args = message->Pair();
  aboutMe |= args->uId1 == me || args->uId2 == me;
  // Only news in which the player is the second of the pair goes on to be read in person.
  // `aboutMe` is already set, so the couple's info is still asked for when the player is the
  // first, or when it is a wedding.
  if (args->uId1 == me || args->uId2 != me || wedding) return;
  if (message->type == TD_CsMsg::TYPE_PROPOSE) {
    // A proposal raises this flag and is not queued in myPOPMsgList: BeProposeHistoryUI asks for
    // the full list when it opens.
    hasNewBePropose = true;
    return;
  }
  myPOPMsgList.Add(message);
  // The partner is cleared at once, without waiting for the reply to the request that LoadData
  // sends after the batch.
  if (message->type == TD_CsMsg::TYPE_REMOVE_ENGAGEMENT || message->type == TD_CsMsg::TYPE_DIVORCE)
    KillCouple();
}

Ref<TD_CsMsg> MarryManger::GetMsg() {
  if (msgShowList.Count() == 0) return nullptr;
  Ref<TD_CsMsg> first = msgShowList[0];
  msgShowList.RemoveAt(0);
  return first;
}

void MarryManger::KillCouple() {
  MainData::role->myCouple = nullptr;
  MainData::role->myCouplePets = nullptr;
}

// --- weddings ---

void MarryManger::WeddingSave() {
  // Ended weddings go first, so that they are not written. Below, the qualified name is needed to
  // reach the class, which this method's name hides.
  ClearOldWedding();
  SaveData::SaveObj(MainData::role->uId, kSave, weddingDic);
  ::game::WeddingSave::Instance()->Save();
}

void MarryManger::WeddingLoad() {
  auto saved = SaveData::LoadObj<Map<int, Ref<TD_CsMsg_Wedding>>>(MainData::role->uId, kSave);
  if (!saved) return;
  for (auto [key, wedding] : saved) {
    // Empty entries and weddings that ended since the last save are passed over, and an entry
    // already in the table wins over the saved one.
    bool isAhead = wedding && wedding->args && wedding->args->weTime > MainData::ServerTimeInt();
    if (isAhead && !weddingDic.Has(key)) weddingDic.Set(key, wedding);
  }
}

bool MarryManger::ClearOldWedding() {
  auto kept = Map<int, Ref<TD_CsMsg_Wedding>>::NewEmpty();
  for (auto [key, wedding] : weddingDic) {
    if (wedding->args->weTime > MainData::ServerTimeInt()) kept.Set(key, wedding);
  }
  // After the swap `kept` holds the table as it was, so a larger count there means that something
  // has ended: of 5 weddings with 2 over, 5 > 3 gives true.
  std::swap(weddingDic, kept);
  return kept.Count() > weddingDic.Count();
}

List<Ref<TD_CsMsg_Wedding>> MarryManger::GetWeddingList() {
  // A call that finds nothing ended writes nothing to the save.
  if (ClearOldWedding()) WeddingSave();
  auto weddings = List<Ref<TD_CsMsg_Wedding>>::NewEmpty();
  for (auto [key, wedding] : weddingDic) weddings.Add(wedding);
  weddings.Sort([](const auto& a, const auto& b) {
    // Both parts run downwards, the size before the hour: (2, 500) comes before (2, 300), and both
    // come before (1, 900).
    return std::pair(a->args->wSize, a->args->wsTime) > std::pair(b->args->wSize, b->args->wsTime);
  });
  return weddings;
}

// --- what concerns the player ---

int MarryManger::Need显示信息() const {
  // Messages waiting to be read take precedence; a new proposal is reported only when there are
  // none.
  if (myPOPMsgList.Count() == 0) return hasNewBePropose ? 0 : -1;
  constexpr const char* kTypes[] = {TD_CsMsg::TYPE_AGREE_PROPOSE, TD_CsMsg::TYPE_REFUSE_PROPOSE,
                                    TD_CsMsg::TYPE_REMOVE_ENGAGEMENT, TD_CsMsg::TYPE_DIVORCE};
  for (int i = 0; i < 4; ++i) {
    // The place in kTypes plus one is the result, so divorce at index 3 gives 4. The order of the
    // array must therefore match the numbers promised in the header.
    if (myPOPMsgList[0]->type == kTypes[i]) return i + 1;
  }
  return -1;
}

void MarryManger::Show信息() {
  // With no message waiting, the list of proposals opens instead. Its Started clears
  // hasNewBePropose, which ends the announcement.
  if (myPOPMsgList.Count() == 0) return BeProposeHistoryUI::Show();
  String text = myPOPMsgList[0]->GetInfo();
  myPOPMsgList.RemoveAt(0);
  MessageBox::Show(Lng::GetText("Marry.爱的提醒"), text, [] {});
}

bool MarryManger::Enable结婚() {
  const Ref<SD_Couple>& rules = MainData::sd_allseeds()->couple();
  return rules && MainData::role->level >= rules->reqLv;
}

static void Encourage() {
  String hint = Lng::GetText("UI.爱心岛引导提示");
  if (!MarryManger::Enable结婚())
    hint = Replace(Lng::GetText("UI.提示_M级开放"), "$0", MainData::sd_allseeds()->couple()->reqLv);
  MessageBox::Show(Lng::GetText("Marry.爱的提醒"),
                   Concat(Lng::GetText("Farm.寻找真爱"), "\n\n<color=#FF0000FF>", hint, "</color>"), [] {});
}

void MarryManger::Show婚姻UI(bool isBuild) {
  if (isBuild || !FarmWorldView::IsMyHome()) return;
  Ask(New<UL_user_couple_getInfo>(),
      [] {  // after a failure, too: what was known before decides
        if (!MainData::role) return;
        const Ref<TD_Couple>& couple = MainData::role->myCouple;
        // A couple record with a cId of 0 counts as no partner: the player then gets the hint, not
        // the house.
        couple && couple->cId > 0 ? void(CoupleHouseUI::Show()) : Encourage();
      },
      {.on = On::AnyReply});
}

// The house's screen also goes through Show婚姻UI, so the couple's info is asked for first.
// MarryNews stays announced while Need显示信息 gives 0 or more, so several messages are read by
// opening it repeatedly.
SCREEN(CoupleHouseUI, [](const Argument&) { MarryManger::Show婚姻UI(false); })
SCREEN(MarryNews, [](const Argument&) { MainData::role->marryManger()->Show信息(); })
NEWS(MarryNews, [] { return MainData::role->marryManger()->Need显示信息() >= 0; })

}  // namespace game
