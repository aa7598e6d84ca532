#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/events/game_frame_event_args.h"

namespace GameFrame {

enum class StartTaskStatus : int32_t { Done = 0, CanResume = 1, HasToWait = 2, UnknownError = 3 };
enum class TaskStatus : int32_t { Todo = 0, Doing = 1, Done = 2 };

// One piece of work that waits in a pool for a free agent.
class PooledTask {
 public:
  using ResultHandler = std::function<void(int32_t code, GameFrameEventArgs& args)>;

  virtual ~PooledTask() = default;
  virtual std::string Description() const { return {}; }
  virtual void Clear();

  int32_t SerialId = 0;
  int32_t Priority = 0;
  bool Done = false;
  ResultHandler ResultCallBack;
};

struct TaskInfo {
  int32_t SerialId = 0;
  int32_t Priority = 0;
  TaskStatus Status = TaskStatus::Todo;
  std::string Description;
};

// Somebody who works on one task at a time. Typed agents derive from ITaskAgent.
class TaskAgent {
 public:
  virtual ~TaskAgent() = default;
  virtual void Initialize() = 0;
  virtual void Update(float elapseSeconds, float realElapseSeconds) = 0;
  virtual void Reset() = 0;
  virtual void Shutdown() = 0;

  float FreeWaitTimes = 0;  // seconds without work

 protected:
  friend class TaskPool;
  virtual StartTaskStatus StartTask(const std::shared_ptr<PooledTask>& task) = 0;
};

template <class T>
class ITaskAgent : public TaskAgent {
 public:
  virtual StartTaskStatus Start(std::shared_ptr<T> task) = 0;

 private:
  StartTaskStatus StartTask(const std::shared_ptr<PooledTask>& task) final {
    return Start(std::static_pointer_cast<T>(task));
  }
};

// Hands waiting tasks to free agents, highest priority first. Callbacks of agents may add and remove tasks
// and agents.
class TaskPool {
 public:
  TaskPool() = default;
  ~TaskPool();
  TaskPool(const TaskPool&) = delete;
  TaskPool& operator=(const TaskPool&) = delete;

  void Update(float elapseSeconds, float realElapseSeconds);
  // Drops a waiting task or stops a working one. Calls no result callback.
  bool RemoveTask(int32_t serialId);
  void RemoveAllTasks();
  void ChangeTaskPriority(int32_t serialId, int32_t priority);  // waiting tasks only
  bool HaveDownTask(int32_t serialId) const;
  std::vector<TaskInfo> GetAllTaskInfos() const;  // working ones first
  void Shutdown();

  int32_t FreeAgentCount() const { return static_cast<int32_t>(free_.size()); }
  int32_t WorkingAgentCount() const { return static_cast<int32_t>(working_.size()); }
  int32_t TotalAgentCount() const { return FreeAgentCount() + WorkingAgentCount(); }
  int32_t WaitingTaskCount() const { return static_cast<int32_t>(waiting_.size()); }

  int32_t Capacity = 20;  // for the owners, who make the agents
  bool Paused = false;

 protected:
  void AddAgent(std::shared_ptr<TaskAgent> agent);
  void AddTask(std::shared_ptr<PooledTask> task);

 private:
  struct Work {
    std::shared_ptr<TaskAgent> agent;
    std::shared_ptr<PooledTask> task;
  };
  void UpdateWorking(float elapseSeconds, float realElapseSeconds);
  void StartWaiting();
  void DropIdle(float elapseSeconds);
  void Free(const std::shared_ptr<TaskAgent>& agent);  // from working to free
  std::vector<Work>::iterator FindWork(const TaskAgent* agent);

  std::vector<std::shared_ptr<TaskAgent>> free_;
  std::vector<Work> working_;
  std::list<std::shared_ptr<PooledTask>> waiting_;
};

template <class T>
class AgentTaskPool : public TaskPool {
 public:
  // Raises for none.
  void AddAgent(std::shared_ptr<ITaskAgent<T>> agent) { TaskPool::AddAgent(std::move(agent)); }
  void AddTask(std::shared_ptr<T> task) { TaskPool::AddTask(std::move(task)); }
};

}  // namespace GameFrame
