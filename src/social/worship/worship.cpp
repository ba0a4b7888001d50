/*
 * Draws a statue as a blend of two level pictures and runs the screen around it. Started asks the
 * server for the player's record, and initView fills the offerings, the level bar and the visitors
 * once the reply is in. From then on Frame rewrites the visit counter and runs initView again
 * whenever the level differs from the one last shown. The offerings and the bar both come from the
 * DataManager_Worship row of the current level.
 */
#include "social/worship/worship.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/vip.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "res/res2.h"
#include "social/worship/look_up.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"

namespace game {

REGISTER(神像, "神像")
REGISTER(Worship, "Worship")
SCREEN(Worship, [](const Argument&) { Worship::ShowAsync(); })

// --- the statue ---

static Ref<Sprite> Picture(int level) {
  const Ref<SD_Worship>& rules = MainData::sd_allseeds()->Worship();
  int highest = rules ? rules->Items.Count() : 1;
  // The clamp lets Show ask for level + 1 without a check. With 10 rows, level 10 gets statue_10
  // for both pictures, and a level of -1 or 0 gets statue_1.
  return Res2::Load<Sprite>(Concat("UI/Worship/statue_", std::clamp(level, 1, highest), ".png"));
}

void 神像::Show(int level, float part) {
  tex1 = Picture(level);
  tex2 = Picture(level + 1);
  pos = part;
}

void 神像::Frame() {
  if (!image || !tex1) return;
  image->SetPicture(tex1);
  image->Owner().SetActive(true);
  if (!next) return;
  next->SetPicture(tex2);
  // The next picture fades in over the current one as experience grows: a part of 0.5 gives an
  // alpha of 0.4, and a full part stops at 0.8.
  next->colour.a = std::clamp(pos, 0.f, 1.f) * 0.8f;  // all of it only with the next level
}

// --- the screen ---

void Worship::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync("UI/Worship/Worship");
}
void Worship::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

void Worship::Started() {
  Ask(this, New<UL_villagecp_worship2_getmyworship>(), [this] { initView(); }, {.on = On::AnyReply});
}

void Worship::initView() {
  isLoaded = true;
  // Frame compares against this value, so it has to be stored on each run or the whole screen
  // would be filled again every frame.
  shownLevel = DataManager_Worship::Get神像等级();
  reset照片();
  Ref<SD_WorshipItems> row = DataManager_Worship::curSeed();
  if (row) seedListView->SetDataSource(row->GetDonateList());
  Refresh瞻仰();
}

void Worship::Frame() {
  if (!isLoaded) return;
  if (shownLevel != DataManager_Worship::Get神像等级()) initView();  // each level has offerings of its own
  String text = Replace(Lng::GetText("Worship.剩余瞻仰次数"), "$0", DataManager_Worship::get已瞻仰次数());
  text剩余瞻仰次数->SetText(Replace(text, "$1", DataManager_Worship::Get每天可瞻仰好友总数()));
}

void Worship::reset照片() {
  Ref<SD_WorshipItems> row = DataManager_Worship::curSeed();
  if (!row) return;
  // The last level has nothing to fill, so it counts as complete and the division is left out.
  // Elsewhere 30 of 120 experience gives 0.25.
  float part = row->isMax() ? 1 : float(DataManager_Worship::Get神像经验()) / float(row->upLevelExp);
  text名字->SetText(row->name);
  expBar->SettingVlaueClamp(0, row->upLevelExp);
  if (row->isMax())
    expBar->满值并隐藏文字();
  else
    expBar->SetCurValue(part);
  shenXiang->Show(row->wLevel, part);
  String bonus = Replace(Lng::GetText("Worship.加成比"), "$0", row->dungeonExpRatio);
  text副本加成->SetText(Concat(Lng::GetText("UI.祝福_"), " ", bonus));
}

// Visitors whose visit can be returned come last.
void Worship::Refresh瞻仰() {
  DataManager_Worship& worship = *DataManager_Worship::instance();
  const auto& visitors = worship.vuIdFrom();
  // The entries are reused for as long as the server's text stays the same, so they are marked
  // dirty to have their rows drawn again.
  for (const auto& visitor : visitors) visitor->SetDirty(true);
  visitors.Sort([&](const auto& a, const auto& b) {
    // 可瞻仰 is 0 and the refusals are negative, so ascending order puts the visits that can be
    // returned at the end. Equal checks fall back to the uid, which keeps the order steady between
    // refreshes.
    int checkA = worship.is初步判断好友可参拜(a->uid), checkB = worship.is初步判断好友可参拜(b->uid);
    return checkA != checkB ? checkA < checkB : a->uid < b->uid;
  });
  DonateLogListView->SetDataSource(visitors);
  text声明->Owner().SetActive(visitors.Count() == 0);
}

void Worship::doIdolLevelUp() {
  // Stopped first so that a level gained while the effect still plays starts it from the
  // beginning.
  particle->Stop();
  particle->Play();
}

void Worship::Btn_快速参拜好友神像() {
  Ref<SD_VipPrivilege> privilege = MainData::role->GetVipPrivilege();
  if (!privilege->允许快速瞻仰()) {
    InfoBox::Notice(privilege->允许快速瞻仰_未开启提示());
    return;
  }
  WorshipFriends::Show(Handler<>(this, &Worship::Refresh瞻仰));
}

}  // namespace game
