// What a quick catch brought: search after search, then all of it.
#include <set>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "engine/tree/stage.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "worldmap/quick/auto_catch.h"
#include "worldmap/radar/catch_view.h"

namespace game {

REGISTER(CatchResultData, "CatchResultData")
REGISTER(AutoCatchResultView, "AutoCatchResultView")
REGISTER(CatchResultListItem, "CatchResultListItem")
REGISTER(AutoCatchResultListItem, "AutoCatchResultListItem")

static List<Ref<TD_CatchSearchPet>> Found() {
  const Ref<TD_Catch>& found = MainData::role ? MainData::role->myCatch : nullptr;
  // A new empty list stands in when there is no role, no catch or no pets, so callers can count
  // and loop without testing for null.
  return found && found->pets ? found->pets : List<Ref<TD_CatchSearchPet>>::NewEmpty();
}

void AutoCatchResultView::Show(std::function<void()> callback_Closed) {
  Node* panel = UIManager::AddUI("UI/MapUI/AutoCatchResultForm", UIManager::PopHideViewType::上下浮动);
  if (panel) panel->Get<AutoCatchResultView>()->Setting(std::move(callback_Closed));
}

void AutoCatchResultView::Setting(std::function<void()> onClosed) {
  callback_Closed = std::move(onClosed);
  top->SetActive(false);
  trsButClose->SetActive(Found().Count() == 0);  // nothing will come
  // The list starts empty; Frame adds the rows and shows each through ShowData.
  listViewNotFixed->SetDataSource(rows);
}

int AutoCatchResultView::Get消耗怪兽球() {
  int balls = 0;
  for (const auto& pet : Found()) balls += pet->useBall;
  return balls;
}

void AutoCatchResultView::Frame() {
  constexpr float kPause = 0.2f;
  std::set<int> searches;
  // The set counts distinct searches: pets with times 0, 0, 1, 1, 1 make two rows. Rows are
  // numbered by their count, so the search numbers must run from 0 without gaps to match.
  for (const auto& pet : Found()) searches.insert(pet->times);
  // Ends the work once the last row is out, so ShowSummary runs once. With no pets it returns here
  // from the start, which is why Setting shows the close button in that case.
  if (rows.Count() >= int(searches.size())) return;
  // The first row waits for the pause too.
  if ((waitTime += Clock::Delta()) < kPause) return;
  waitTime = 0;
  // The count is taken before the row is added, so the first row gets 0.
  auto row = New<CatchResultData>(rows.Count());
  rows.Add(row);
  listViewNotFixed->ShowData(row.Get());
  if (rows.Count() == int(searches.size())) ShowSummary();
}

void AutoCatchResultView::ShowSummary() {
  top->SetActive(true);
  // Balls are summed over missed pets too, unlike the species counted below.
  右边_消耗怪兽球数量->SetText(GameUtil::多语言替换X个(Concat(Get消耗怪兽球())));
  std::vector<std::pair<int, int>> caught;  // species and how many, in the order of the first
  for (const auto& pet : Found()) {
    if (pet->catched <= 0) continue;
    // A linear search keeps the order of first appearance: catches of species 7, 3, 7 give {7, 2}
    // and {3, 1}.
    auto known =
        std::find_if(caught.begin(), caught.end(), [&](auto& each) { return each.first == pet->pId; });
    if (known == caught.end())
      caught.push_back({pet->pId, 1});
    else
      ++known->second;
  }
  右边_一无所获->Owner().SetActive(caught.empty());
  右边_一无所获->SetText(Lng::GetText("Map.一无所获"));
  for (auto [pId, count] : caught) {
    Node* item = 右边_petIconItemSeed->Copy(&右边_GLGroup->Owner());
    item->SetActive(true);
    item->Get<AutoCatchResultListItem>()->SetData(pId, count);
  }
  Node& content = *右边_scrollRect->content;
  // Measured after the copies are in the grid, because its preferred height depends on them. The
  // width stays as it was.
  content.SetSize({content.Size().x, 右边_GLGroup->Preferred(1)});
  // Scrolling is on only when the content is taller than its frame: 500 in a frame of 300 scrolls,
  // 200 does not.
  右边_scrollRect->vertical = content.Size().y > 右边_scrollRect->Owner().Size().y;
  // The button was hidden while rows were still coming, so the player can close the panel from
  // here on.
  trsButClose->SetActive(true);
  InfoBox::Notice(Lng::GetText("Map.自动捕捉结束"));
}

void AutoCatchResultView::Hide() {
  // May be empty: the quick catch form passes {}.
  if (callback_Closed) callback_Closed();
  Owner().Destroy();
}

void AutoCatchResultView::Destroyed() {
  Found().Clear();
}

// --- rows ---

const char* getPetColorInTextPage(int rare) {
  constexpr const char* kColours[] = {"000000", "00b208", "0067c6", "fa06b2", "fa9354", "ffff00"};
  // Rarity 3 gives "fa06b2"; 0 or 6 falls back to index 0, so the table is not read past its end.
  return kColours[rare >= 1 && rare <= 5 ? rare : 0];
}

static String Line(const TD_CatchSearchPet& pet) {
  Ref<SD_Pet> species = MainData::sd_allseeds()->pet_map().Get(pet.pId);
  // An id without a seed counts as rarity 0 and gets the fallback colour.
  const char* colour = getPetColorInTextPage(species ? int(species->rare) : 0);
  String text = Lng::GetText("Map.自动捕捉信息");
  // The colour marks round the name are dealt with in Refresh, which passes the joined lines
  // through AdjustOldTextWithColor.
  text = Replace(text, "$1", Concat("`c", colour, MainData::GetIdentifyName(pet.pId), "`C"));
  text = Replace(text, "$2", PetInfoView::Get距离(pet));
  text = Replace(text, "$3", pet.catchRate);
  // Exactly 1 is worded as a catch with a ball, any other value as one by hand.
  String way = Lng::GetText(pet.useBall == 1 ? "Map.自动捕捉使用精灵球" : "Map.自动捕捉徒手捕捉");
  String end = pet.catched != 0 ? Replace(Lng::GetText("Map.自动捕捉成功"), "$0", pet.exp)
                                : Lng::GetText("Map.自动捕捉失败");
  return Concat(text, way, end);
}

void CatchResultListItem::Refresh() {
  constexpr float kAround = 70;
  std::string lines;
  int count = 0;
  for (const auto& pet : Found()) {
    // Each row walks the whole list and keeps the pets of its own search.
    if (pet->times != data->times) continue;
    // The break goes before each line but the first, so the text has no empty last line. The same
    // counter supplies the number of pets in the title.
    if (count++ > 0) lines += "\n";
    lines += Line(*pet).view();
  }
  // Searches count from 0 in the data and from 1 on screen.
  title->SetText(Replace(Replace(Lng::GetText("Map.自动捕捉扫描"), "$0", data->times + 1), "$1", count));
  text描述->SetText(GameUtil::AdjustOldTextWithColor(lines));
  // The text must be set before it is measured. A text 90 high makes a row of 160.
  Owner().SetSize({Owner().Size().x, text描述->PreferredHeight() + kAround});
}

void AutoCatchResultListItem::SetData(int pid, int num) {
  怪兽数量->SetText(GameUtil::多语言替换X只(Concat(num)));
  petIconUI->SetData(MainData::sd_allseeds()->pet_map().Get(pid));
  名称->SetText(MainData::GetIdentifyName(pid));
}

}  // namespace game
