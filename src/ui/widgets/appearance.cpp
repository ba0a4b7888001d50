/*
 * Changes the looks of nodes at run time. Fonts and translations are applied once, in Started, so
 * FontFallback::loseWord and fallbackFont must be set earlier. UIGray, UIColor and CanvasOrderAdd
 * compare state in Frame and act only after a change.
 */
#include "ui/widgets/appearance.h"

#include "core/game_util.h"
#include "core/lng.h"
#include "engine/draw/groups.h"
#include "engine/draw/text.h"
#include "engine/widgets/selectable.h"

namespace game {

REGISTER(FontFallback, "FontFallback")
REGISTER(UILang, "UILang")
REGISTER(UIGray, "UIGray")
REGISTER(UIColor, "UIColor")
REGISTER(CanvasOrderAdd, "CanvasOrderAdd")
REGISTER(UIdata, "UIdata")
REGISTER(CardManager, "CardManager")

void FontFallback::ReplaceFont(Node* root) {
  if (!loseWord) return;
  for (auto* text : root->GetAllBelow<Text>(Node::Which::All)) {
    if (text->font == "Arial") text->font = fallbackFont;
  }
}

void FontFallback::Started() {
  if (loseWord)
    ReplaceFont(&Owner());
  else
    SetEnabled(false);
}

void UILang::Started() {
  FontFallback::ReplaceFont(&Owner());
  // The text itself is the key and is overwritten by its translation, so the key is gone
  // afterwards.
  for (auto* text : Owner().GetAllBelow<Text>(Node::Which::All)) text->SetText(Lng::GetText(text->GetText()));
}

void UIGray::Frame() {
  if (!ui) {
    ui = Get<Selectable>();
    if (!ui) return;
    // The opposite of the present state makes the first frame apply the shade.
    old = !ui->interactable;
  }
  if (ui->interactable == old) return;
  old = ui->interactable;
  for (auto* graphic : Owner().GetAllBelow<Graphic>(Node::Which::All)) {
    graphic->shade = old ? Shade::Plain : Shade::Grey;
  }
}

void UIColor::Frame() {
  // Only a change of tint is passed on; tints set below in between stay until then.
  if (tint == old) return;
  old = tint;
  if (!renderers.IsNone()) {
    for (auto& graphic : renderers) {
      if (graphic) graphic->tint = tint;
    }
    return;
  }
  for (auto* graphic : Owner().GetAllBelow<Graphic>(Node::Which::All)) {
    if (graphic != this) graphic->tint = tint;
  }
}

Canvas* CanvasOrderAdd::Around() const {
  return Owner().GetAbove<Canvas>(false);
}

void CanvasOrderAdd::Frame() {
  // Without isRaised, a node with no canvas around it would match the null lastCanvas and not be
  // raised.
  if (!isRaised || lastCanvas != Around()) Raise();
}

void CanvasOrderAdd::Raise() {
  isRaised = true;
  lastCanvas = Around();
  Owner().GetOrAdd<Canvas>()->order = Canvas::OrderOf(Owner().Parent()) + orderAdd;
  if (lastCanvas) GameUtil::SetLayer(&Owner(), lastCanvas->Owner().Layer());
}

}  // namespace game
