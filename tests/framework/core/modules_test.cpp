/*
 * Exercises the module registry and the modules that run under it: game logic controls, state
 * machines and procedures, and also the reference pool. Test modules, controls and states write to
 * the one global heard, and the expected strings fix the order of their calls. Many cases shut
 * down or change state from inside a callback, so the object being called has to outlive the
 * operation it started. Since heard is shared between tests, the Modules fixture clears it on
 * construction, and Heard empties it on reading.
 */
#include <memory>

#include "fixture.h"
#include "framework/core/events/msg_dispatcher.h"
#include "framework/core/modules/fsm.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/modules/mine_game_logic_module.h"
#include "framework/core/modules/procedure_manager.h"
#include "framework/core/modules/reference_pool.h"
#include "framework/core/storage/global_data.h"

namespace GameFrame {
namespace {

std::string heard;

// Writes a letter for the kind of call and then its name, so "sh" is the start of h, while an
// update leaves the bare name. Priority and name are template arguments, which makes each
// combination a module type of its own for GetModule.
template <int priority, char name>
class Module : public GameFrameModule {
 public:
  int32_t Priority() const override { return priority; }
  void Initialize() override { heard += 'i', heard += name, FinishInitialize(); }
  void OnStart() override { heard += 's', heard += name; }
  void OnUpdate(float, float) override { heard += name; }
  void Shutdown() override { heard += 'x', heard += name, GameFrameModule::Shutdown(); }
};
using Low = Module<0, 'l'>;
using AlsoLow = Module<0, 'm'>;
using High = Module<40, 'h'>;
class Loader : public Module<119, 'r'> {
 public:
  bool UpdatesBeforeStart() const override { return true; }
};
class Impossible : public GameFrameModule {
 public:
  static constexpr const char* ClassName = "GameFrame.Impossible";
  Impossible() { throw std::runtime_error("no memory"); }
};

class Modules : public CoreTest {
 protected:
  Modules() { heard.clear(); }
  static std::string Heard() { return std::exchange(heard, {}); }
};

TEST_F(Modules, RunByPriorityFromStartToShutdown) {
  auto* low = GameFrameEntry::GetModule<Low>();
  GameFrameEntry::GetModule<High>();
  GameFrameEntry::GetModule<AlsoLow>();
  auto* loader = GameFrameEntry::GetModule<Loader>();
  EXPECT_EQ(GameFrameEntry::GetModule<Low>(), low);

  // Neither update reaches a module yet: the ordinary ones wait for Start, and even the loader
  // must be initialized first.
  GameFrameEntry::Update(1, 1);
  GameFrameEntry::ResourcesModuleUpdate(1, 1);
  EXPECT_EQ(Heard(), "");
  int calls = 0;
  GameFrameEntry::Initialize(loader, [&] { ++calls; });
  GameFrameEntry::ResourcesModuleUpdate(1, 1);
  EXPECT_EQ(Heard(), "irr");
  EXPECT_EQ(calls, 1);

  // Modules start from high to low priority (119, 40, then the two with 0 in the order they were
  // requested). After Start the loader is updated by Update and no longer by
  // ResourcesModuleUpdate, so the two calls together give rhlm with a single r.
  GameFrameEntry::Start();
  GameFrameEntry::ResourcesModuleUpdate(1, 1);
  GameFrameEntry::Update(1, 1);
  EXPECT_EQ(Heard(), "srshslsmrhlm");
  GameFrameEntry::GetModule<Module<20, 'n'>>();  // a late one catches up
  // By now the late n has been initialized and started at once, giving insn. Removing l adds xl,
  // and the update runs r, h, n, m, which places n by its priority of 20.
  GameFrameEntry::ShutdownModule<Low>();
  GameFrameEntry::Update(1, 1);
  EXPECT_EQ(Heard(), "insnxlrhnm");
  // Shutdown goes the opposite way, from the lowest priority to the highest, so the loader ends
  // last.
  GameFrameEntry::Shutdown();
  EXPECT_EQ(Heard(), "xmxnxhxr");
  EXPECT_FALSE(GameFrameEntry::HaveModule<High>());
}

class Curious : public Module<50, 'c'> {
 public:
  // Low does not exist before this request. It must be initialized and started before GetModule
  // returns, so il and sl come ahead of the l from the direct OnUpdate, and sh follows when High
  // has its turn.
  void OnStart() override { GameFrameEntry::GetModule<Low>()->OnUpdate(1, 1); }
};

TEST_F(Modules, OneThatAnotherAsksForWhileItStartsIsReady) {
  GameFrameEntry::GetModule<Curious>();
  GameFrameEntry::GetModule<High>();
  GameFrameEntry::Start();
  EXPECT_EQ(Heard(), "ilsllsh");
}

TEST_F(Modules, NamesTheOneThatCannotBeMade) {
  try {
    // The constructor's own error is replaced by one that carries ClassName, so the message tells
    // which module failed.
    GameFrameEntry::GetModule<Impossible>();
    FAIL();
  } catch (const GameFrameException& error) {
    EXPECT_STREQ(error.what(), "Can not create module 'GameFrame.Impossible'.");
  }
}

TEST_F(Modules, LeaveForOneGameAtATime) {
  std::function<void()> covered;
  std::string scenes;
  GameFrameEntry::Host().coverScreen = [&](std::function<void()> then) { covered = std::move(then); };
  GameFrameEntry::Host().loadScene = [&](const std::string& name) { scenes += name; };
  const auto ready = MsgDispatcher::Subscribe("ReadyExitGame", [] { GameFrameEntry::Shutdown(); });
  GameFrameEntry::StartGame("Next", "Menu");
  // Keeps a copy of the first callback, so that the second StartGame cannot replace what is run
  // below. Next must win, and the loading scene must be requested once.
  const auto first = covered;
  GameFrameEntry::StartGame("Other", "");
  first();
  EXPECT_EQ(GlobalData::MineAppName, "Next");
  EXPECT_EQ(scenes, "GameFrameLoad");
  GameFrameEntry::Start();
  // Going back sets the app name to -1 but keeps the menu scene given to StartGame.
  GameFrameEntry::BackToGameGameMenu();
  covered();
  EXPECT_EQ(GlobalData::MineAppName, "-1");
  EXPECT_EQ(GameFrameEntry::MenuScene(), "Menu");
  GameFrameEntry::Start();
}

class Strand : public ControlBase<Strand> {
 public:
  void OnInit() override { heard += "I"; }
  void Updata(float, float) override {
    heard += "U";
    if (leaves) GameFrameEntry::Shutdown();
    // Reads a member after Shutdown has already run OnDispose, so the control has to stay alive
    // until its own Updata returns.
    heard += text;
  }
  void OnDispose() override {
    ControlBase::OnDispose();
    heard += "D";
  }
  bool leaves = false;
  std::string text = "a text long enough to live on the heap";
};

TEST_F(Modules, AControlMayEndTheGameInItsOwnFrame) {
  auto* logic = GameFrameEntry::GetModule<MineGameLogicModule>();
  logic->RegisterLogicCtr(Strand::Shared());
  logic->RegisterLogicCtr(Strand::Shared());
  GameFrameEntry::Start();
  GameFrameEntry::Update(1, 1);
  EXPECT_EQ(Heard(), "");
  // Controls get no frames before InitCtrl, even when the modules have started and are being
  // updated.
  logic->InitCtrl();
  Strand* const old = &Strand::I();
  old->leaves = true;
  GameFrameEntry::Update(1, 1);
  EXPECT_EQ(Heard(), "IUD" + old->text);
  // Shutdown gives up the shared instance, so asking again yields a new one.
  EXPECT_NE(&Strand::I(), old);
}

struct Machine {
  static constexpr const char* ClassName = "Game.Machine";
};
class Idle;
class Work : public FsmState<Machine> {
 public:
  static constexpr const char* ClassName = "Work";
  void OnEnter(IFsm<Machine>* fsm) override;
  void OnLeave(IFsm<Machine>*, bool isShutdown) override { heard += isShutdown ? "(work!)" : "(work)"; }
};
class Idle : public FsmState<Machine> {
 public:
  static constexpr const char* ClassName = "Idle";
  void OnInit(IFsm<Machine>*) override {
    SubscribeEvent(7, [this](IFsm<Machine>* fsm, const void*, const std::any& data) {
      heard += std::any_cast<std::string>(data);
      ChangeState<Work>(fsm);
    });
  }
  void OnEnter(IFsm<Machine>*) override { heard += "idle"; }
  void OnLeave(IFsm<Machine>*, bool isShutdown) override { heard += isShutdown ? "(idle!)" : "(idle)"; }
  void OnUpdate(IFsm<Machine>* fsm, float, float) override {
    if (fsm->CurrentStateTime() >= 2) GameFrameEntry::GetModule<FsmManager>()->DestroyFsm(fsm);
  }
};
// Changes state while still being entered. The nested change completes inside this call, so Work
// is left and Idle entered again before the event that led here returns.
void Work::OnEnter(IFsm<Machine>* fsm) {
  heard += "work";
  ChangeState<Idle>(fsm);
}

TEST_F(Modules, StatesChangeFromInsideTheirCalls) {
  auto* machines = GameFrameEntry::GetModule<FsmManager>();
  GameFrameEntry::Start();
  Machine owner;
  auto* fsm = machines->CreateFsm(&owner, MakeStates<Machine, Idle, Work>());
  // Ignored, since a machine that has not started has no current state to take the event; event 8
  // below has no handler and is ignored too.
  fsm->FireEvent(this, 7, std::string("early"));
  fsm->Start<Idle>();
  fsm->FireEvent(this, 8);
  fsm->FireEvent(this, 7, std::string("+"));
  EXPECT_EQ(Heard(), "idle+(idle)work(work)idle");
  EXPECT_EQ(fsm->CurrentStateName(), "Idle");
  // State time follows the first argument, not the second: 1.5 after this update, 3 after the
  // next. It is added before OnUpdate, so the second update passes the limit of 2 and the state
  // destroys its own machine, leaving with isShutdown set.
  GameFrameEntry::Update(1.5f, 9);
  EXPECT_EQ(fsm->CurrentStateTime(), 1.5f);
  GameFrameEntry::Update(1.5f, 9);
  EXPECT_EQ(Heard(), "(idle!)");
  EXPECT_TRUE(machines->GetAllFsms().empty());
  EXPECT_FALSE(machines->DestroyFsm(fsm));
}

TEST_F(Modules, MachinesSayWhatIsWrong) {
  auto* machines = GameFrameEntry::GetModule<FsmManager>();
  Machine owner;
  // Turns a GameFrameException into its text, and a call that does not throw into "nothing".
  const auto complaint = [](const std::function<void()>& act) -> std::string {
    try {
      act();
    } catch (const GameFrameException& error) {
      return error.what();
    }
    return "nothing";
  };
  auto* fsm = machines->CreateFsm("A", &owner, MakeStates<Machine, Idle>());
  EXPECT_EQ(complaint([&] { machines->CreateFsm<Machine>(nullptr, MakeStates<Machine, Idle>()); }),
            "FSM owner is invalid.");
  EXPECT_EQ(complaint([&] { machines->CreateFsm(&owner, {}); }), "FSM states is invalid.");
  EXPECT_EQ(complaint([&] { machines->CreateFsm("A", &owner, MakeStates<Machine, Idle>()); }),
            "Already exist FSM 'Game.Machine.A'.");
  EXPECT_EQ(complaint([&] { machines->CreateFsm("B", &owner, MakeStates<Machine, Idle, Idle>()); }),
            "FSM 'Game.Machine.B' state 'Idle' is already exist.");
  EXPECT_EQ(complaint([&] { fsm->Start<Work>(); }),
            "FSM 'Game.Machine.A' can not start state 'Work' which is not exist.");
  fsm->Start<Idle>();
  EXPECT_EQ(complaint([&] { fsm->Start<Idle>(); }), "FSM is running, can not start again.");
  // The handler asks for Work, which this machine lacks. The error goes to troubles instead of the
  // caller of FireEvent.
  EXPECT_EQ(complaint([&] { fsm->FireEvent(this, 7, std::string()); }),
            "nothing");  // a handler's error is logged
  EXPECT_EQ(troubles.size(), 1u);
}

class Exit : public ProcedureBase {
 public:
  void OnEnter(IFsm<ProcedureManager>* fsm) override {
    ProcedureBase::OnEnter(fsm);
    GameFrameEntry::Shutdown();
    // The shutdown has taken down the procedures by now, yet this state must still exist for its
    // text to be read.
    heard += text;
  }
  std::string text = "the state outlives the end of everything";
};
class Begin : public ProcedureBase {};

TEST_F(Modules, TheLastProcedureShutsEverythingDown) {
  GameFrameEntry::GetModule<FsmManager>();
  auto* procedures = GameFrameEntry::GetModule<ProcedureManager>();
  procedures->Register<Begin, Exit>();
  procedures->StartProcedure<Begin>();
  EXPECT_NE(dynamic_cast<Begin*>(procedures->CurrentProcedure()), nullptr);
  procedures->ChangeProcedure<Exit>();
  EXPECT_EQ(Heard(), "the state outlives the end of everything");
}

struct Bullet : IReference {
  void Clear() override { speed = 0; }
  int speed = 0;
};

TEST(ReferencePools, GiveBackWhatWasReleased) {
  // The pools are static and outlive a test, so they are emptied before and after. The lookup at
  // index 0 below also relies on Bullet having the only pool.
  ReferencePool::ClearAll();
  ReferencePool::Add<Bullet>(1);
  Bullet* const first = ReferencePool::Acquire<Bullet>();
  // The pool held one object, which first took, so this one is newly made and counts as added: 1 +
  // 1 gives the AddReferenceCount of 2.
  Bullet* const second = ReferencePool::Acquire<Bullet>();
  first->speed = 5;
  ReferencePool::Release(first);
  ReferencePool::Release(first);  // ignored
  ReferencePool::EnableStrictCheck(true);
  // With the strict check on, the double release that was ignored above becomes an error. Neither
  // one changes the counts.
  EXPECT_THROW(ReferencePool::Release(first), GameFrameException);
  ReferencePool::EnableStrictCheck(false);
  EXPECT_THROW(ReferencePool::Release(nullptr), GameFrameException);
  EXPECT_EQ(ReferencePool::Acquire<Bullet>(), first);
  EXPECT_EQ(first->speed, 0);
  ReferencePool::Release(first);
  ReferencePool::Release(second);
  // Two unused objects become one. Three acquires (first, second, first again) stand against three
  // accepted releases, so none is in use.
  ReferencePool::Remove<Bullet>(1);
  const ReferencePoolInfo info = ReferencePool::GetAllReferencePoolInfos().at(0);
  EXPECT_EQ(info.Type.shortName, "Bullet");
  EXPECT_EQ(info.UnusedReferenceCount, 1);
  EXPECT_EQ(info.UsingReferenceCount, 0);
  EXPECT_EQ(info.AcquireReferenceCount, 3);
  EXPECT_EQ(info.ReleaseReferenceCount, 3);
  EXPECT_EQ(info.AddReferenceCount, 2);
  EXPECT_EQ(info.RemoveReferenceCount, 1);
  ReferencePool::ClearAll();
}

}  // namespace
}  // namespace GameFrame
