/*
 * Owns the window, or a surface in memory in its place, and the renderer, and paints the frames as
 * the stage's drawing phase. Each frame the tree becomes a list, the list becomes strokes, and
 * these are compared with the strokes painted last, so that a surface is repainted only where they
 * differ. All methods share the variables below; surface and renderer are replaced together, and
 * the textures are told whenever the renderer changes. Pictures that are asked for take a separate
 * path: they are painted into a texture and read back.
 */
#include "engine/draw/window.h"

#include <SDL.h>
#include <SDL_image.h>

#include <cmath>
#include <csignal>
#include <utility>

#include "engine/draw/display.h"
#include "engine/draw/painter.h"
#include "engine/draw/plain_text.h"
#include "engine/draw/strokes.h"
#include "engine/draw/window_events.h"
#include "engine/input/raw.h"
#include "engine/log.h"
#include "engine/tree/moments.h"
#include "engine/tree/stage.h"

namespace engine {
namespace {

SDL_Window* window = nullptr;    // none without a display
SDL_Surface* surface = nullptr;  // drawn into when the processor paints; the window's own, if there is one
SDL_Renderer* renderer = nullptr;
Vec2 deviceSize;
std::string trouble;
// The type that a signal handler is allowed to write; the main loop learns of it through
// IsClosing.
volatile std::sig_atomic_t closing = 0;
bool paints = true;
DrawList list;
Strokes now, before;  // this frame's and the last one's
bool isStale = true;  // the screen doesn't show the last frame

void TakeSize(int width, int height) {
  if (width <= 0 || height <= 0 || deviceSize == Vec2{float(width), float(height)}) return;
  deviceSize = {float(width), float(height)};
  Stage::SetScreenSize(deviceSize);
  Texture::DropCopies();
}

void DropRenderer() {
  // Must come before the renderer is destroyed: the copies dropped here still destroy their SDL
  // textures in it. Afterwards the raised number tells the remaining textures that theirs are
  // gone.
  Texture::SetRenderer(nullptr);
  if (renderer) SDL_DestroyRenderer(renderer);
  renderer = nullptr;
  isStale = true;
  before.Clear();
}

// Leaves the renderer null on failure, which DrawFrame and IsOpen check. With a window the surface
// is asked for anew; without one the surface made by Open is used again.
void MakeRenderer() {
  DropRenderer();
  if (window) {
    Brush brush = BrushFor(window);
    renderer = brush.renderer, surface = brush.surface;
  }
  if (!renderer && surface) renderer = SDL_CreateSoftwareRenderer(surface);
  if (renderer) return Texture::SetRenderer(renderer);
  trouble = Concat("nothing can be drawn here: ", SDL_GetError());
  LogError(trouble);
}

SDL_Rect WholeScreen() {
  return {0, 0, int(deviceSize.x), int(deviceSize.y)};
}

void Paint(const Strokes& strokes, const SDL_Rect& part, uint8_t alpha = 255) {
  // Without blending the fill replaces what was there, alpha included. Blended, an alpha of 0
  // would leave the old pixels standing.
  SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_NONE);
  SDL_SetRenderDrawColor(renderer, 0, 0, 0, alpha);
  SDL_RenderFillRect(renderer, &part);
  strokes.Paint(renderer, part);
}

// Paints and shows what differs from the frame before; with a graphics chip all, or nothing.
void ShowChanges() {
  std::vector<SDL_Rect> parts = now.ChangesSince(before);
  if (parts.empty() && !isStale) return;
  // After a present the back buffer's contents are undefined, so without a surface a single
  // changed part means painting everything.
  if (isStale || !surface) parts.assign(1, WholeScreen());
  for (const SDL_Rect& part : parts) Paint(now, part);
  if (!surface) {
    SDL_RenderPresent(renderer);
  } else {
    // SDL gathers drawing commands; the surface has its pixels only after the flush.
    SDL_RenderFlush(renderer);
    if (window) SDL_UpdateWindowSurfaceRects(window, parts.data(), int(parts.size()));
  }
  isStale = false;
}

bool IsHidden() {
  return window && SDL_GetWindowFlags(window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED);
}

bool IsOnScreen(const Node* node) {
  for (int i = 0; i < list.Count(); ++i) {
    if (&list.At(i).graphic->Owner() == node) return true;
  }
  return false;
}

void DrawFrame() {
  if (!renderer) return;
  // Collected even when nothing is painted, since Moments::EndFrame below asks IsOnScreen, which
  // searches this list. That is also why the list is cleared only after it.
  list.CollectStage();
  if (paints && !IsHidden()) {
    now.Clear();
    Painter(now, Stage::PixelsPerUnit(), Stage::ScreenSize()).Paint(list);
    ShowChanges();
    // Skipped while hidden, so `before` remains what was really painted last.
    std::swap(now, before);
  }
  Moments::EndFrame(IsOnScreen);
  list.Clear();  // what it names may be gone before the next frame
  Texture::CleanUp();
}

// What a list looks like, drawn aside.
Bitmap PaintAside(const DrawList& what, uint8_t alpha) {
  // Needs a renderer, which the callers check. Gives an empty bitmap when the target can't be
  // made.
  int width = int(deviceSize.x), height = int(deviceSize.y);
  SDL_Texture* target =
      SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
  if (!target || SDL_SetRenderTarget(renderer, target) != 0) {
    LogError("can't draw into a texture: ", SDL_GetError());
    if (target) SDL_DestroyTexture(target);
    return {};
  }
  Strokes strokes;
  Painter(strokes, Stage::PixelsPerUnit(), Stage::ScreenSize()).Paint(what);
  Paint(strokes, WholeScreen(), alpha);
  Bitmap bitmap(width, height);
  if (SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, bitmap.argb.data(), width * 4) != 0) {
    LogError("can't read the picture: ", SDL_GetError());
  }
  // Back to the usual target before the texture goes, or the next frame would have nowhere to
  // land.
  SDL_SetRenderTarget(renderer, nullptr);
  SDL_DestroyTexture(target);
  return bitmap;
}

