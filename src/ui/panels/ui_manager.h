// Opens, shows, hides and removes panels. A panel is a copy of a template below the UI root; the one added
// last covers all others.
//
//   Node* panel = UIManager::AddUI("UI/Bag/Bag", UIManager::PopHideViewType::上下浮动, 0.2f);
//   UIManager::RemoveUI(panel, UIManager::PopHideViewType::上下浮动, 0.2f);
#pragma once

#include <functional>
#include <string_view>

#include "core/game.h"
#include "engine/object/handler.h"
#include "engine/tree/node.h"
#include "res/load_progress.h"

namespace engine {
class Button;
class Template;
}  // namespace engine

namespace game {

class UIManager {
 public:
  enum class PopHideViewType {
    无变换,
    Alpha变换,
    上下浮动,
    缩放变换小变大,
    变黑退出变亮,
    左平移,
    右平移,
    下平移,
    背包专用,
    缩放变换大变小
  };
  using Callback = std::function<void()>;

  // The panel at once, while its show goes on; none when there is no such template.
  static Node* AddUI(std::string_view uipath, PopHideViewType popType = PopHideViewType::无变换,
                     float duration = 0.2f, Callback onComplete = {});
  static Node* AddUI(Template& uiseed, PopHideViewType popType = PopHideViewType::无变换,
                     float duration = 0.2f, Callback onComplete = {});
  static Ref<LoadProgressOf<Ptr<Node>>> AddUIAsync(std::string_view uipath,
                                                   PopHideViewType popType = PopHideViewType::无变换,
                                                   float duration = 0.2f);
  static void PopView(Node* view, PopHideViewType popHideViewType, Callback onComplete = {},
                      float duration = 0.2f);
  static void HideView(Node* view, PopHideViewType popHideViewType, Callback onComplete = {},
                       float duration = 0.2f);
  // The callback runs before the panel is destroyed.
  static void RemoveUI(Node* ui, PopHideViewType hideType = PopHideViewType::无变换, float duration = 0.2f,
                       Callback onComplete = {});
  static void ClearAllUI();
  static Node* AddWaittingUI();

  static Button* AddButtonEvent(Node* trs, std::function<void(Node*)> callback);
  static Button* AddButtonEvent(Node* parent, std::string_view objname, std::function<void(Node*)> callback);
  static void AddAllChildrenButtonEvents(Node* trs, const std::function<void(Node*)>& callback);

  static inline Event<> OnFullScreenUIShown;
  static inline Event<> OnFullScreenUIClose;

 private:
  static Node* _AddUI(Template& uiseed);
  static Routine _AddUIAsync(String uipath, PopHideViewType popType, float duration,
                             Ref<LoadProgressOf<Ptr<Node>>> progress);
};

}  // namespace game
