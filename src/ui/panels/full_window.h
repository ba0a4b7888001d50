// The stack of windows that take the whole screen. While the screen is black, opening one hides all other
// panels, and going back puts them back as they were.
#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "core/game.h"
#include "engine/tree/node.h"

namespace game {

class CameraFadeUI;

class FullWindowManager {
 public:
  using Callback = std::function<void()>;
  static FullWindowManager* Instence();

  // The window, switched off until full black. It gets the buttons that are asked for.
  Node* Create(std::string_view name, bool needBack, Callback help, bool needClose);
  // The same for a template that may have to be fetched first; without buttons of its own.
  void CreateAsync(const String& name, std::function<void(Node*)> loadDone = {});
  // Closes the top window, after asking it.
  void Back();
  void BackImmediately();
  // Closes all, after asking the top one.
  void Close();
  void CloseImmediately();
  // Without asking.
  void DoBack();
  void DoBackImmediately();
  void DoClose();

  // These take windows away and leave their records: the next Back drops them too.
  void Clear();
  void RemoveAll(const Type& component);
  void RemoveAll(const std::function<bool(Node*)>& match);
  void Pop();  // drops the top record and touches no panel
  bool Contains(const Node* window) const;
  Node* Top() const;  // none on the player's island
  int Count() const { return int(windowInfos.size()); }

 private:
  struct PreWindowInfo {
    Ptr<Node> preWindow;
    bool isActived;
  };
  struct WindowInfo {
    Ptr<Node> window;         // none while it is being fetched
    Ptr<CameraFadeUI> cover;  // what hides that
    Ptr<CameraFadeUI> leave;  // until black, when it goes back
    std::vector<PreWindowInfo> preWindowInfos;
  };
  void HideOthers(WindowInfo& info, const std::function<bool(Node*)>& leavesOut);
  static void CoverAgain();
  void AskTop(Callback goOn);
  void PopTop();
  void FinishAsync(Node* window, Ptr<CameraFadeUI> cover, const std::function<void(Node*)>& loadDone);

  std::vector<WindowInfo> windowInfos;  // the last one is the top
};

// For panels that lead on from island to island. If the window below such a panel has gone while the panel
// was covered, it isn't shown again: the player finds at home what he left there, not one panel more from
// each island. A panel that stays open while its window closes belongs to the next window from then on.
class GoesWithWindow : public Component {
  TYPE(GoesWithWindow, Component)
  void Enabled() override;
  void Disabled() override { Note(); }

 private:
  void Note();
  Ptr<Node> window;  // over which it was seen last
  bool liesOnWindow = false;
};

// The buttons of a window. Show puts a copy of its template below the parent.
class FullWindowBack : public Component {
  TYPE(FullWindowBack, Component)
  static void Show(Node* parent);
  ACTION(Clicked);
};
class FullWindowClose : public Component {
  TYPE(FullWindowClose, Component)
  static void Show(Node* parent);
  ACTION(Clicked);
};
class FullWindowHelp : public Component {
  TYPE(FullWindowHelp, Component)
  static void Show(Node* parent, std::function<void()> help);
  void SetData(std::function<void()> callback) { help = std::move(callback); }
  ACTION(Clicked);

 private:
  std::function<void()> help;
};

}  // namespace game
