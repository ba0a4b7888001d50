// Components that adapt the looks of a template at run time.
#pragma once

#include "core/game.h"
#include "engine/draw/graphic.h"

namespace engine {
class Canvas;
class Selectable;
}  // namespace engine

namespace game {

// Swaps the font that has no Chinese letters for one that has, on devices set to Chinese.
class FontFallback : public Component {
  TYPE(FontFallback, Component)
  static inline bool loseWord = false;
  static inline String fallbackFont;
  static void ReplaceFont(Node* root);
  void Started() override;
};

// Translates the texts of a template, which hold keys.
class UILang : public Component {
  TYPE(UILang, Component)
  void Started() override;
};

// Grey while the widget on its node does not answer.
class UIGray : public Component {
  TYPE(UIGray, Component)
  void Frame() override;

 private:
  Ptr<Selectable> ui;
  bool old = false;
};

// Passes the tint that a button gives to this graphic on to everything below, or to the ones it names.
class UIColor : public Graphic {
  TYPE(UIColor, Graphic)
  FIELD(renderers, List<Ptr<Graphic>>);
  void Frame() override;

 private:
  Colour old;
};

// Lifts its node above the canvas around it, even after it has moved to another one.
class CanvasOrderAdd : public Component {
  TYPE(CanvasOrderAdd, Component)
  FIELD_SET(orderAdd, 1, int);
  void Frame() override;
  void Raise();

 private:
  Canvas* Around() const;
  Ptr<Canvas> lastCanvas;
  bool isRaised = false;
};

// Holds one data object for whoever placed it.
class UIdata : public Component {
  TYPE(UIdata, Component)
  Ref<Object> obj;
};

class CardManager : public Component {
  TYPE(CardManager, Component)
  virtual void SetData(Object* obj) { data = obj; }
  virtual void Interactable(bool) {}
  Object* GetObjData() const { return data.Get(); }

 protected:
  Ref<Object> data;
};

}  // namespace game
