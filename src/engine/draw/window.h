// The window, or none: without a display everything is drawn into memory, and nobody else asks which it is.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/draw/sprite.h"
#include "engine/geometry.h"

namespace engine {

class Node;

struct Pixels {
  int width = 0, height = 0;
  std::vector<uint32_t> rgba;  // 0xRRGGBBAA, rows from the top
  uint32_t At(int x, int y) const { return rgba[size_t(y) * size_t(width) + size_t(x)]; }
};

class Window {
 public:
  struct Options {
    std::string title;
    Vec2 size{1280, 720};     // device pixels
    bool display = true;      // off: in memory even where there is a display
    bool paints = true;       // off: only the pictures that are asked for
    bool fitsScreen = false;  // never larger than the screen; without a size as large as suits it
    bool maximised = false;
    std::string name;  // what the desktop calls the program, in plain letters
    Ref<Sprite> icon;
  };
  // Takes the stage's drawing phase. Opening again replaces the window before.
  static void Open(const Options& options);
  static void Close();
  static bool IsOpen();
  static bool HasDisplay();  // for the program's main loop only: with one it waits for the clock
  // Why there is no display where there should be one, or nothing that paints; empty when all is well.
  static const std::string& Trouble();
  static Vec2 Size();  // as Options take it
  static bool IsMaximised();
  static void Hide();  // nothing is painted from now on

  // Asks the main loop to end the program. A signal handler may call it.
  static void AskToClose();
  static bool IsClosing();

  // Moves what the system reports into the raw queue (input/raw.h).
  static void ReadEvents();
  // On while a field has the focus. The place is the one that neither a phone's keyboard nor the words of an
  // input method should cover; it may move meanwhile. Plain text is what the keys say, whatever method is on.
  static void BeginTextInput(const Rect& world, bool plain);
  static void PlaceTextInput(const Rect& world);
  static void EndTextInput();
  static std::string Clipboard();
  static void SetClipboard(const std::string& text);

  // What the screen shows, or would show. `anew` paints all of the frame again, which must change nothing.
  // Empty with a graphics chip.
  static Pixels Shown(bool anew = false);
  // Of the last frame.
  static Pixels Picture();
  static bool SavePicture(const std::string& path);  // PNG
  // Draws a node and what lies below it, or all, as the screen shows it now, into a picture of its own.
  static Ref<Sprite> DrawToSprite(Node* node = nullptr);
};

}  // namespace engine
