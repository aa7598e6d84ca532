/*
 * Moves tasks from a waiting list, sorted by falling priority, to agents and takes the agents back
 * when the tasks end. Each unpaused Update runs the busy agents and collects finished tasks, then
 * starts waiting tasks, then shuts down agents idle too long, so an agent freed in the first step
 * can get a new task in the same frame. Agents may change the lists from inside their calls, so
 * these steps walk copies and look entries up again.
 */
#include "framework/core/events/task_pool.h"

#include <algorithm>
#include <utility>

#include "framework/core/events/event.h"
#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {
namespace {

constexpr float kIdleSecondsAllowed = 300;

TaskInfo InfoOf(const PooledTask& task, TaskStatus status) {
  return {task.SerialId, task.Priority, status, task.Description()};
}

}  // namespace

void PooledTask::Clear() {
  SerialId = 0;
  Priority = 0;
  Done = false;
  ResultCallBack = nullptr;
}

TaskPool::~TaskPool() {
  Shutdown();
}

void TaskPool::AddAgent(std::shared_ptr<TaskAgent> agent) {
  if (!agent) throw GameFrameException("Task agent is invalid.");
  agent->Initialize();
  free_.push_back(std::move(agent));
}

// Goes in before the first task of lower priority, so equal ones keep their order: a new 5 added
// to 9, 5, 1 becomes the third of four.
void TaskPool::AddTask(std::shared_ptr<PooledTask> task) {
  const auto behind = std::find_if(waiting_.begin(), waiting_.end(),
                                   [&task](const auto& other) { return other->Priority < task->Priority; });
  waiting_.insert(behind, std::move(task));
}

std::vector<TaskPool::Work>::iterator TaskPool::FindWork(const TaskAgent* agent) {
  return std::find_if(working_.begin(), working_.end(),
                      [agent](const Work& work) { return work.agent.get() == agent; });
}

void TaskPool::Free(const std::shared_ptr<TaskAgent>& agent) {
  agent->Reset();
  agent->FreeWaitTimes = 0;
  // Looked up only after Reset, which may itself change the pool; an agent no longer working must
  // not enter the free list twice.
  const auto work = FindWork(agent.get());
  if (work == working_.end()) return;
  working_.erase(work);
  free_.push_back(agent);
}

void TaskPool::Update(float elapseSeconds, float realElapseSeconds) {
  if (Paused) return;
  UpdateWorking(elapseSeconds, realElapseSeconds);
  StartWaiting();
  DropIdle(elapseSeconds);
}

void TaskPool::UpdateWorking(float elapseSeconds, float realElapseSeconds) {
  const auto walked = working_;
  for (const Work& work : walked) {
    const auto present = FindWork(work.agent.get());
    // An earlier agent in this walk may have freed this one or given it another task.
    if (present == working_.end() || present->task != work.task) continue;
    if (work.task->Done) {
      Free(work.agent);
      work.task->Clear();
      continue;
    }
    try {
      work.agent->Update(elapseSeconds, realElapseSeconds);
    } catch (...) {
      LogCallbackException();
    }
  }
}

void TaskPool::StartWaiting() {
  const auto walked = waiting_;
  for (const auto& task : walked) {
    if (free_.empty()) return;
    if (std::find(waiting_.begin(), waiting_.end(), task) == waiting_.end())
      continue;  // a callback removed it
    const auto agent = free_.front();
    free_.erase(free_.begin());
    // During the start the task stands in both lists, so RemoveTask can already find it and stop
    // its agent.
    working_.push_back({agent, task});
    StartTaskStatus status = StartTaskStatus::UnknownError;
    try {
      status = agent->StartTask(task);
    } catch (...) {
      LogCallbackException();
    }
    const auto work = FindWork(agent.get());
    // If the start itself removed the task, the agent has already been given back and is left
    // alone below.
    const bool isStopped = work == working_.end() || work->task != task;
    if (status != StartTaskStatus::HasToWait) waiting_.remove(task);
    if (isStopped || status == StartTaskStatus::CanResume) continue;
    // HasToWait frees the agent but keeps the task in line for a later Update. Done and
    // UnknownError, which also covers a thrown exception, end the task.
    Free(agent);
    if (status != StartTaskStatus::HasToWait) task->Clear();
  }
}

void TaskPool::DropIdle(float elapseSeconds) {
  const auto walked = free_;
  for (const auto& agent : walked) {
    // Free sets this back to 0, so the seconds count from the last time the agent was given back.
    agent->FreeWaitTimes += elapseSeconds;
    if (agent->FreeWaitTimes < kIdleSecondsAllowed) continue;
    std::erase(free_, agent);
    agent->Shutdown();
  }
}

bool TaskPool::RemoveTask(int32_t serialId) {
  const auto work = std::find_if(working_.begin(), working_.end(),
                                 [serialId](const Work& busy) { return busy.task->SerialId == serialId; });
  const auto waits = std::find_if(waiting_.begin(), waiting_.end(),
                                  [serialId](const auto& task) { return task->SerialId == serialId; });
  // A task that is being started stands in both lists.
  std::shared_ptr<PooledTask> task;
  if (waits != waiting_.end()) {
    task = *waits;
    waiting_.erase(waits);
  }
  if (work != working_.end()) {
    task = work->task;
    // The copy keeps the agent reachable while Free erases the entry that holds it.
    Free(std::shared_ptr(work->agent));
  }
  if (task) task->Clear();
  return task != nullptr;
}

void TaskPool::RemoveAllTasks() {
  for (const auto& task : std::exchange(waiting_, {})) {
    const bool isStarting = std::any_of(working_.begin(), working_.end(),
                                        [&task](const Work& work) { return work.task == task; });
    // A task that is being started is left to the loop below, which frees its agent before
    // clearing it.
    if (!isStarting) task->Clear();
  }
  while (!working_.empty()) {
    const Work work = working_.front();
    Free(work.agent);
    work.task->Clear();
  }
}

void TaskPool::ChangeTaskPriority(int32_t serialId, int32_t priority) {
  const auto found = std::find_if(waiting_.begin(), waiting_.end(),
                                  [serialId](const auto& task) { return task->SerialId == serialId; });
  if (found == waiting_.end() || (*found)->Priority == priority) return;
  auto task = *found;
  waiting_.erase(found);
  task->Priority = priority;
  // Adding it anew puts it behind the waiting tasks that already have the new priority.
  AddTask(std::move(task));
}

bool TaskPool::HaveDownTask(int32_t serialId) const {
  return std::any_of(working_.begin(), working_.end(),
                     [serialId](const Work& work) { return work.task->SerialId == serialId; }) ||
         std::any_of(waiting_.begin(), waiting_.end(),
                     [serialId](const auto& task) { return task->SerialId == serialId; });
}

std::vector<TaskInfo> TaskPool::GetAllTaskInfos() const {
  std::vector<TaskInfo> infos;
  for (const Work& work : working_) {
    infos.push_back(InfoOf(*work.task, work.task->Done ? TaskStatus::Done : TaskStatus::Doing));
  }
  for (const auto& task : waiting_) infos.push_back(InfoOf(*task, TaskStatus::Todo));
  return infos;
}

void TaskPool::Shutdown() {
  RemoveAllTasks();
  // Removing the tasks has moved the working agents to the free list, so this reaches them too.
  for (const auto& agent : std::exchange(free_, {})) agent->Shutdown();
}

}  // namespace GameFrame
