/*
 * Keeps a stack of full-screen windows, each with a record of the panels it covers and whether
 * they were on. Opening waits for a black cover, records and switches off the other panels, and
 * pushes the record; going back pops it, removes the window and restores those panels. The public
 * ways to close differ in whether they ask the top window first and whether they fade, but all end
 * in PopTop. GoesWithWindow panels read the same stack whenever they are switched on or off, so
 * the order of pushing, popping and switching matters.
 */
#include "ui/panels/full_window.h"

#include <algorithm>

#include "core/root/static_root.h"
#include "engine/log.h"
#include "engine/template/template.h"
#include "platform/device.h"
#include "res/res2.h"
#include "ui/boxes/tooltip.h"
#include "ui/panels/camera_fade.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/panels/ui_manager.h"
#include "ui/panels/waiting_ui.h"

namespace game {

REGISTER(GoesWithWindow, "GoesWithWindow")
REGISTER(FullWindowBack, "FullWindowBack")
REGISTER(FullWindowClose, "FullWindowClose")
REGISTER(FullWindowHelp, "FullWindowHelp")

constexpr float kFade = 0.4f;  // to black and back

namespace {

// A phone with little memory gives back what nobody uses.
void CleanUp() {
  // With 512 MB or less both steps run, with up to 1024 only the second, and above that neither.
  int memory = platform::Device::Instance().memoryMB;
  if (memory <= 512) ForgetResources();
  if (memory <= 1024) Res2::GC();
}

// The tutorial's mask and the dialogues belong to later rooms, so they are recognised by class name.
bool Has(Node* node, std::initializer_list<std::string_view> classes) {
  for (Component* component : node->Components()) {
    for (std::string_view name : classes) {
      // A name without a registered class finds no type and simply matches nothing.
      const Type* type = Type::Find(name);
      if (type && component->GetType().IsA(*type)) return true;
    }
  }
  return false;
}

}  // namespace

FullWindowManager* FullWindowManager::Instence() {
  // Lives until the program ends, so the callbacks of fades and loads can hold a plain pointer to
  // it.
  static FullWindowManager instance;
  return &instance;
}

// Only takes notes; the callers do the switching off. Panels that are already off are recorded as
// well, so that going back doesn't turn them on.
void FullWindowManager::HideOthers(WindowInfo& info, const std::function<bool(Node*)>& leavesOut) {
  for (Node* panel : StaticRoot::Instance()->gameUIRoot()->Children()) {
    if (panel->Get<WaittingUI>() || leavesOut(panel)) continue;
    info.preWindowInfos.push_back({panel, panel->IsActiveSelf()});
  }
}

// Keeps the player waiting for an answer when a window has opened.
void FullWindowManager::CoverAgain() {
  auto panels = StaticRoot::Instance()->gameUIRoot()->Children();
  for (Node* panel : panels) {
    if (panel->Get<WaittingUI>()) panel->MoveToFront();
  }
}

// The window exists at once, but its record joins the stack only at full black; until then Count,
// Top and Contains don't know it.
Node* FullWindowManager::Create(std::string_view name, bool needBack, Callback help, bool needClose) {
  Node* window = UIManager::AddUI(name);
  if (!window) return nullptr;
  window->SetActive(false);
  Ptr<Node> handle = window;
  CameraFadeUI::FadeOutIn(kFade,
                          [this, handle, needBack, help, needClose] {
                            if (!handle) return;  // its scene ended meanwhile
                            WindowInfo info{handle, {}, {}, {}};
                            HideOthers(info,
                                       [](Node* panel) { return Has(panel, {"GuideMask", "MessageBox"}); });
                            for (auto& other : info.preWindowInfos) {
                              // The cover is recorded but stays on, since it still has to fade
                              // back in.
                              if (other.preWindow && !(other.preWindow->Name() == "CameraFadeUI"))
                                other.preWindow->SetActive(false);
                            }
                            CleanUp();
                            if (needBack) FullWindowBack::Show(handle.Get());
                            if (help) FullWindowHelp::Show(handle.Get(), help);
                            if (needClose) FullWindowClose::Show(handle.Get());
                            // Pushed after the others were switched off: a GoesWithWindow panel
                            // among them notes the top window at that moment, and must note the
                            // one it lay on. Had it noted the new one, it would destroy itself
                            // when the player comes back.
                            windowInfos.push_back(std::move(info));
                            handle->SetActive(true);
                            CoverAgain();
                          },
                          {});
  return window;
}

void FullWindowManager::CreateAsync(const String& name, std::function<void(Node*)> loadDone) {
  // The cover calls back later than this returns, so its handle is filled in by then.
  auto cover = std::make_shared<Ptr<CameraFadeUI>>();
  *cover = CameraFadeUI::FadeOut(
      kFade / 2,
      [this, cover, name, loadDone] {
        // The record goes on the stack before the window has arrived, so that the player can
        // already go back; its cover is the key by which FinishAsync finds it again.
        WindowInfo info;
        info.cover = *cover;
        HideOthers(info, [](Node* panel) {
          return Has(panel, {"GuideMask", "CameraFadeUI", "Dialogue", "MessageBox"});
        });
        for (auto& other : info.preWindowInfos) {
          if (other.preWindow) other.preWindow->SetActive(false);  // it may have ended with one before it
        }
        windowInfos.push_back(std::move(info));
        CleanUp();
        auto progress = UIManager::AddUIAsync(name);
        progress->onComplete = [this, cover, loadDone](LoadProgress& done) {
          FinishAsync(static_cast<LoadProgressOf<Ptr<Node>>&>(done).obj.Get(), *cover, loadDone);
        };
      },
      false);
}

void FullWindowManager::FinishAsync(Node* window, Ptr<CameraFadeUI> cover,
                                    const std::function<void(Node*)>& loadDone) {
  // Records made by Create have no cover, and an empty handle would equal theirs; hence the test
  // of the cover first.
  auto info = std::find_if(windowInfos.begin(), windowInfos.end(),
                           [&](WindowInfo& each) { return cover && each.cover == cover; });
  bool isWanted = info != windowInfos.end();  // it may have been closed, or its scene left, meanwhile
  if (isWanted) info->window = window;
  if (window && !isWanted) window->Destroy();
  CoverAgain();
  // Called while the screen is still black, so the window can be filled unseen. The callback may
  // open or close windows, so the iterator must not be used after it.
  if (window && isWanted && loadDone) loadDone(window);
  if (cover) cover->Setup(1, 0, kFade / 2, {}, 0, true);
  // Nothing came, so the record is taken back and the hidden panels return.
  if (!window && isWanted) DoBack();
}

// Does nothing on an empty stack. A window without a FullScreenUI, or one still being fetched,
// can't object, so goOn runs at once; otherwise it runs whenever the answer is false.
void FullWindowManager::AskTop(Callback goOn) {
  if (windowInfos.empty()) return;
  Node* window = windowInfos.back().window.Get();
  auto* screen = window ? window->Get<FullScreenUI>() : nullptr;
  if (!screen) return goOn();
  screen->OnClosing([goOn](bool cancel) {
    if (!cancel) goOn();
  });
}

// A bubble tells about something on the window.
static void CloseTooltips() {
  auto panels = StaticRoot::Instance()->gameUIRoot()->Children();
  for (Node* panel : panels) {
    if (panel->Get<Tooltip>() && panel->IsActiveSelf()) panel->Destroy();
  }
}

// Needs a record on the stack; the callers check that.
void FullWindowManager::PopTop() {
  CloseTooltips();
  // Off the stack before any panel is switched on, because GoesWithWindow panels look at Top as
  // they come back and should find the window below.
  WindowInfo top = std::move(windowInfos.back());
  windowInfos.pop_back();
  UIManager::RemoveUI(top.window.Get());
  // After the removal, so that what only this window used can be given back.
  CleanUp();
  for (auto& other : top.preWindowInfos) {
    if (other.preWindow) other.preWindow->SetActive(other.isActived);
  }
}

void FullWindowManager::DoBackImmediately() {
  if (windowInfos.empty()) return;
  // Goes on through records whose window is gone: with A, a lost B and C on top, one step back
  // drops C and B and stops at A.
  do {
    PopTop();
  } while (!windowInfos.empty() && !windowInfos.back().window);
}

// Once is enough: something may close the window that the player has just left.
void FullWindowManager::DoBack() {
  if (windowInfos.empty() || windowInfos.back().leave) return;
  windowInfos.back().leave = CameraFadeUI::FadeOutIn(kFade, [this] { DoBackImmediately(); }, {});
}

// Records go from the top down, so the lowest one has the last word: a panel that the first window
// hid is off in the later records and on in the first.
void FullWindowManager::DoClose() {
  CameraFadeUI::FadeOutIn(kFade,
                          [this] {
                            while (!windowInfos.empty()) PopTop();
                          },
                          {});
}

void FullWindowManager::Back() {
  AskTop([this] { DoBack(); });
}
void FullWindowManager::BackImmediately() {
  AskTop([this] { DoBackImmediately(); });
}
void FullWindowManager::Close() {
  AskTop([this] { DoClose(); });
}
void FullWindowManager::CloseImmediately() {
  AskTop([this] {
    while (!windowInfos.empty()) PopTop();
  });
}

void FullWindowManager::Clear() {
  for (auto info = windowInfos.rbegin(); info != windowInfos.rend(); ++info)
    UIManager::RemoveUI(info->window.Get());
}

void FullWindowManager::RemoveAll(const std::function<bool(Node*)>& match) {
  for (auto info = windowInfos.rbegin(); info != windowInfos.rend(); ++info) {
    if (info->window && match(info->window.Get())) info->window->Destroy();
  }
}

void FullWindowManager::RemoveAll(const Type& component) {
  RemoveAll([&](Node* window) {
    for (Component* part : window->Components()) {
      if (part->GetType().IsA(component)) return true;
    }
    return false;
  });
}

// The panels that the window hid stay off, as their remembered states go with the record.
void FullWindowManager::Pop() {
  if (!windowInfos.empty()) windowInfos.pop_back();
}

bool FullWindowManager::Contains(const Node* window) const {
  for (auto& info : windowInfos) {
    // A window still being fetched has an empty handle, which must not count as a match for null.
    if (window && info.window == window) return true;
  }
  return false;
}

// None can also mean that the top window is still being fetched or was taken away; Count tells
// these from an empty stack.
Node* FullWindowManager::Top() const {
  return windowInfos.empty() ? nullptr : windowInfos.back().window.Get();
}

void GoesWithWindow::Enabled() {
  // The flag is needed because an empty handle alone doesn't tell a lost window from a panel that
  // never lay on one.
  if (liesOnWindow && !window) return Owner().Destroy();
  Note();
}

void GoesWithWindow::Note() {
  auto* windows = FullWindowManager::Instence();
  if (windows->Count() > 0 && !windows->Top()) return;  // taken away for one that is about to come
  window = windows->Top();
  liesOnWindow = bool(window);
}

// --- the buttons ---

static Node* ShowPart(std::string_view path, Node* parent) {
  // A missing template costs the window only this button; callers must be ready for null.
  Ref<Template> seed = Load<Template>(path);
  Node* part = seed ? seed->Copy(parent) : nullptr;
  if (!part) LogError("a window goes without ", path);
  return part;
}

void FullWindowBack::Show(Node* parent) {
  ShowPart("UI/FullWindow/FullWindowBack.prefab", parent);
}
void FullWindowBack::Clicked() {
  FullWindowManager::Instence()->Back();
}

void FullWindowClose::Show(Node* parent) {
  ShowPart("UI/FullWindow/FullWindowClose.prefab", parent);
}
void FullWindowClose::Clicked() {
  FullWindowManager::Instence()->Close();
}

void FullWindowHelp::Show(Node* parent, std::function<void()> help) {
  Node* part = ShowPart("UI/FullWindow/FullWindowHelp.prefab", parent);
  if (part) part->Get<FullWindowHelp>()->SetData(std::move(help));
}
void FullWindowHelp::Clicked() {
  // Runs a copy, as the callback may close this window and the stored function with it.
  auto callback = help;
  if (callback) callback();
}

}  // namespace game
