// A short notice that slides in, stays a while and slides out. A tap ends it early; only one is shown. When
// one box replaces another, what follows the first waits until the second has had its time. Nobody reads more
// than twelve letters in the time that Notice gives.
//
//   InfoBox::Notice(Lng::GetText("Main.功能尚未开启"));
#pragma once

#include <deque>
#include <functional>

#include "core/game.h"
#include "engine/tree/component.h"
#include "engine/tween/tween.h"

namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine

namespace game {

class ImageGroupUI;
class SoundEffectGroup;

class InfoBox : public Component {
  TYPE(InfoBox, Component)
  static constexpr const char* UIPATH = "UI/InfoBox/InfoBox";
  enum class BgColor { 黑, 红 };
  enum class Icon { 信息, 正确, 精灵球, 金钱, 食物, 钻石, 体力, 经验, 声望, 魔晶, 宝石结晶 };
  enum class Sound { 无 = -1, 错误 = 0 };
  using Callback = std::function<void()>;

  FIELD(bg, Ptr<ImageGroupUI>);
  FIELD(icon, Ptr<ImageGroupUI>);
  FIELD(info, Ptr<Text>);
  FIELD(soudEffect, Ptr<SoundEffectGroup>);
  FIELD(block, Ptr<Node>);

  static InfoBox* Show(const String& text, float showTime, BgColor bgColor = BgColor::黑,
                       Icon icon = Icon::信息, Sound sound = Sound::无, Callback complete = {},
                       bool isMode = false);
  // The usual one: 1.2 s on black, without sound.
  static InfoBox* Notice(const String& text) { return Show(text, 1.2f); }
  static InfoBox* Refuse(const String& text) {  // with the sound of a mistake
    return Show(text, 1, BgColor::黑, Icon::信息, Sound::错误);
  }

  void SetData(const String& text, float showTime, BgColor bgColor, Icon icon, Sound sound, Callback complete,
               bool isMode);
  void Destroyed() override;
  ACTION(InputDown);
  void PopOutNow();
  void PopOutTween(float dtime);

 private:
  void Centre();  // text and icon side by side
  void PlayChain(float showTime);
  void Complete();

  static Ptr<InfoBox> last;
  static bool isFollowing;            // the callback of a replaced box runs
  static std::deque<Callback> later;  // what it wanted to show
  Callback complete;
  bool isComplete = false, running = false, isReplaced = false;
  Ptr<CanvasGroup> cg;
};

// Several notices one after the other, then the callback.
class Action_ShowInfos : public Object {
 public:
  static void Run(const List<String>& infos, std::function<void()> callback_done, bool isMode);

 private:
  void Finish();
  List<String> infos;  // the caller's own list; what was shown is taken from it
  std::function<void()> callback_done;
  bool isMode = false;
};

}  // namespace game
