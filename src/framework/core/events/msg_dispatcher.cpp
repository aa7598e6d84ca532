/*
 * Keeps one event per message name in a table made on first use. Adding a listener creates the
 * entry; sending only looks it up, so a message without listeners does nothing.
 */
#include "framework/core/events/msg_dispatcher.h"

#include <unordered_map>

#include "framework/core/events/event.h"

namespace GameFrame {
namespace {

using Events = std::unordered_map<std::string, Event<const MsgArgs&>>;

// Never destroyed: tokens in other static objects may end later.
Events& All() {
  static Events& events = *new Events;
  return events;
}

}  // namespace

void MsgDispatcher::AddEventListener(const std::string& name, EventHandler handler) {
  All()[name].Add(std::move(handler));
}

void MsgDispatcher::RemoveEventListener(const std::string& name, const EventHandler& handler) {
  const auto found = All().find(name);
  if (found == All().end()) return;
  found->second.Remove(handler);
  // A handler may remove itself during a send: the running call holds the event's list by its own
  // pointer, so the list outlives the event erased here.
  if (found->second.IsEmpty()) All().erase(found);
}

engine::Subscription MsgDispatcher::Subscribe(const std::string& name, EventHandler handler) {
  return All()[name].Subscribe(std::move(handler));
}

void MsgDispatcher::SendMessage(const std::string& name, const MsgArgs& args) {
  const auto found = All().find(name);
  if (found != All().end()) found->second(args);
}

}  // namespace GameFrame
