/*
 * Starts a scene and guards the way out of the game. GameRoot lifts the cover, makes itself the
 * current instance and opens the panel that belongs to the scene's type. QuitGame watches the back
 * key each frame and asks the window to close only after the player agrees.
 */
#include "ui/root/game_root.h"

#include "core/lng.h"
#include "core/root/static_root.h"
#include "engine/draw/window.h"
#include "engine/input/input.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/camera_fade.h"
#include "ui/panels/ui_manager.h"

namespace game {

// In the order of SceneType, since ParseValue casts the index; a new type needs its name here and
// a higher bound in the loop.
static constexpr const char* kSceneTypes[] = {"None", "Login", "Village",     "Fight",
                                              "Map",  "Mine",  "TreasureMap", "RoleSkill"};

bool ParseValue(GameRoot::SceneType& out, std::string_view text) {
  for (int i = 0; i < 8; ++i) {
    if (text == kSceneTypes[i]) return out = GameRoot::SceneType(i), true;
  }
  return false;
}

REGISTER(GameRoot, "GameRoot")
REGISTER(QuitGame, "QuitGame")

static const char* FirstPanel(GameRoot::SceneType type) {
  switch (type) {
    case GameRoot::SceneType::Login:
      return "UI/LoginUI/LoginUI";
    case GameRoot::SceneType::Fight:
      return "UI/Fight/FightUI";
    case GameRoot::SceneType::Mine:
      return "UI/Mine/MineUI";
    case GameRoot::SceneType::TreasureMap:
      return "UI/TreasureMap/Prefab/SubScreen_TreasureMap";
    case GameRoot::SceneType::RoleSkill:
      return "UI/RolSkill/Prefab/SubScreen_RoleSkill";
    default:
      return nullptr;
  }
}

void GameRoot::Started() {
  if (auto* cover = StaticRoot::Instance()->root()->GetBelow<CameraFadeUI>()) {
    cover->Setup(1, 0, 0.2f, {}, 0, true);
  }
  instance = this;
  // Only None gets as far as uiSeed: Village and Map open nothing here, even with uiSeed set.
  if (const char* panel = FirstPanel(sceneType))
    UIManager::AddUI(panel);
  else if (sceneType != SceneType::Village && sceneType != SceneType::Map && uiSeed)
    UIManager::AddUI(*uiSeed);
}

void QuitGame::Frame() {
  // ChannelAsks comes last, since it may open a dialog and must run only on a key press with no
  // question open.
  if (!pop() || !Input::KeyWentDown(kKeyBack) || ChannelAsks()) return;
  question = MessageBox::Show(Lng::GetText("UI.退出游戏"), Lng::GetText("UI.退出游戏提示"),
                              [] { Window::AskToClose(); }, {});
  if (question) question->Get<MessageBox>()->BlockColor();
}

}  // namespace game