Bitmap PaintScreen() {
  if (!renderer) return {};
  // A list of its own: the shared one is empty between frames and in use during one.
  DrawList all;
  all.CollectStage();
  return PaintAside(all, 255);
}

}  // namespace

void Window::Open(const Options& options) {
  Close();
  closing = 0;
  paints = options.paints;
  if (!OpenSystemWindow(options, window, trouble)) return LogError(trouble);
  // This size matters for a surface in memory, where fitsScreen means the default one. With a
  // window the renderer's output size replaces it below.
  Vec2 size = options.fitsScreen ? Options().size : options.size;
  int width = int(size.x), height = int(size.y);
  if (!window) surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGB888);
  MakeRenderer();
  if (window && renderer) SDL_GetRendererOutputSize(renderer, &width, &height);
  // Zeroed so that TakeSize doesn't take an equal size for no change and skip telling the stage.
  deviceSize = {};
  TakeSize(width, height);
  Stage::SetPhase(Stage::Phase::Draw, DrawFrame);
}

void Window::Close() {
  // The phase goes first, so no frame starts on what is being torn down; then the renderer, which
  // may still draw into the surface, and only then the surface and the window.
  Stage::SetPhase(Stage::Phase::Draw, nullptr);
  DropRenderer();
  if (surface && !window) SDL_FreeSurface(surface);
  surface = nullptr;
  if (window) CloseSystemWindow(window);
  window = nullptr;
}

bool Window::IsOpen() {
  return renderer != nullptr;
}
bool Window::HasDisplay() {
  return window != nullptr;
}
const std::string& Window::Trouble() {
  return trouble;
}

Vec2 Window::Size() {
  int width = 0, height = 0;
  if (window) SDL_GetWindowSize(window, &width, &height);
  return window ? Vec2{float(width), float(height)} : deviceSize;
}
bool Window::IsMaximised() {
  return window && SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED;
}

void Window::Hide() {
  paints = false;
  if (window) SDL_HideWindow(window);
}

void Window::AskToClose() {
  closing = 1;
}
bool Window::IsClosing() {
  return closing != 0;
}

// A window in the background isn't told when a finger or a button goes up.
static void CancelPointers() {
  RawEvent event;
  event.kind = RawEvent::Cancel;
  RawInput::Push(event);
}

static void RaiseMoment(const SDL_Event& event) {
  if (event.type == SDL_APP_WILLENTERBACKGROUND) {
    CancelPointers();
    Moments::Pause(true);
  }
  if (event.type == SDL_APP_DIDENTERFOREGROUND) Moments::Pause(false);
  if (event.type != SDL_WINDOWEVENT) return;
  static bool minimised = false;
  switch (event.window.event) {
    case SDL_WINDOWEVENT_MINIMIZED:
      minimised = true;
      CancelPointers();
      return Moments::Pause(true);
    case SDL_WINDOWEVENT_RESTORED:
      // Restored is also reported when a maximised window returns to its normal size; only one
      // that was minimised has a pause to end.
      if (std::exchange(minimised, false)) Moments::Pause(false);
      return;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      return Moments::Focus(true);
    case SDL_WINDOWEVENT_HIDDEN:
      return CancelPointers();
    case SDL_WINDOWEVENT_FOCUS_LOST:
      CancelPointers();
      return Moments::Focus(false);
  }
}

