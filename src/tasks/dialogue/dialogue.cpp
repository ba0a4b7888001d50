/*
 * Plays a conversation written as one script. The script is cut into lines, and each tap brings
 * the next: the former speaker slides out, then the new page is filled and slides in. canClick is
 * false during these slides, so a tap can't start a second one. The scene ends either through
 * Close, which reports that it was finished, or by being destroyed from outside, which reports
 * that it was taken away.
 */
#include "ui/dialogue.h"

#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/pet_order.h"
#include "engine/draw/text.h"
#include "ui/panels/ui_manager.h"
#include "village/editing/move.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(Dialogue, "Dialogue")

using Hide = UIManager::PopHideViewType;

// --- the script ---

DialogueItem::DialogueItem(const String& speaker, String text, bool left)
    : npcId(ToLower(speaker)), context(std::move(text)), isLeft(left) {}

int DialogueItem::NPCId() const {
  return ParseInt(npcId).value_or(0);
}

std::vector<DialogueItem> Dialogue::解析(const String& script) {
  std::vector<DialogueItem> lines;
  std::string_view text = script, speaker;
  bool isLeft = true;
  // A mark reads ${speaker|side} and its text runs up to the next mark. Text before the first mark
  // is dropped, and a mark without a closing brace ends the reading.
  for (size_t mark = text.find("${"); mark != text.npos;) {
    size_t end = text.find('}', mark);
    if (end == text.npos) break;
    std::string_view inside = text.substr(mark + 2, end - mark - 2);
    // An empty mark keeps the speaker and side of the line before: ${12|1}Hello${}Bye gives two
    // lines of speaker 12, both on the right. A side that is absent, 0 or not a number means left.
    if (!inside.empty()) {
      auto parts = Split(inside, '|');
      speaker = parts[0];
      isLeft = parts.size() < 2 || ParseInt(parts[1]).value_or(0) == 0;
    }
    mark = text.find("${", end);
    // After the last mark, mark is npos and the length becomes huge; substr cuts it to the rest of
    // the script.
    String said = GameUtil::ReplaceNameInText(String(text.substr(end + 1, mark - end - 1)), true, "ffff00");
    lines.emplace_back(String(speaker), GameUtil::AdjustOldTextWithColor(said), isLeft);
  }
  return lines;
}

// --- the scene ---

void Dialogue::Show(const String& script, std::function<void()> onFinished,
                    std::function<void()> onTakenAway) {
  auto* scene = UIManager::AddUI("UI/Dialogue/Dialogue", Hide::无变换, 0.2f)->Get<Dialogue>();
  scene->onTakenAway = std::move(onTakenAway);
  scene->SetData(script, std::move(onFinished));
}

void Dialogue::SetData(const String& script, std::function<void()> finished) {
  onFinished = std::move(finished);
  // A building being moved, an open menu or a drag must not go on beneath the scene.
  Effect_BuildingMove::MoveCancel(false);
  PopMenu::Hide(false);
  if (FarmWorldView::instance) FarmWorldView::instance->StopDrag();
  dialogueItems = 解析(script);
  Next();
}

bool Dialogue::Next() {
  // A tap that comes too early still answers true, because Clicked takes false for the end of the
  // script.
  if (!canClick) return true;
  if (++curIndex >= int(dialogueItems.size())) return false;
  Start(dialogueItems[size_t(curIndex)]);
  return true;
}

void Dialogue::Clicked() {
  if (!Next()) Close();
}

void Dialogue::Start(const DialogueItem& line) {
  page_黑->SetActive(false);
  canClick = false;
  bool isSame = !line.IsBlack() && lastNPCId == line.NPCId();
  DialogueUI* before = page_左->Owner().IsActive()   ? page_左.Get()
                       : page_右->Owner().IsActive() ? page_右.Get()
                                                     : nullptr;
  // With the same speaker, or no page on view, there is nothing to slide out.
  if (isSame || !before) return PopUI(line);
  // The line is a reference into dialogueItems, so that list must not change until the slide is
  // over.
  before->HideAnim([this, &line] { PopUI(line); });
}

void Dialogue::PopUI(const DialogueItem& line) {
  if (line.IsBlack()) {
    page_黑->SetActive(true);
    内容_黑->SetText(line.context);
    // Forgets the speaker, so that a numbered one who returns after a black page slides in again.
    lastNPCId = 0;
    canClick = true;
    return;
  }
  DialogueUI& page = line.isLeft ? *page_左 : *page_右;
  (line.isLeft ? page_右 : page_左)->Owner().SetActive(false);
  page.Owner().SetActive(true);
  page.SetData(line);
  // The same speaker goes on without a slide, so taps are taken at once.
  if (lastNPCId == line.NPCId()) {
    canClick = true;
  } else {
    page.PopAnim([this] { canClick = true; });
  }
  lastNPCId = line.NPCId();
}

void Dialogue::Destroyed() {
  if (onTakenAway) onTakenAway();
}

void Dialogue::Close() {
  canClick = false;  // the panel takes taps while it fades
  // Cleared before the panel goes, or Destroyed would also report a finished scene as taken away.
  onTakenAway = {};
  // The callback is moved out before it runs, so a second Close can't run it again.
  if (auto finished = std::exchange(onFinished, {})) finished();
  UIManager::RemoveUI(&Owner(), Hide::Alpha变换, 0.2f);
}

}  // namespace game
