/*
 * Opens and closes panels: copies a template below the UI root, plays the chosen transition,
 * raises the full-screen events and destroys the panel at the end. Adding runs through PopView
 * into PlayShow, removing through HideView into PlayHide. The tweened kinds record their end state
 * in the shared list of transitions, so that a new request for the same view can first finish the
 * one under way. Callbacks run when a transition ends, which for kinds without a tween is within
 * the call itself. The button helpers at the end stand apart from all this.
 */
#include "ui/panels/ui_manager.h"

#include <algorithm>
#include <vector>

#include "core/root/logic_screen.h"
#include "core/root/static_root.h"
#include "core/updater.h"
#include "engine/draw/groups.h"
#include "engine/log.h"
#include "engine/template/template.h"
#include "engine/tween/tween.h"
#include "engine/widgets/button.h"
#include "res/res2.h"
#include "ui/boxes/message_box.h"
#include "ui/effects/tweens.h"
#include "ui/panels/camera_fade.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/widgets/appearance.h"

namespace game {

REGISTER(FullScreenUI, "FullScreenUI")
namespace {

using Kind = UIManager::PopHideViewType;

// Where a panel comes from and goes to, from its place.
Vec2 ShowOffset(Kind kind) {
  float w = float(LogicScreen::width()), h = float(LogicScreen::height());
  switch (kind) {
    case Kind::上下浮动:
      return {0, -110};
    case Kind::左平移:
      return {-w, 0};
    case Kind::右平移:
      return {w, 0};
    case Kind::下平移:
      return {0, -h};
    case Kind::背包专用:
      return {0, -810};
    default:
      return {};
  }
}
// 上下浮动 keeps moving the same way: it enters from y - 110 and leaves to y + 110. The other kinds go
// back to where they came from.
Vec2 HideOffset(Kind kind) {
  return kind == Kind::上下浮动 ? Vec2{0, 110} : ShowOffset(kind);
}

// A transition under way: what its tweens end with, and what follows.
struct Transition {
  // Entries are looked up by this node; one whose view is gone is dropped when the next transition
  // is recorded.
  Ptr<Node> view;
  Ptr<CanvasGroup> group;
  // The state that EndTransition applies when the tween is cut short. For a hide it is the state
  // before the reset in `then`, not the one at rest.
  Vec2 position, scale;
  float alpha;
  std::function<void()> then;
};
// Shared by all views. PopView and HideView call EndTransition before they start, so that an old
// entry is not taken for the new one.
std::vector<Transition> transitions;

// Called by the last tween.
std::function<void()> Ending(Transition transition) {
  // Copied first, because the transition is moved into the list below.
  Ptr<Node> view = transition.view;
  std::erase_if(transitions, [](auto& each) { return !each.view; });
  transitions.push_back(std::move(transition));
  return [view] {
    auto own = std::find_if(transitions.begin(), transitions.end(),
                            [&](auto& each) { return each.view == view.Get(); });
    // No entry means that EndTransition has already run what follows; it must not run twice.
    if (own == transitions.end()) return;
    // Taken out and erased before the call: what follows may start or end other transitions, which
    // changes the vector and would make `own` invalid.
    auto then = std::move(own->then);
    transitions.erase(own);
    then();
  };
}

// A view that is shown while still hiding, or hidden while still appearing, first ends that transition at
// once: two of them would leave it switched off, or in the wrong place.
void EndTransition(Node* view) {
  auto own =
      std::find_if(transitions.begin(), transitions.end(), [=](auto& each) { return each.view == view; });
  if (own == transitions.end()) return;
  Transition cut = std::move(*own);
  transitions.erase(own);
  // The tweens stop before the end state is set, or a later step of theirs could overwrite it.
  Tween::StopAllOf(view);
  view->SetPosition(cut.position);
  view->SetScale(cut.scale);
  if (cut.group) cut.group->alpha = cut.alpha;
  // Last, as for a tween that ran to its end: a cut show still raises its event, and a cut hide
  // still resets the view and switches it off. PopView therefore activates the view only after
  // this.
  cut.then();
}

void PlayShow(Node* view, CanvasGroup* group, Kind kind, float duration, std::function<void()> then) {
  bool isScaled = kind == Kind::缩放变换小变大 || kind == Kind::缩放变换大变小;
  // Called just by the cases that tween. The scaled kinds aim at 1 instead of the present scale,
  // since 小变大 has already set 1.1 by then; Alpha变换 aims at 1 because its group stands at 0.
  auto done = [&] {
    return Ending({view, group, view->Position(), isScaled ? Vec2{1, 1} : view->Scale(),
                   kind == Kind::Alpha变换 ? 1 : group->alpha, then});
  };
  Tween tween(view, duration);
  switch (kind) {
    case Kind::Alpha变换:
      group->alpha = 0;
      FadeGroup(tween, group, 1).Then(done()).Start();
      break;
    case Kind::上下浮动:
      tween.Position(view->Position() + ShowOffset(kind), Tween::From);
      FadeGroup(tween, group, 0, Tween::From).Then(done()).Start();
      break;
    case Kind::缩放变换小变大: {
      // The place to grow to, as the tween below starts from 0.75 and ends at the scale that the
      // view has. This kind ignores `duration` and takes 0.15 + 0.4 seconds.
      view->SetScale(1.1f);
      Tween grow(view, 0.15f), settle(view, 0.4f);
      grow.Scale(0.75f, Tween::From);
      FadeGroup(grow, group, 0, Tween::From);
      Ptr<Node> target = view;
      settle.Easing(Ease::CubicOut)
          .Step([target](float t) {  // a cubic Bézier curve
            float u = 1 - t;
            // The control values are 1.1, 0.85, 1.1 and 1. It starts at the 1.1 where `grow`
            // stops, passes about 0.99 at t = 0.5 and ends at exactly 1.
            target->SetScale(1.1f * u * u * u + 3 * 0.85f * u * u * t + 3 * 1.1f * u * t * t + t * t * t);
          })
          .Then(done());
      grow.Then(settle).Start();
      break;
    }
    case Kind::左平移:
    case Kind::右平移:
    case Kind::下平移:
    case Kind::背包专用:
      tween.Position(view->Position() + ShowOffset(kind), Tween::From).Then(done()).Start();
      break;
    case Kind::缩放变换大变小:
      view->SetScale(1);
      tween.Scale(2.5f, Tween::From);
      FadeGroup(tween, group, 0, Tween::From).Then(done()).Start();
      break;
    // Nothing to play, 变黑退出变亮 included: the callback has run before PopView returns, and so before
    // AddUI hands its caller the panel.
    default:
      then();
  }
}

void PlayHide(Node* view, CanvasGroup* group, Kind kind, float duration, std::function<void()> done) {
  Ptr<Node> panel = view;
  Ptr<CanvasGroup> fade = group;
  // Wraps the end of every hide in a fixed order: put the panel back as it was, switch it off,
  // then call `done`, which may destroy it. Without the reset the next show would start from a
  // faded, scaled or shifted view.
  auto end = [panel, done](std::function<void()> reset) {
    return [panel, done, reset] {
      reset();
      panel->SetActive(false);
      if (done) done();
    };
  };
  Vec2 home = view->Position();
  Tween tween(view, duration);
  switch (kind) {
    case Kind::Alpha变换:
      group->alpha = 1;
      FadeGroup(tween, group, 0)
          .Then(Ending({view, group, home, view->Scale(), 0, end([fade] { fade->alpha = 1; })}))
          .Start();
      break;
    case Kind::缩放变换小变大:
    case Kind::缩放变换大变小:
      // Both kinds grow while they fade out, and the reset brings them back to scale 1.
      tween.Scale(kind == Kind::缩放变换小变大 ? 1.2f : 2.5f);
      FadeGroup(tween, group, 0)
          .Then(Ending({view, group, home, {1, 1}, 0, end([panel, fade] {
                          fade->alpha = 1;
                          panel->SetScale(1);
                        })}))
          .Start();
      break;
    case Kind::上下浮动:
    case Kind::左平移:
    case Kind::右平移:
    case Kind::下平移:
    case Kind::背包专用: {
      // The recorded end is home + way, because the reset subtracts `way` again. With home at y =
      // 0 and way 110 the panel ends at 110 and returns to 0, whether the tween finishes or is cut
      // short.
      Vec2 way = HideOffset(kind);
      tween.Position(home + way);
      if (kind == Kind::上下浮动) FadeGroup(tween, group, 0);
      tween
          .Then(Ending({view, group, home + way, view->Scale(), group->alpha, end([panel, fade, way, kind] {
                          panel->SetPosition(panel->Position() - way);
                          if (kind == Kind::上下浮动) fade->alpha = 1;
                        })}))
          .Start();
      break;
    }
    // Without a transition the panel is off and the callback has run before this returns.
    default:
      end([] {})();
  }
}

}  // namespace

// Attached to the root only after copying; a null copy is passed on, and the callers check for it.
Node* UIManager::_AddUI(Template& uiseed) {
  Node* panel = uiseed.Copy(nullptr);
  if (panel) panel->SetParent(StaticRoot::Instance()->gameUIRoot());
  return panel;
}

Node* UIManager::AddUI(std::string_view uipath, PopHideViewType popType, float duration,
                       Callback onComplete) {
  Ref<Template> seed = Load<Template>(Concat(uipath, ".prefab"));
  // The callback is dropped here: without a template onComplete never runs, so the caller has to
  // look at the result.
  if (!seed) {
    LogInfo("未找到UI：", uipath);
    return nullptr;
  }
  return AddUI(*seed, popType, duration, std::move(onComplete));
}

Node* UIManager::AddUI(Template& uiseed, PopHideViewType popType, float duration, Callback onComplete) {
  Node* panel = _AddUI(uiseed);
  if (panel) PopView(panel, popType, std::move(onComplete), duration);
  return panel;
}

void UIManager::PopView(Node* view, PopHideViewType kind, Callback onComplete, float duration) {
  // Comes first, since the end of a hide moves the view, resets its alpha and switches it off,
  // which would undo the steps below.
  EndTransition(view);
  FontFallback::ReplaceFont(view);
  view->SetActive(true);
  auto* group = view->GetOrAdd<CanvasGroup>();
  // HideView turns this off, so a view that is shown again needs it back.
  group->interactable = true;
  Ptr<FullScreenUI> screen = view->Get<FullScreenUI>();
  // The full-screen event waits for the end of the show, while HideView raises its counterpart at
  // the start of the hide. The screen is checked again, as it may be gone by then.
  PlayShow(view, group, kind, duration, [screen, onComplete] {
    if (screen) {
      screen->shown = true;
      OnFullScreenUIShown();
    }
    if (onComplete) onComplete();
  });
}

void UIManager::HideView(Node* view, PopHideViewType kind, Callback onComplete, float duration) {
  EndTransition(view);
  if (auto* screen = view->Get<FullScreenUI>()) {
    // Cleared before the event, so that its listeners already find this screen closed. Both happen
    // even when the view is inactive.
    screen->shown = false;
    OnFullScreenUIClose();
  }
  // An inactive view has nothing to animate, but the caller still gets its callback, at once.
  if (!view->IsActiveSelf()) {
    if (onComplete) onComplete();
    return;
  }
  auto* group = view->GetOrAdd<CanvasGroup>();
  group->interactable = false;
  // Goes to CameraFadeUI in place of PlayHide and adds no entry to the transitions. A duration of
  // 0.2 is passed on as 0.4.
  if (kind == PopHideViewType::变黑退出变亮) {
    CameraFadeUI::FadeOutIn(duration * 2, std::move(onComplete), {});
  } else {
    PlayHide(view, group, kind, duration, std::move(onComplete));
  }
}

void UIManager::RemoveUI(Node* ui, PopHideViewType hideType, float duration, Callback onComplete) {
  // Removing nothing counts as done, so a chain of callbacks goes on.
  if (!ui) {
    if (onComplete) onComplete();
    return;
  }
  Ptr<Node> panel = ui;
  HideView(
      ui, hideType,
      [panel, onComplete] {
        if (onComplete) onComplete();
        // Checked because the callback just before may have destroyed the panel itself.
        if (panel) panel->Destroy();
      },
      duration);
}

void UIManager::ClearAllUI() {
  auto panels = StaticRoot::Instance()->gameUIRoot()->Children();
  // From the panel added last to the first. RemoveUI's default kind has no tween, so each hide
  // ends within its call. Fatal message boxes stay.
  for (auto panel = panels.rbegin(); panel != panels.rend(); ++panel) {
    auto* box = (*panel)->Get<MessageBox>();
    if (!box || !box->isFatal) RemoveUI(*panel);
  }
}

Node* UIManager::AddWaittingUI() {
  return AddUI("UI/WaittingUI/WaittingUI");
}

Ref<LoadProgressOf<Ptr<Node>>> UIManager::AddUIAsync(std::string_view uipath, PopHideViewType popType,
                                                     float duration) {
  // Shared with the routine, which fills it in while the caller polls it.
  auto progress = New<LoadProgressOf<Ptr<Node>>>();
  Updater::Instance()->proxy->StartRoutine(_AddUIAsync(uipath, popType, duration, progress));
  return progress;
}

// The path is a String by value: the routine outlives the call that started it, and a view of the
// caller's text could dangle after the first wait.
Routine UIManager::_AddUIAsync(String uipath, PopHideViewType popType, float duration,
                               Ref<LoadProgressOf<Ptr<Node>>> progress) {
  co_await NextFrame();
  auto load = Res2::LoadAsync<Template>(Concat(uipath, ".prefab"));
  while (!load->IsDone()) {
    progress->SetProgress(load->Progress());
    co_await NextFrame();
  }
  Node* panel = load->obj ? _AddUI(*load->obj) : nullptr;
  if (!panel) {
    LogInfo("未找到UI：", uipath);
    // A load can end without an error and still give no panel; the plain "error" marks that case
    // as failed too.
    progress->SetDone(load->IsError() ? load->Error() : String("error"));
    co_return;
  }
  // Set before SetDone, so that whoever sees the load done also finds the panel. Done does not
  // wait for the show to end.
  progress->obj = panel;
  PopView(panel, popType, {}, duration);
  progress->SetDone();
}

Button* UIManager::AddButtonEvent(Node* trs, std::function<void(Node*)> callback) {
  auto* button = trs->Get<Button>();
  Ptr<Node> node = trs;
  // Without a Button nothing is added and null is returned. The node is held as a Ptr, so the
  // callback may be handed null if the node has gone.
  if (button) button->onClick.Add([node, callback] { callback(node.Get()); });
  return button;
}

Button* UIManager::AddButtonEvent(Node* parent, std::string_view objname,
                                  std::function<void(Node*)> callback) {
  Node* node = parent->FindDeep(objname);
  // A missing node throws, whereas a node that exists without a Button gives null.
  if (!node) throw Fault(Concat("no button \"", objname, "\" below ", parent->Name()));
  return AddButtonEvent(node, std::move(callback));
}

// Takes `trs` itself and then everything below it, depth first; nodes without a Button are passed
// over.
void UIManager::AddAllChildrenButtonEvents(Node* trs, const std::function<void(Node*)>& callback) {
  AddButtonEvent(trs, callback);
  for (Node* child : trs->Children()) AddAllChildrenButtonEvents(child, callback);
}

}  // namespace game
