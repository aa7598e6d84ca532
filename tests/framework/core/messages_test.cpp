/*
 * Checks what becomes of message listeners, events and per-frame handlers that are added, removed,
 * destroyed or fail while a call to them is under way. Handlers append letters to heard, so one
 * string shows who ran and in which order, while failures are counted in troubles. Updates drives
 * the update manager one pass at a time through Frame, which empties heard first.
 */
#include "framework/core/events/msg_dispatcher.h"

#include <memory>

#include "fixture.h"
#include "framework/core/events/event.h"
#include "framework/core/modules/update_manager.h"

namespace GameFrame {
namespace {

class Messages : public CoreTest {
 public:
  void Note(const std::string& what) { heard += what; }
  void OnTest() { Note("m"); }
  void OnOther() { Note("o"); }
  std::string heard;
};

TEST_F(Messages, AHandlerIsKnownByItsObjectAndOperation) {
  struct Listener {
    void Hear(const MsgArgs& args) { sum += MsgArg<int>(args, 0); }
    void HearToo(const MsgArgs& args) { sum += 100; }
    int sum = 0;
  } a, b;
  MsgDispatcher::AddEventListener("Test", {&a, &Listener::Hear});
  MsgDispatcher::AddEventListener("Test", {&a, &Listener::Hear});
  MsgDispatcher::AddEventListener("Test", {&b, &Listener::Hear});
  // Nothing is removed here, because HearToo was not registered for a: object and operation must
  // both match.
  MsgDispatcher::RemoveEventListener("Test", {&a, &Listener::HearToo});
  MsgDispatcher::SendMessage("Test", 1);
  EXPECT_EQ(a.sum, 2);
  MsgDispatcher::RemoveEventListener("Test", {&a, &Listener::Hear});
  MsgDispatcher::SendMessage("Test", 1);
  EXPECT_EQ(a.sum, 3);
  MsgDispatcher::RemoveEventListener("Test", {&a, &Listener::Hear});
  MsgDispatcher::RemoveEventListener("Test", {&b, &Listener::Hear});
  MsgDispatcher::RemoveEventListener("Test", {&b, &Listener::Hear});
  MsgDispatcher::SendMessage("Test", 1);
  EXPECT_EQ(a.sum, 3);
  EXPECT_EQ(b.sum, 2);
}

TEST_F(Messages, HandlersChangeTheListThatCallsThem) {
  engine::Subscription first, second, third, late;
  // The outer pass gives 1, skips the ended second and gives 3; the nested send then gives 3 and
  // L. The outer pass does not call late itself, as it was added after that pass began, hence
  // 133L.
  first = MsgDispatcher::Subscribe("Test", [&] {
    Note("1");
    first.End();
    second.End();
    late = MsgDispatcher::Subscribe("Test", [&] { Note("L"); });
  });
  second = MsgDispatcher::Subscribe("Test", [&] { Note("2"); });
  third = MsgDispatcher::Subscribe("Test", [&](const MsgArgs& args) {
    Note("3");
    if (args.empty()) MsgDispatcher::SendMessage("Test", std::string("inner"));
  });
  MsgDispatcher::SendMessage("Test");
  EXPECT_EQ(heard, "133L");
}

TEST_F(Messages, AFailingHandlerStopsNobody) {
  const auto bad = MsgDispatcher::Subscribe("Test", [](const MsgArgs& args) { MsgArg<int>(args, 0); });
  const auto good = MsgDispatcher::Subscribe("Test", [&] { Note("g"); });
  MsgDispatcher::SendMessage("Test", "text");
  EXPECT_EQ(heard, "g");
  EXPECT_EQ(troubles.size(), 1u);
}

TEST_F(Messages, AnEventMayEndInItsOwnHandler) {
  auto event = std::make_unique<Event<int>>();
  // Destroys the event in the middle of its own call, which must still reach the second handler
  // without relying on the Event object.
  event->Add([&](int) { event.reset(); });
  event->Add([&](int) { Note("after"); });
  (*event)(1);
  EXPECT_EQ(event, nullptr);
  EXPECT_EQ(heard, "after");
}

class Updates : public Messages {
 protected:
  std::string Frame() {
    heard.clear();
    UpdateManager::Instance().Update();
    return heard;
  }
};

TEST_F(Updates, RunForcedOnesFirstAndChangeWithTheNextFrame) {
  int32_t removed = 0;
  bool added = false;
  EXPECT_EQ(UpdateManager::AddHandle([&] {
              Note("a");
              // Removal by id shows from the next frame on, so b still runs in this one. The
              // forced n waits as well, then runs after f and before a. The id is captured by
              // reference because b is registered later.
              UpdateManager::RemoveHandleById(removed);
              if (!std::exchange(added, true)) UpdateManager::AddForceHandle([&] { Note("n"); });
            }),
            1);
  removed = UpdateManager::AddHandle([&] { Note("b"); });
  UpdateManager::AddForceHandle([&] { Note("f"); });
  EXPECT_EQ(removed, 2);
  EXPECT_EQ(Frame(), "fab");
  EXPECT_EQ(Frame(), "fna");
}

TEST_F(Updates, RemovalByIdTakesExactlyThatRegistration) {
  const UpdateManager::UpdateHandle handle(this, &Messages::OnTest);
  UpdateManager::AddHandle(handle);
  UpdateManager::AddHandle({this, &Messages::OnOther});
  const int32_t last = UpdateManager::AddHandle({this, &Messages::OnTest});
  // The first registration has the same object and method but must stay: the order is mo, where
  // losing the first would give om.
  UpdateManager::RemoveHandleById(last);
  EXPECT_EQ(Frame(), "mo");
  UpdateManager::RemoveHandle(handle);
  EXPECT_EQ(Frame(), "o");
}

TEST_F(Updates, ATokenEndsAtOnceAndAFailureEndsThePass) {
  engine::Subscription second;
  // Unlike RemoveHandleById, ending a token works within the running pass, so 2 is not heard. The
  // throwing handler then ends that pass before 4.
  UpdateManager::AddHandle([&] { second.End(); });
  second = UpdateManager::EveryFrame([&] { Note("2"); });
  auto fixed = UpdateManager::EveryFixedStep([&] { Note("x"); });
  UpdateManager::AddHandle([&]() -> void { throw std::runtime_error("broken"); });
  UpdateManager::AddHandle([&] { Note("4"); });
  EXPECT_EQ(Frame(), "");
  EXPECT_EQ(troubles.size(), 1u);
  UpdateManager::Instance().FixedUpdate();
  fixed.End();
  UpdateManager::Instance().FixedUpdate();
  EXPECT_EQ(heard, "x");
}

TEST_F(Updates, DestroyedInItsOwnPass) {
  // The rest of the pass is dropped, and the manager made afterwards numbers its handles from 1
  // again.
  UpdateManager::AddHandle([] { UpdateManager::Destroy(); });
  UpdateManager::AddHandle([&] { Note("late"); });
  EXPECT_EQ(Frame(), "");
  EXPECT_EQ(UpdateManager::AddHandle([] {}), 1);
}

}  // namespace
}  // namespace GameFrame
