#pragma once

namespace engine {

// The engine's own types; called once at start.
void RegisterEngineComponents();

}  // namespace engine
