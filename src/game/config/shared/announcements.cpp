/*
 * Keeps announcements in a queue and opens them one at a time, moving on whenever a screen closes
 * and the last one shown is no longer open.
 */
#include "game/config/shared/announcements.h"

#include <deque>
#include <utility>

#include "engine/base/reset.h"
#include "game/config/shared/game_state.h"
#include "game/config/shared/screens.h"

namespace Proj_Pvlo::Screens {

namespace {

struct Announcement {
  std::string screen;
  GameFrame::UIArgs args;
};
std::deque<Announcement> waiting;
std::string shown;
engine::Subscription closed;

const engine::OnReset reset(engine::ResetStep::Memory, [] {
  waiting.clear();
  shown.clear();
  closed = {};
});

void ShowNext() {
  if (waiting.empty() || IsOpen(shown)) return;
  Announcement next = std::move(waiting.front());
  waiting.pop_front();
  shown = next.screen;
  Open(next.screen, std::move(next.args));
}

}  // namespace

void Announce(const std::string& name, GameFrame::UIArgs args) {
  // Subscribed once, with the first announcement. The message comes for other screens too, so
  // ShowNext checks for itself whether its own is still open.
  if (!closed)
    closed = GameFrame::Msg::CloseUI.Listen([] {
      if (!GameState::EnterGame) waiting.clear();  // the player has left, and may come back as somebody else
      ShowNext();
    });
  waiting.push_back({name, std::move(args)});
  ShowNext();
}

}  // namespace Proj_Pvlo::Screens
