/*
 * Collects the calls that OnReset objects register and runs them one step after another.
 */
#include "engine/base/reset.h"

#include <utility>
#include <vector>

namespace engine {
namespace {

std::vector<std::pair<ResetStep, void (*)()>>& Calls() {
  // Made on first use, whichever static registers first, and not destroyed at exit.
  static auto& calls = *new std::vector<std::pair<ResetStep, void (*)()>>;
  return calls;
}

}  // namespace

OnReset::OnReset(ResetStep step, void (*call)()) {
  Calls().emplace_back(step, call);
}

void Reset() {
  using enum ResetStep;
  for (const ResetStep step : {Modules, Workers, Jobs, Running, Memory}) Reset(step);
}

void Reset(ResetStep step) {
  for (const auto& [at, call] : Calls())
    if (at == step) call();
}

}  // namespace engine