// Needed without a display, too: SDL's sound starts its events, and those catch Ctrl-C.
void Window::ReadEvents() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    if (event.type == SDL_QUIT) AskToClose();
    RaiseMoment(event);
    if (event.type == SDL_RENDER_DEVICE_RESET || event.type == SDL_RENDER_TARGETS_RESET) {
      // The textures' contents may be lost. A new renderer has them uploaded again, and copies
      // without a bitmap are cut anew.
      MakeRenderer();
    } else if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
      if (surface) MakeRenderer();  // the window has a new surface
      int width = 0, height = 0;
      SDL_GetRendererOutputSize(renderer, &width, &height);
      TakeSize(width, height);
    } else if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_EXPOSED) {
      // The strokes may be the same as before, yet the window has lost its pixels.
      isStale = true;
    } else {
      TranslateEvent(event, window);
    }
  }
  PlainText::EndFrame();
}

void Window::BeginTextInput(const Rect& world, bool plain) {
  PlaceTextInput(world);
  // An on-screen keyboard opens only with the input method.
  plain &= PlainText::Works() && !SDL_HasScreenKeyboardSupport();
  // With an on-screen keyboard `plain` is false by now even if it was asked for, so SDL's text
  // input starts and opens the keyboard.
  PlainText::Switch(plain);
  if (!plain) SDL_StartTextInput();
}

void Window::PlaceTextInput(const Rect& world) {
  if (!window) return;
  Vec2 screen = Stage::ScreenSize();
  int width = 0, height = 0;
  SDL_GetWindowSize(window, &width, &height);
  // From the world, with its origin in the centre and y upwards, to the window's units from the
  // upper left corner. With a stage of 1280 by 720 in a window 360 high the unit is 0.5, so x = 0
  // and a top of 260 give 320 and 50.
  float unit = float(height) / screen.y;
  SDL_Rect rect{int((world.x + screen.x / 2) * unit), int((screen.y / 2 - world.Top()) * unit),
                int(world.w * unit), int(world.h * unit)};
  static SDL_Rect told;
  // Cheap to call each frame while a field moves, as SDL hears only of changes.
  if (SDL_RectEquals(&told, &rect)) return;
  told = rect;
  SDL_SetTextInputRect(&rect);
}

void Window::EndTextInput() {
  PlainText::Switch(false);
  SDL_StopTextInput();
}

// Without a display the clipboard is the program's own.
static std::string ownClipboard;

std::string Window::Clipboard() {
  if (!window) return ownClipboard;
  char* text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  // SDL allocated the text, so SDL must free it, after the copy is made.
  SDL_free(text);
  return copy;
}

void Window::SetClipboard(const std::string& text) {
  if (window)
    SDL_SetClipboardText(text.c_str());
  else
    ownClipboard = text;
}

Pixels Window::Shown(bool anew) {
  if (!surface || !renderer) return {};
  if (anew) {
    // After DrawFrame's swap `before` holds the frame on the screen, while `now` holds an older
    // one.
    Paint(before, WholeScreen());
    SDL_RenderFlush(renderer);
  }
  Pixels pixels{surface->w, surface->h, std::vector<uint32_t>(size_t(surface->w) * size_t(surface->h))};
  SDL_ConvertPixels(surface->w, surface->h, surface->format->format, surface->pixels, surface->pitch,
                    SDL_PIXELFORMAT_RGBA8888, pixels.rgba.data(), surface->w * 4);
  return pixels;
}

Pixels Window::Picture() {
  Bitmap bitmap = PaintScreen();
  Pixels pixels{bitmap.width, bitmap.height, std::move(bitmap.argb)};
  // Alpha is shifted out at the top and full opacity put in below: 0xFF102030 becomes 0x102030FF.
  for (uint32_t& pixel : pixels.rgba) pixel = pixel << 8 | 255;
  return pixels;
}

bool Window::SavePicture(const std::string& path) {
  Bitmap bitmap = PaintScreen();
  if (bitmap.argb.empty()) return false;
  // The surface only borrows the bitmap's pixels, so the bitmap must outlive it. This format
  // ignores the alpha byte.
  SDL_Surface* made = SDL_CreateRGBSurfaceWithFormatFrom(bitmap.argb.data(), bitmap.width, bitmap.height, 32,
                                                         bitmap.width * 4, SDL_PIXELFORMAT_RGB888);
  bool saved = made && IMG_SavePNG(made, path.c_str()) == 0;
  if (!saved) LogError("can't save ", path, ": ", SDL_GetError());
  SDL_FreeSurface(made);
  return saved;
}

Ref<Sprite> Window::DrawToSprite(Node* node) {
  if (!renderer) return nullptr;
  DrawList what;
  if (node)
    what.Collect(node);
  else
    what.CollectStage();
  // A node gets a transparent ground, the whole stage an opaque black one. The picture is as large
  // as the screen in both cases, and what lies outside the screen is clipped.
  Ref<Sprite> sprite = Sprite::Make(PaintAside(what, node ? 0 : 255));
  sprite->scale = Stage::PixelsPerUnit();
  sprite->size = Stage::ScreenSize();
  return sprite;
}

}  // namespace engine
