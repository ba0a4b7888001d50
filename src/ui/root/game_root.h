// Stands in every scene: fades the screen in and opens the scene's first panel.
#pragma once

#include "core/game.h"
#include "engine/template/template.h"
#include "engine/tree/component.h"

namespace game {

class GameRoot : public Component {
  TYPE(GameRoot, Component)
  enum class SceneType { None, Login, Village, Fight, Map, Mine, TreasureMap, RoleSkill };
  FIELD(sceneType, SceneType);
  FIELD(uiSeed, Ref<Template>);  // the panel of a scene without a type
  static inline Ptr<GameRoot> instance;
  void Started() override;
};
bool ParseValue(GameRoot::SceneType& out, std::string_view text);  // by name

// Asks before the back key ends the game.
class QuitGame : public Component {
  TYPE(QuitGame, Component)
  void Frame() override;

 private:
  static bool ChannelAsks();              // a channel with a dialog of its own for leaving has shown it
  bool pop() const { return !question; }  // no question is open
  Ptr<Node> question;
};

}  // namespace game
