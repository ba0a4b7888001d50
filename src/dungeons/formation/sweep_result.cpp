/*
 * Plays back a finished sweep, adding one run every 0.2 seconds to a growing, scrolling column.
 * Show opens the window and gives it the records and the closing callback, and Started launches
 * AddResult, which calls AddRun for each record. Every row fills and sizes itself in its own
 * SetData, and the window reads that size to place the next row. BonusText serves both kinds of
 * row, the detailed one and the plain text one.
 */
#include "dungeons/formation/sweep_result.h"

#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/updater.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/seeds/worship.h"
#include "dungeons/formation/dun_info.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(Buzhen_DunSweepResultUI, "Buzhen_DunSweepResultUI")
REGISTER(Buzhen_DunSweepResultItemUI, "Buzhen_DunSweepResultItemUI")
REGISTER(DunSweepResultItemUI, "DunSweepResultItemUI")

static constexpr auto kMove = UIManager::PopHideViewType::Alpha变换;

// Null when the panel or its component is missing; onComplete is then dropped without being
// called.
Buzhen_DunSweepResultUI* Buzhen_DunSweepResultUI::Show(std::function<void()> onComplete,
                                                       const Records& records) {
  Node* panel = UIManager::AddUI("UI/BuZhen/Buzhen_DunSweepResultUI", kMove, 0.2f);
  auto* result = panel ? panel->Get<Buzhen_DunSweepResultUI>() : nullptr;
  if (!result) return nullptr;
  result->onComplete = std::move(onComplete);
  result->records = records;
  return result;
}

void Buzhen_DunSweepResultUI::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), kMove, 0.2f, onComplete);
}

// Runs even while another window hides this one: otherwise it could never be closed.
void Buzhen_DunSweepResultUI::Started() {
  Updater::Instance()->proxy->StartRoutine(AddResult(this));
}

Routine Buzhen_DunSweepResultUI::AddResult(Ptr<Buzhen_DunSweepResultUI> self) {
  // Active from the first run to the last. With no records it goes on and off again without a
  // wait.
  self->扫荡阻挡块->SetActive(true);
  for (int i = 0; i < self->records.Count(); ++i) {
    self->AddRun(i);
    co_await Seconds(0.2f);
    // The routine belongs to the updater and not to this window, so the window may be gone after
    // any wait. Touch no member before this test.
    if (!self) co_return;
  }
  self->扫荡阻挡块->SetActive(false);
}

void Buzhen_DunSweepResultUI::AddRun(int index) {
  constexpr int kDots = 6, kStepsEach = 2;
  Node* content = sweepResult->content.Get();
  Node* run = sweepResultItem->Copy(content);
  run->SetActive(true);
  // SetData must come before Size() is read below, because it makes the row taller for its bonuses
  // and gifts. The index counts from 0, the title from 1.
  run->Get<Buzhen_DunSweepResultItemUI>()->SetData(index + 1, *records[index]);
  run->SetPosition({0, -height});
  height += run->Size().y;
  content->SetSize({content->Size().x, height});
  Tween::Stop(scroll);
  // What does not fit into the view: with runs 500 high in a view of 300 the content moves up by
  // 200, so the newest run stays visible. Shorter content stays at 0.
  float hidden = std::max(0.f, height - sweepResult->Owner().Size().y);
  scroll = Tween(content, 0.1f).Position({content->Position().x, hidden}).Start();
  // Two runs for each number of dots: indices 0 and 1 show one dot, 10 and 11 show six, and 12
  // starts again with one.
  扫荡中提示->SetText(std::string(size_t(index % (kDots * kStepsEach) / kStepsEach + 1), '.'));
}

// --- a run ---

// The first bonus begins a new line.
static String BonusText(const TD_DunFightRecord& record) {
  std::string text;
  if (record.isWS && MainData::role->myWorship) {
    int ratio = MainData::role->myWorship->LvSeed()->dungeonExpRatio;
    text = Concat("\n", Replace(Lng::GetText("Fight.兽神祝福经验加"), "{0}", ratio));
  }
  if (record.actExp > 0) {
    text += text.empty() ? "\n" : " ";
    text += Replace(Lng::GetText("Fight.活动经验加"), "{0}", record.actExp).view();
  }
  return text;
}

void Buzhen_DunSweepResultItemUI::SetData(int idx, const TD_DunFightRecord& record) {
  constexpr int kInLine = 5, kSliding = 6;
  title->SetText(Replace(Lng::GetText("Fight.第M轮扫荡"), "$0", idx));
  经验->SetText(Concat("+", record.exp));
  金币->SetText(Concat("+", record.Amt));
  for (auto [text, amount] : {std::pair(魔晶.Get(), record.YueLi), std::pair(粮食.Get(), record.Food)}) {
    text->Owner().Parent()->SetActive(amount > 0);
    text->SetText(Concat("+", amount));
  }
  // Starts at minus the old text height, so that adding the new one leaves only the difference.
  // The row already has room for the text it was laid out with.
  float growth = -info->PreferredHeight();
  info->SetText(BonusText(record));
  growth += info->PreferredHeight();
  for (auto [id, count] : record.giftStuff) {
    Node* item = itemSeed->Copy(itemParent.Get());
    item->SetActive(true);
    item->Get<Buzhen_DunInfoGiftStuff>()->SetData(id, count);
  }
  // Rounds up to whole lines of five: 6 gifts give (6 + 4) / 5 = 2 lines. Without gifts neither a
  // line nor the margin of 10 is added.
  int lines = (record.giftStuff.Count() + kInLine - 1) / kInLine;
  if (lines > 0) growth += float(lines) * itemSeed->Size().y + 10;
  Owner().SetSize(Owner().Size() + Vec2{0, growth});
  if (idx <= kSliding) Tween(content.Get(), 0.15f).Position({0, -500}, Tween::From).Start();
}

void DunSweepResultItemUI::SetData(int idx, const TD_DunFightRecord& record) {
  constexpr float kEdges = 24;
  result->SetText(
      Concat(Replace(Lng::GetText("Fight.第M轮扫荡"), "$0", idx), record.GetText(), BonusText(record)));
  Owner().SetSize({Owner().Size().x, result->PreferredHeight() + kEdges});
}

}  // namespace game
