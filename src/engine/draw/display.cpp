#include "engine/draw/display.h"

#include <SDL.h>

#include <algorithm>
#include <cstdlib>

#include "engine/draw/texture.h"
#include "engine/log.h"

namespace engine {
namespace {

bool DrawsIntoNothing(std::string_view driver) {
  return driver == "dummy" || driver == "offscreen";
}

// What names the display, such as "DISPLAY=:0"; empty where there should be none.
std::string NameOfDisplay() {
  for (const char* name : {"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"}) {
    const char* value = std::getenv(name);
    if (value && *value) return DrawsIntoNothing(value) ? "" : Concat(name, "=", value);
  }
  return {};
}

bool IsSet(const char* name) {
  const char* value = std::getenv(name);
  return value && *value;
}

// On Wayland SDL still draws through X11 where it can, but then looks for the input method under a name that
// only the first display has. Under X11's name it is always found. The programs that the game starts see the
// session as it is.
bool StartVideo() {
  constexpr const char* kSession = "XDG_SESSION_TYPE";
  const char* drivers = std::getenv("SDL_VIDEODRIVER");  // the first one is tried first
  bool asksForWayland = drivers && std::string_view(drivers).starts_with("wayland");
  bool isByX11 = IsSet("DISPLAY") && IsSet(kSession) && !asksForWayland;
  std::string session = isByX11 ? std::getenv(kSession) : "";
  if (isByX11) SDL_setenv(kSession, "x11", 1);
  bool started = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
  if (isByX11) SDL_setenv(kSession, session.c_str(), 1);
  return started;
}

// Without a size about three quarters of the screen, in the shape of 16:9.
Vec2 FitOnScreen(Vec2 size) {
  constexpr float kTitleBar = 40, kHeight = 0.75f, kWidest = 0.9f, kShape = 16 / 9.f;
  SDL_Rect free;
  if (SDL_GetDisplayUsableBounds(0, &free) != 0) return size.x > 0 ? size : Vec2{1280, 720};
  Vec2 room{float(free.w), float(free.h) - kTitleBar};
  if (size.x > 0 && size.y > 0) return {std::min(size.x, room.x), std::min(size.y, room.y)};
  float height = std::min(float(free.h) * kHeight, float(free.w) * kWidest / kShape);
  return {height * kShape, height};
}

void ShowIcon(SDL_Window* window, const Sprite& picture) {
  Bitmap icon = picture.texture->Pixels();
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.argb.data(), icon.width, icon.height, 32,
                                                            icon.width * 4, SDL_PIXELFORMAT_ARGB8888);
  if (surface) SDL_SetWindowIcon(window, surface);
  SDL_FreeSurface(surface);
}

// False where OpenGL itself draws with the processor, as in virtual machines: our own way is faster.
bool HasGraphicsChip() {
  if (const char* driver = SDL_GetHint(SDL_HINT_RENDER_DRIVER)) return std::string_view(driver) != "software";
  SDL_Window* trial =
      SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN | SDL_WINDOW_SKIP_TASKBAR);
  SDL_GLContext context = trial ? SDL_GL_CreateContext(trial) : nullptr;
  std::string name;
  if (context) {
    constexpr unsigned kRenderer = 0x1f01;  // GL_RENDERER
    using GetString = const unsigned char* (*)(unsigned);
    auto get = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    if (const unsigned char* text = get ? get(kRenderer) : nullptr)
      name = reinterpret_cast<const char*>(text);
    SDL_GL_DeleteContext(context);
  }
  if (trial) SDL_DestroyWindow(trial);
  for (const char* slow : {"llvmpipe", "softpipe", "swrast", "SwiftShader", "Software"}) {
    if (name.find(slow) != name.npos) return false;
  }
  return !name.empty();
}

}  // namespace

bool OpenSystemWindow(const Window::Options& options, SDL_Window*& window, std::string& trouble) {
  trouble.clear();
  std::string display = NameOfDisplay();
  if (!options.display || display.empty()) return true;
  // The desktop knows programs by these; the second is the name in its volume control.
  for (const char* name : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"})
    SDL_setenv(name, options.name.c_str(), 0);
  SDL_SetHint(SDL_HINT_APP_NAME, options.title.c_str());
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // a sentence that is being written comes whole
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");  // else some desktops lose their effects
  bool started = StartVideo();
  if (!started || DrawsIntoNothing(SDL_GetCurrentVideoDriver())) {
    trouble = Concat("the display can't be reached (", display, ")");
    if (started) SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return true;
  }
  Vec2 size = options.fitsScreen ? FitOnScreen(options.size) : options.size;
  uint32_t flags = SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  if (options.maximised) flags |= SDL_WINDOW_MAXIMIZED;
  window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                            int(size.x), int(size.y), flags);
  if (!window) {
    trouble = Concat("no window can be opened (", display, "): ", SDL_GetError());
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
  }
  if (options.icon) ShowIcon(window, *options.icon);
  SDL_StopTextInput();  // on by default on desktops
  return true;
}

void CloseSystemWindow(SDL_Window* window) {
  SDL_DestroyWindow(window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Brush BrushFor(SDL_Window* window) {
  static const bool hasChip = HasGraphicsChip();
  Brush brush;
  if (hasChip)
    brush.renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE);
  if (brush.renderer) return brush;
  // Otherwise SDL would show the surface through OpenGL, which only Wayland needs.
  if (std::string_view(SDL_GetCurrentVideoDriver()) != "wayland")
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  brush.surface = SDL_GetWindowSurface(window);
  if (!brush.surface) brush.renderer = SDL_CreateRenderer(window, -1, 0);
  return brush;
}

}  // namespace engine
