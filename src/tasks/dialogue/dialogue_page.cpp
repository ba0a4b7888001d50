/*
 * One side of the dialogue scene: a portrait, a name and the words. SetData fills the page and
 * puts the portrait in its place, from which the two slides then start.
 */
#include "core/main_data.h"
#include "engine/draw/text.h"
#include "engine/tween/tween.h"
#include "res/res2.h"
#include "ui/dialogue.h"

namespace game {

REGISTER(DialogueUI, "DialogueUI")

static constexpr float kSlideSeconds = 0.2f;

void DialogueUI::SetData(const DialogueItem& line) {
  isLeft = line.isLeft;
  NPCId = line.NPCId();
  npc->SetPicture(Res2::Load<Sprite>(Concat("UI/NPC/", NPCId, ".png")));
  npcName->SetText(MainData::GetIdentifyName(NPCId));
  内容->SetText(line.context);
  PictureCenter();
}

// The outer edge of a narrow portrait stays where a wide one has it.
void DialogueUI::PictureCenter() {
  constexpr float kWide = 380;
  constexpr int kLeansIn = 503;
  npc->SetNativeSize();
  float width = npc->Owner().Size().x, x = NPCId == kLeansIn ? 125 : 0;
  // A portrait 300 wide gets 150 - 190 = -40, thus -40 on the left page and 40 on the right. For
  // narrow portraits this replaces the special shift.
  if (width < kWide) x = width / 2 - kWide / 2;
  npc->Owner().SetPosition({isLeft ? x : -x, 0});
}

void DialogueUI::PopAnim(std::function<void()> onComplete) {
  Node& portrait = npc->Owner();
  // The slide ends where SetData put the portrait, so SetData must run first.
  Vec2 home = portrait.Position();
  portrait.SetPosition(home + Vec2{moveLength(), 0});
  Tween(&portrait, kSlideSeconds).Position(home).Then(std::move(onComplete)).Start();
}

void DialogueUI::HideAnim(std::function<void()> onComplete) {
  Tween(&npc->Owner(), kSlideSeconds)
      .Position({moveLength(), 0}, Tween::By)
      .Then([page = Ptr<Node>(&Owner()), onComplete] {
        // The page may be gone when the slide ends; onComplete runs all the same.
        if (page) page->SetActive(false);
        onComplete();
      })
      .Start();
}

}  // namespace game
