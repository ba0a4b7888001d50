// The namespace of everything that knows the game; the engine's names are at hand in it.
#pragma once

namespace engine {}
namespace game {
using namespace engine;
}
