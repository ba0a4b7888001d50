/*
 * Plays a sound and a short animation for a new level, then removes its own panel, so callers only
 * need Show.
 */
#include "hud/level_up.h"

#include "core/game_util.h"
#include "engine/draw/groups.h"
#include "engine/tween/tween.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(PlayerLevelUp, "PlayerLevelUp")

void PlayerLevelUp::Show() {
  UIManager::AddUI("UI/PlayerLevelUp/PlayerLevelUp");
}

// Pops in, stays a moment, and rises away.
void PlayerLevelUp::Started() {
  GameUtil::PlaySound(clip);
  Ptr<Node> panel = &Owner();
  Ptr<Node> shown = GameUtil::中国内地() ? eff : eff2;
  shown->SetActive(true);
  Ptr<CanvasGroup> group = shown->GetOrAdd<CanvasGroup>();
  Tween(shown.Get(), 0.4f).Scale(0.2f, Tween::From).Easing(Ease::BackOut).Start();
  // The first tween is over at 0.4 s; this one starts at 1.6 s and ends at 2 s, so the two never
  // pull at the node together.
  Tween(shown.Get(), 0.4f)
      .Delay(1.6f)
      .Position({0, 120}, Tween::By)
      .Step([group](float part) { group->alpha = 1 - part; })
      .Then([panel] {
        if (panel) UIManager::RemoveUI(panel.Get());
      })
      .Start();
}

}  // namespace game
