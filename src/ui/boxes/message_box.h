// The modal question: a title, a message, and one button or two. Each button runs its callback and closes
// the box.
//
//   MessageBox::Show(title, text, [] { ... });                  // OK
//   MessageBox::Show(title, text, [] { yes }, [] { no });
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/tree/component.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

class MessageBox : public Component {
  TYPE(MessageBox, Component)
  static constexpr const char* UIPATH = "UI/MessageBox/MessageBox";
  enum class Mode { YesNo, OK };
  using Callback = std::function<void()>;

  FIELD(b_ok, Ptr<Node>);
  FIELD(b_y, Ptr<Node>);
  FIELD(b_n, Ptr<Node>);
  FIELD(title, Ptr<Text>);
  FIELD(msg, Ptr<Text>);
  FIELD(window, Ptr<Node>);
  FIELD(btnTips, Ptr<Text>);
  FIELD(黄色底板, Ptr<Node>);
  FIELD(imgae_BlockColor, Ptr<Image>);
  Callback onYes, onNo, onOk;
  Mode mode = Mode::YesNo;
  bool isFatal = false;  // nothing goes on until it is read: no new scene takes it away

  static Node* Show(const String& title, const String& msg, Callback okOnly);
  static Node* Show(const String& title, const String& msg, Callback onYes, Callback onNo,
                    const String& yesText = nullptr, const String& noText = nullptr, bool hasBtnTips = false,
                    const String& btnTips = nullptr);
  static Node* Show(const String& title, const String& msg, Mode mode, Callback onYes, Callback onNo,
                    Callback onOk, const String& yesText, const String& noText, bool hasBtnTips,
                    const String& btnTips);
  // True when the player has enough; otherwise offers the way to the shop.
  static bool Show满足钻石(int needFBMoney);
  static bool Show满足金币(int needMoney);
  static Node* Show花费钻石确认(int fbMoney, Callback onYse, Callback onNo);

  void SetData(const String& title, const String& msg, Mode mode, bool hasBtnTips, const String& btnTips);
  void ChangeButtonName(const String& Yes, const String& No);
  String OKText() const { return Caption(b_ok); }
  void SetOKText(const String& text) { SetCaption(b_ok, text); }
  String YesText() const { return Caption(b_y); }
  void SetYesText(const String& text) { SetCaption(b_y, text); }
  String NoText() const { return Caption(b_n); }
  void SetNoText(const String& text) { SetCaption(b_n, text); }
  void BlockColor();  // darkens what lies behind, and lifts the box

  ACTION(OnOKClick);
  ACTION(OnYesClick);
  ACTION(OnNoClick);
  void Close();

 private:
  static String Caption(const Ptr<Node>& button);
  static void SetCaption(const Ptr<Node>& button, const String& text);  // none leaves it
  void Answer(const Callback& callback);
};

}  // namespace game
