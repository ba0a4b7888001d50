// A guild's grounds: its buildings, and in the player's own guild the ways into them.
#pragma once

#include <functional>

#include "data/player/guild.h"
#include "engine/draw/text.h"
#include "engine/template/template.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class GameCmdContext;

class GuildWorldUI : public FullScreenUI {
  TYPE(GuildWorldUI, FullScreenUI)
  static constexpr const char* UI_PATH = "UI/Guild/GuildWorldUI";
  using Action = std::function<void(GameCmdContext&)>;
  // Stays inactive, like ui, until the first record has arrived.
  FIELD(world, Ptr<Node>);
  FIELD(ui, Ptr<Node>);
  // Index 0 is the layout for the own guild, 1 the one for a visitor.
  FIELD(cs是否我的公会, Ptr<ContentSwitcherUI>);
  // Shown to a visitor only while the player has no guild.
  FIELD(go按钮_申请加入, Ptr<Node>);
  FIELD(go按钮_宴会厅, Ptr<Node>);
  FIELD(go按钮_寄养所, Ptr<Node>);
  FIELD(go按钮_虚空裂痕, Ptr<Node>);
  FIELD(go按钮_神秘商店, Ptr<Node>);
  FIELD(t公会名, Ptr<Text>);
  // A title's node is hidden when the guild has no such building.
  FIELD(t虚空裂痕, Ptr<Text>);
  FIELD(t议事堂, Ptr<Text>);
  FIELD(t聚贤阁, Ptr<Text>);
  FIELD(t寄养所, Ptr<Text>);
  FIELD(t宴会厅, Ptr<Text>);
  FIELD(t神秘商店, Ptr<Text>);
  FIELD(t虚空裂痕LV, Ptr<Text>);
  FIELD(t议事堂LV, Ptr<Text>);
  FIELD(t聚贤阁LV, Ptr<Text>);
  FIELD(t寄养所LV, Ptr<Text>);
  FIELD(t宴会厅LV, Ptr<Text>);
  FIELD(t神秘商店LV, Ptr<Text>);
  FIELD(guildBuildingUpUI, Ref<Template>);
  FIELD(popMenuUI, Ref<Template>);
  FIELD(popMenuRoot, Ptr<Node>);
  FIELD(otherGuildUI, Ref<Template>);
  // The guild to show, set by Show before Started runs; it does not change afterwards.
  int gid = 0;
  // False until the own guild's record has arrived, and building taps are ignored as long as it
  // is.
  bool isMine = false;
  // The role's own guild for a member, a separate object for a visitor, and null before the first
  // answer.
  Ref<TD_Guild> data;

  static GuildWorldUI* Show(int gid);
  // Runs then after data is replaced and drawn, and drops it if the player turns out to have no
  // guild.
  void GetMyGuild(Action then = {});
  ACTION(Btn_关闭);
  ACTION(On建筑点击, Node* building);
  ACTION(On申请);
  ACTION(On公会信息);
  ACTION(On公会列表);
  // --- into the buildings ---
  ACTION(On议事堂);
  ACTION(On虚空裂痕);
  ACTION(On神秘商店);
  ACTION(On宴会厅);
  ACTION(On寄养所);
  void Started() override;
  void Frame() override;

 private:
  struct Place;  // a building in the picture
  static const Place kPlaces[];
  int ownGuild = 0;  // when it was looked at last
  void GetOtherGuild();
  void Refresh();
  void OpenMenu(const Place& place, Node* building);
  void OpenUpgrade(const char* type, std::function<void()> refreshCallback);
  void RefreshAndUpgrade(const char* type);
};

}  // namespace game
