// The screen of the player's own statue: three offerings a day, and who came to see it.
#pragma once

#include "engine/draw/particles.h"
#include "social/worship/worship_data.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"
#include "ui/widgets/bars.h"

namespace game {

class TD_GuildMem;

// A statue that turns into the next one, by a part of the way.
class 神像 : public Component {
  TYPE(神像, Component)
  FIELD(image, Ptr<Image>);
  FIELD(next, Ptr<Image>);  // above it
  FIELD(tex1, Ref<Sprite>);
  FIELD(tex2, Ref<Sprite>);
  FIELD(pos, float);
  void Show(int level, float part);
  void Frame() override;
};

class Worship : public Component {
  TYPE(Worship, Component)
  FIELD(seedListView, Ptr<ListView>);
  FIELD(DonateLogListView, Ptr<ListView>);
  FIELD(text声明, Ptr<Text>);
  FIELD(text剩余瞻仰次数, Ptr<Text>);
  FIELD(text名字, Ptr<Text>);
  FIELD(text副本加成, Ptr<Text>);
  FIELD(expBar, Ptr<JinDuTiao>);
  FIELD(particle, Ptr<Particles>);
  FIELD(shenXiang, Ptr<神像>);
  static void ShowAsync();
  void reset照片();
  void Refresh瞻仰();
  void doIdolLevelUp();
  ACTION(Btn_快速参拜好友神像);
  ACTION(Btn_关闭);
  void Started() override;
  void Frame() override;
  void Destroyed() override { DataManager_Worship::Forget(); }

 private:
  void initView();
  bool isLoaded = false;
  int shownLevel = 0;
};

// An offering.
class WorshipSeedItem : public ListRow<WorshipDonate> {
  TYPE(WorshipSeedItem, ListViewItem)
  FIELD(form, Ptr<Worship>);
  FIELD(txt祝福奖励, Ptr<Text>);
  FIELD(btns, List<Ptr<Node>>);  // one for each offering
  void Refresh() override;
  ACTION(But_OK);

 private:
  void SendGS();
};

// A visitor of today.
class DonateLogListItem : public ListRow<DonateLogData> {
  TYPE(DonateLogListItem, ListViewItem)
  FIELD(icon, Ptr<RoleHeadUI>);
  FIELD(textName, Ptr<Text>);
  FIELD(textInfo, Ptr<Text>);
  FIELD(trsButton, Ptr<Node>);
  void Refresh() override;
  ACTION(But_回拜);
  ACTION(But_拜访);

 private:
  Ref<TD_GuildMem> Friend() const;
};

String StatueName(int wLevel);

}  // namespace game
