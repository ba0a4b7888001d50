// A short scene: islanders speak to the player, a line for each tap, standing at the left or the right, or
// unseen on a black page.
//
//   Dialogue::Show("${502}欢迎来到小岛！${503|1}汪。${black}很久以前……", [] { ... });
//
// "${speaker|side}" begins a line; side 0 is left, any other right. An empty mark keeps both. Defined in
// src/tasks.
#pragma once

#include <functional>
#include <vector>

#include "core/game.h"
#include "engine/draw/image.h"
#include "engine/tree/node.h"

namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine

namespace game {

class Dialogue;

struct DialogueItem {
  DialogueItem(const String& npcId, String context, bool isLeft);
  bool IsBlack() const { return npcId == "black"; }
  int NPCId() const;

  String npcId;  // in lower case
  String context;
  bool isLeft;
};

// The page of one side.
class DialogueUI : public Component {
  TYPE(DialogueUI, Component)
  FIELD(npc, Ptr<Image>);
  FIELD(npcName, Ptr<Text>);
  FIELD(内容, Ptr<Text>);
  FIELD(点击继续, Ptr<Node>);
  int NPCId = 0;
  bool isLeft = false;

  float moveLength() const { return isLeft ? -150 : 150; }
  void SetData(const DialogueItem& line);
  void PopAnim(std::function<void()> onComplete);
  void HideAnim(std::function<void()> onComplete);

 private:
  void PictureCenter();
};

class Dialogue : public Component {
  TYPE(Dialogue, Component)
  FIELD(page_左, Ptr<DialogueUI>);
  FIELD(page_右, Ptr<DialogueUI>);
  FIELD(page_黑, Ptr<Node>);
  FIELD(内容_黑, Ptr<Text>);

  // One of the two is called: the second when the scene is taken away before its end.
  static void Show(const String& script, std::function<void()> onFinished = {},
                   std::function<void()> onTakenAway = {});
  static std::vector<DialogueItem> 解析(const String& script);
  void SetData(const String& script, std::function<void()> finished);
  bool Next();  // false after the last line
  ACTION(Clicked);
  void Destroyed() override;

 private:
  void Start(const DialogueItem& line);
  void PopUI(const DialogueItem& line);
  void Close();

  std::vector<DialogueItem> dialogueItems;
  std::function<void()> onFinished, onTakenAway;
  int curIndex = -1;
  int lastNPCId = 0;  // 0 after a black page
  bool canClick = true;
};

// A speech bubble with one message. It fades in, stays a while, and fades out by itself.
class CharacterDialog : public Component {
  TYPE(CharacterDialog, Component)
  static constexpr const char* UIPATH = "UI/Common/CharacterDialog";
  FIELD(cGroup, Ptr<CanvasGroup>);
  FIELD(msgText, Ptr<Text>);
  FIELD_SET(dlgShowTime, 5, float);
  void SetMsg(const String& msg);  // in place of the one that is shown
  void Frame() override;

 private:
  float left = 0, alpha = 0;
};

}  // namespace game
