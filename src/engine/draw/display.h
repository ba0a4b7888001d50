// The system's window and what can paint into it. Used by the window only.
#pragma once

#include "engine/draw/window.h"

struct SDL_Renderer;
struct SDL_Surface;
struct SDL_Window;

namespace engine {

// No window without a display; `trouble` says so when there should be one. False when there is one, but no
// window opens on it.
bool OpenSystemWindow(const Window::Options& options, SDL_Window*& window, std::string& trouble);
void CloseSystemWindow(SDL_Window* window);

// With a graphics chip, a renderer. Otherwise the window's own surface, for the processor, valid until the
// window changes its size. Neither where the system offers no way.
struct Brush {
  SDL_Renderer* renderer = nullptr;
  SDL_Surface* surface = nullptr;
};
Brush BrushFor(SDL_Window* window);

}  // namespace engine
