/*
 * Runs the box that sells one kind of thing. Show hands it the bag's list and the chosen cell,
 * Started fills the texts from them, and the slider keeps amount and price up to date. After the
 * server agrees, Sold books the money, the cell and the player's count, tells the bag and closes
 * the box. A static helper turns the marks in descriptions into names.
 */
#include "shop/bag/sell.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/talents.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "res/icons.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/bars.h"

namespace game {

REGISTER(BagUISellItem, "BagUISellItem")

void BagUISellItem::Show(const List<Ref<BagItem>>& dataSource, const Ref<BagItem>& bagItem,
                         std::function<void()> onSold) {
  Node* panel = UIManager::AddUI("UI/BagUI/BagUISellItem", UIManager::PopHideViewType::上下浮动);
  if (!panel) return;
  auto* box = panel->Get<BagUISellItem>();
  // Started reads bagItem, so these must be set before it runs.
  box->dataSource = dataSource;
  box->bagItem = bagItem;
  box->onSold = std::move(onSold);
}

void BagUISellItem::BtnRemoveUI() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

// Looked up at the first call and then kept, so bagItem must be set by then and stay the same.
const Ref<SD_GiftStuff>& BagUISellItem::giftStuffSeed() {
  if (!_giftStuffSeed)
    _giftStuffSeed = RowOf(MainData::sd_allseeds()->GiftStuff_map(), bagItem->sid, "thing of the bag");
  return _giftStuffSeed;
}

void BagUISellItem::Started() {
  constexpr int kMost = 1000;
  const SD_GiftStuff& seed = *giftStuffSeed();
  名称->SetText(MainData::GetIdentifyName(bagItem->sid));
  Ptr<BagUISellItem> self = this;
  // Someone who holds 2500 can sell at most 1000 at a time.
  sliderSell->SetData(1, std::min(bagItem->count, kMost), [self] { self->Refresh(); });
  Refresh();
  image_图标->SetPicture(ResLoad::LoadGiftStuffIcon(bagItem->sid));
  说明->SetText(ReplaceNameInText(seed.desc, true, "ffff00"));
  单价->SetText(Replace(Lng::GetText("Bag.单价"), "$0", seed.price));
  总数量->SetText(Concat(bagItem->count));
  // A price of 0 means that the thing cannot be sold.
  switcher->SetIdx(seed.price == 0 ? 1 : 0);
}

void BagUISellItem::Refresh() {
  出售数量 = sliderSell->选中值;
  价格->SetText(Replace(Lng::GetText("Bag.出售价格"), "$0", giftStuffSeed()->price * 出售数量));
}

// --- selling ---

void BagUISellItem::BtnSell() {
  int count = 出售数量, amount = giftStuffSeed()->price * count;  // the slider may be pulled meanwhile
  Ask(this, New<UL_villagecp_stuff_sell>(amount, count, bagItem->sid),
      [this, count, amount] { Sold(count, amount); });
}

void BagUISellItem::Sold(int count, int amount) {
  GD_Role& player = *MainData::role;
  player.money += amount;
  InfoBox::Notice(Concat(Lng::GetText("TreasureMap.获得金币"), ":", amount));
  // Selling 3 of 10 at 5 each adds 15 to the money and puts a cell with 7 in the same place.
  // Selling all 10 leaves a free cell at the end instead. The old cell has to go first: only then
  // is Count() - 1 the index of the lock, before which the free one belongs.
  int index = dataSource.IndexOf(bagItem), left = bagItem->count - count;
  dataSource.RemoveAt(index);
  if (left == 0)
    dataSource.Insert(dataSource.Count() - 1, New<BagItem>(BagItem::type::空格));
  else
    dataSource.Insert(index, New<BagItem>(BagItem::type::物品, bagItem->sid, left));
  // Must come before onSold, because the bag then counts the kinds again from the player's data.
  // SetStuff takes the new total, not the difference.
  player.SetStuff(bagItem->sid, left == 0 ? 0 : player.GetStuffCount(bagItem->sid) - count);
  if (onSold) onSold();
  BtnRemoveUI();
}

// --- descriptions ---

static String NameOf(std::string_view what) {
  // A plain number is looked up as an id, and "petindex:" counts from 0 in the sorted pets. An
  // index out of range gives the general word for a pet; other text comes back as it is.
  constexpr std::string_view kPet = "petindex:";
  if (!what.starts_with(kPet)) {
    auto id = ParseInt(what);
    return id ? MainData::GetIdentifyName(*id) : String(what);
  }
  auto index = ParseInt(what.substr(kPet.size()));
  List<Ref<TD_Pet>> pets = MainData::role->我的怪兽Sorted(false);
  if (!index || *index < 0 || *index >= pets.Count()) return Lng::GetText("Main.怪兽");
  return MainData::GetIdentifyName(pets[*index]->pId);
}

String BagUISellItem::ReplaceNameInText(String text, bool needColor, const String& colorBase) {
  // Done before the loop, which would take "user" for plain text. This name is coloured whatever
  // needColor says.
  text = Replace(text, "$[user]", String(Concat("<color=#ffff00>", MainData::role->uName, "</color>")));
  for (size_t from = 0;;) {
    size_t begin = text.view().find("$[", from);
    size_t end = begin == std::string_view::npos ? begin : text.view().find(']', begin);
    // No further mark, or one that is never closed: the rest of the text stays as it is.
    if (end == std::string_view::npos) break;
    std::string mark(text.view().substr(begin, end + 1 - begin));
    // "$[905]" has 6 characters, so 3 are taken from position 2: "905".
    String name = NameOf(std::string_view(mark).substr(2, mark.size() - 3));
    if (needColor) name = Concat("<color=#", colorBase, ">", name, "</color>");
    text = Replace(text, mark, name);
    // Goes on behind the inserted name, so that a name with "$[" in it is not expanded in turn.
    from = begin + name.size();
  }
  return GameUtil::替换回车(text);
}

}  // namespace game
