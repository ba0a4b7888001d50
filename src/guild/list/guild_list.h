// The server's guilds by rank: to search, look at, apply to, and to found a new one.
#pragma once

#include "data/player/guild.h"
#include "engine/draw/text.h"
#include "engine/template/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/input_field.h"
#include "ui/lists/grid_page_view.h"

namespace game {

class GuildListItemUI;

class GuildListUI : public Component {
  TYPE(GuildListUI, Component)
  static constexpr const char* UI_PATH = "UI/Guild/GuildListUI";
  FIELD(grid, Ptr<GridPageView>);
  FIELD(tx页数, Ptr<Text>);
  FIELD(前, Ptr<Button>);
  FIELD(后, Ptr<Button>);
  FIELD(otherGuildUI, Ref<Template>);
  FIELD(go创建公会, Ptr<Node>);
  int curPage = 0, maxPage = 0;
  List<Ref<TD_Guild>> guilds = List<Ref<TD_Guild>>::NewEmpty();
  FIELD(inputField, Ptr<InputField>);
  FIELD(createUI, Ptr<Node>);
  FIELD(创建公会名称, Ptr<InputField>);
  FIELD(创建公会说明, Ptr<Text>);

  static GuildListUI* Show();
  String 搜索名称();  // trims the field first; none when empty
  void Set搜索名称(const String& name) { inputField->SetText(name); }
  static bool IsValidity(const String& text);  // tells the player what is wrong with a guild's name
  void ShowPage(int page);
  ACTION(Btn_关闭);
  ACTION(Btn_查找);
  ACTION(On上一页);
  ACTION(On下一页);
  ACTION(On查看, GuildListItemUI* row);
  ACTION(On申请, GuildListItemUI* row);
  ACTION(On创建公会);
  ACTION(Btn_关闭创建界面);
  ACTION(Btn_创建公会OK);
  void Started() override;
  void Frame() override;

 private:
  bool hasGuild = false;  // as it was drawn
};

class GuildListItemUI : public ListRow<TD_Guild> {
  TYPE(GuildListItemUI, ListViewItem)
  FIELD(txName, Ptr<Text>);
  FIELD(txLv, Ptr<Text>);
  FIELD(tx排名, Ptr<Text>);
  FIELD(tx会长, Ptr<Text>);
  FIELD(tx人数, Ptr<Text>);
  FIELD(go申请, Ptr<Node>);  // for players without a guild
  const Ref<TD_Guild>& Guild() const { return data; }
  void Refresh() override;
};

}  // namespace game
