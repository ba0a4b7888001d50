/*
 * Keeps the weddings known to the signed-in player and stores them under the player's id. Instance
 * holds one object and loads it anew when the player's id changes. Load drops weddings that have
 * ended, and Add keeps the list sorted with one entry for each cId.
 */
#include "marriage/wedding/wedding_save.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/save/save_data.h"
#include "core/text_util.h"
#include "data/player/marriage_message.h"
#include "data/player/role.h"
#include "net/request.h"
#include "ui/boxes/info_box.h"

namespace game {

REGISTER(WeddingListItemData, "WeddingListItemData")
REGISTER(WeddingSave, "WeddingSave")

static constexpr const char* kSave = "weddings";

// --- a wedding ---

WeddingListItemData::WeddingListItemData(const TD_CsMsgWeddingArgs& wedding)
    : cId(wedding.cId),
      uId1(wedding.uId1),
      uId2(wedding.uId2),
      uName1(wedding.uName1),
      uName2(wedding.uName2),
      wSize(wedding.wSize),
      wsTime(wedding.wsTime),
      weTime(wedding.weTime) {}

void WeddingListItemData::GiftDone(GameCmdContext& ctx) {
  // Marked and saved first, because an answer without a "user" part returns early below.
  gifted = true;
  WeddingSave::Instance()->Save();
  BonDocument user = ctx.response["user"].AsBonDocument();
  if (user.IsNone()) return;
  auto texts = List<String>::NewEmpty();
  for (auto [gain, text] :
       {std::pair("repDelta", "Main.获得M声望"), std::pair("YueLiDelta", "Main.获得M魔晶")}) {
    // Only gains above zero get a line: repDelta 5 with YueLiDelta 0 gives a single text.
    if (int count = user.GetInt(gain); count > 0) texts.Add(Replace(Lng::GetText(text), "$0", count));
  }
  ShowInfo(texts);
}

void WeddingListItemData::ShowInfo(const List<String>& texts) {
  if (texts.Count() == 0) return;
  InfoBox::Show(texts[0], 1, InfoBox::BgColor::黑, InfoBox::Icon::信息, InfoBox::Sound::无, [texts] {
    // Each callback drops the text just shown and starts over with the rest; the empty list ends
    // the chain.
    texts.RemoveAt(0);
    ShowInfo(texts);
  });
}

// --- all of them ---

WeddingSave* WeddingSave::Instance() {
  if (!instance) instance = New<WeddingSave>();
  // A new object has uId 0, so it is loaded on first use. The role must exist here.
  if (instance->uId != MainData::role->uId) instance->Load(MainData::role->uId);
  return instance.Get();
}

void WeddingSave::Load(int player) {
  uId = player;
  infos = List<Ref<WeddingListItemData>>::NewEmpty();
  auto saved = SaveData::LoadObj<List<Ref<WeddingListItemData>>>(uId, kSave);
  if (!saved) return;
  for (const Ref<WeddingListItemData>& entry : saved) {
    // A wedding that ends at this very second counts as over.
    if (entry && entry->weTime > MainData::ServerTime()) infos.Add(entry);
  }
  // Writes only if something was dropped, so an ordinary load leaves the save untouched.
  if (infos.Count() < saved.Count()) Save();
}

void WeddingSave::Save() {
  SaveData::SaveObj(uId, kSave, infos);
}

Ref<WeddingListItemData> WeddingSave::Find(int cId) const {
  for (const Ref<WeddingListItemData>& entry : infos) {
    if (entry->cId == cId) return entry;
  }
  return nullptr;
}

void WeddingSave::Add(const Ref<WeddingListItemData>& entry) {
  if (Ref<WeddingListItemData> old = Find(entry->cId)) {
    // An entry made from a message knows nothing of an earlier present; without this the guest
    // would be offered the gift again.
    entry->gifted = old->gifted;
    infos.Remove(old);
  }
  infos.Add(entry);
  infos.Sort([](const auto& a, const auto& b) {
    // Larger weddings come first, then earlier ones: size 2 at 15:00 stands before size 1 at
    // 12:00.
    return a->wSize != b->wSize ? a->wSize > b->wSize : a->wsTime < b->wsTime;
  });
}

}  // namespace game
