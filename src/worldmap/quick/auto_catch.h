// Several searches and catches at once: what to use balls on, and what came of it.
#pragma once

#include <functional>

#include "data/player/catching.h"
#include "engine/draw/text.h"
#include "engine/tween/tween.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/toggle.h"
#include "ui/lists/list_not_fixed.h"
#include "ui/pets/pet_icon.h"
#include "ui/widgets/num_up_down.h"

namespace game {

// The form for a quick catch. Show adds the panel and must be followed by Setting, which stores
// the callback and fills the controls; Show does both.
class AutoCatchView : public Component {
  TYPE(AutoCatchView, Component)
  FIELD(trsTogAutoCatch, Ptr<Toggle>);
  FIELD(trsTogAutoCatchLevel, Ptr<Toggle>);
  FIELD(numTimes, Ptr<NumUpDownUI>);
  FIELD(textBallNum, Ptr<Text>);
  // If the panel cannot be added, nothing opens and callback_Closed is not called.
  static void Show(std::function<void()> callback_Closed);
  void Setting(std::function<void()> callback_Closed);
  void InitUI();
  void SettingScanTimes();
  // left is the wait still running, time what one search adds, and timeMax the longest wait at
  // which a search may still begin. 0 means none can begin now.
  static int MostSearches(int left, int timeMax, int time);
  ACTION(But_Go);
  ACTION(ToggleChangeA, bool isOn);
  ACTION(ToggleChangeB, bool isOn);
  ACTION(Btn_购买精灵球);
  ACTION(Hide);
  void Frame() override;

 private:
  void 开始自动捕捉();
  std::function<void()> callback_Closed;
};

// One row of the result list. It carries just the number of a search, counted from 0; the row's
// view picks the pets whose times equals it.
class CatchResultData : public Object {
  TYPE(CatchResultData, Object)
  int times = 0;  // which search
  CatchResultData() = default;
  explicit CatchResultData(int times) : times(times) {}
};

// Reveals the searches one by one and then the summary. The pets themselves stay in the role's
// myCatch and are read from there each time.
class AutoCatchResultView : public Component {
  TYPE(AutoCatchResultView, Component)
  FIELD(trsButClose, Ptr<Node>);
  FIELD(listViewNotFixed, Ptr<ListViewNotFixed>);
  // The template that ShowSummary copies into the grid for each species caught.
  FIELD(右边_petIconItemSeed, Ptr<Node>);
  FIELD(右边_GLGroup, Ptr<GridGroup>);
  FIELD(右边_scrollRect, Ptr<ScrollView>);
  FIELD(右边_消耗怪兽球数量, Ptr<Text>);
  FIELD(右边_一无所获, Ptr<Text>);
  // Hidden by Setting until the summary is ready.
  FIELD(top, Ptr<Node>);
  static void Show(std::function<void()> callback_Closed);
  void Setting(std::function<void()> callback_Closed);
  static int Get消耗怪兽球();
  ACTION(Hide);
  void Frame() override;
  void Destroyed() override;

 private:
  void ShowSummary();
  std::function<void()> callback_Closed;
  // The rows shown so far; their count is also the number of the next search to show.
  List<Ref<CatchResultData>> rows = List<Ref<CatchResultData>>::NewEmpty();
  // Seconds gathered since the last row appeared.
  float waitTime = 0;
};

class CatchResultListItem : public ListRow<CatchResultData> {
  TYPE(CatchResultListItem, ListViewItem)
  FIELD(text描述, Ptr<Text>);
  FIELD(title, Ptr<Text>);
  void Refresh() override;
};

class AutoCatchResultListItem : public Component {
  TYPE(AutoCatchResultListItem, Component)
  FIELD(怪兽数量, Ptr<Text>);
  FIELD(petIconUI, Ptr<PetIconUI>);
  FIELD(名称, Ptr<Text>);
  void SetData(int pid, int num);
};

// Six hexadecimal digits without a leading mark; a rarity outside 1 to 5 gets the first colour.
const char* getPetColorInTextPage(int rare);

}  // namespace game
