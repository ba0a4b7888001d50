// The latest chat on the main screen: a few lines that unfold, and open the chat box when tapped. One ticker
// asks the game server, the other hears from the chat servers.
#pragma once

#include "chat/im/im.h"
#include "engine/draw/text.h"
#include "engine/widgets/layout.h"
#include "ui/lists/list_dialog.h"
#include "ui/widgets/small_widgets.h"

namespace game {

// A panel that is low or high.
class FoldingPanel : public Component {
  TYPE(FoldingPanel, Component)
  FIELD(面板, Ptr<Node>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);
  ACTION(Button_切换_Clicked) { ChangeShow(); }
  void ChangeShow();
  void HideToMini();
  void ShowFromMini();

 protected:
  virtual bool& IsHide() = 0;
  virtual float FoldedHeight() const = 0;
  virtual float UnfoldedHeight() const = 0;

 private:
  void GoTo(float height);
  TweenHandle 切换特效;
};

class ChatChannel : public FoldingPanel {
  TYPE(ChatChannel, FoldingPanel)
  FIELD(内容, Ptr<Text>);
  static inline bool isHide = true;
  void Refresh();
  ACTION(Clicked);
  void Enabled() override { Refresh(); }
  void Frame() override;

 protected:
  bool& IsHide() override { return isHide; }
  float FoldedHeight() const override { return 110; }
  float UnfoldedHeight() const override { return 310; }

 private:
  int nextRefreshTime = 0;
};

class ChatChannel_IM : public FoldingPanel {
  TYPE(ChatChannel_IM, FoldingPanel)
  static constexpr int 显示条数 = 20;
  FIELD(listView, Ptr<ListViewDialog>);
  FIELD(textHeight, Ptr<Text>);  // a line to measure
  void Im_newMsgReceived(const Ref<IMMsg>& msg);
  ACTION(Clicked);
  ACTION(ValChanged) { canClick = false; }  // a drag of the list is no tap
  void Created() override;
  void Frame() override;
  void Destroyed() override;

  List<Ref<IMMsg>> msgs = List<Ref<IMMsg>>::NewEmpty();

 protected:
  bool& IsHide() override { return isHide; }
  float FoldedHeight() const override { return lineHeight * 3 + 12; }
  float UnfoldedHeight() const override { return lineHeight * 10 + 12; }

 private:
  void Fill();
  float lineHeight = 0;
  bool isHide = true, init = false, initHeight = false, canClick = true;
  Ptr<IM> im;
  String ownName;  // as the player's own lines show it
};

class ChatChannel_IM_ListItem : public ListRow<IMMsg> {
  TYPE(ChatChannel_IM_ListItem, ListViewItem)
  FIELD(text_文本, Ptr<Text>);
  FIELD(le, Ptr<LayoutElement>);
  void Refresh() override;
  void LateFrame() override;

 private:
  void FitHeight();
  bool once = false, l = true;  // the text is measured again when it has its final width
};

// The newest `count` of the client's messages that pass, oldest first.
List<Ref<IMMsg>> NewestMessages(int count, const std::function<bool(const IMMsg&)>& passes);

}  // namespace game
