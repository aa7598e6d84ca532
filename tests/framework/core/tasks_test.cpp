/*
 * Checks how a task pool hands waiting tasks to a limited number of agents. Agents write a task's
 * id when it starts and u with the id when it is updated, so the text from one Update shows both
 * steps in order.
 */
#include <gtest/gtest.h>

#include "framework/core/events/task_pool.h"

namespace GameFrame {
namespace {

struct Job : PooledTask {
  Job(int32_t id, int32_t priority) { SerialId = id, Priority = priority; }
};

struct Agent : ITaskAgent<Job> {
  // Holds references to the fixture's members, so a test can change the answer after the agent has
  // joined the pool.
  Agent(std::string& heardBy, StartTaskStatus& answered) : heard(heardBy), answer(answered) {}
  void Initialize() override {}
  void Update(float, float) override { heard += "u" + std::to_string(job->SerialId); }
  void Reset() override { job = nullptr; }
  void Shutdown() override { heard += "x"; }
  StartTaskStatus Start(std::shared_ptr<Job> task) override {
    job = task;
    heard += std::to_string(job->SerialId);
    return answer;
  }
  std::shared_ptr<Job> job;
  std::string& heard;
  StartTaskStatus& answer;
};

class Tasks : public testing::Test {
 protected:
  std::string Update(float seconds = 1) {
    heard.clear();
    pool.Update(seconds, seconds);
    return heard;
  }
  std::string heard;
  StartTaskStatus answer = StartTaskStatus::CanResume;
  AgentTaskPool<Job> pool;
};

TEST_F(Tasks, HighestPriorityFirstThenInOrder) {
  const auto first = std::make_shared<Job>(1, 0);
  pool.AddTask(first);
  for (const auto& [id, priority] : {std::pair(2, 5), {3, 0}, {4, 5}, {5, 0}}) {
    pool.AddTask(std::make_shared<Job>(id, priority));
  }
  // The order becomes 5, 2, 4, 1, 3: priority first, then order of arrival. Two agents start 5 and
  // 2, which get their first update in the next pass.
  pool.ChangeTaskPriority(5, 9);
  pool.AddAgent(std::make_shared<Agent>(heard, answer));
  pool.AddAgent(std::make_shared<Agent>(heard, answer));
  EXPECT_EQ(Update(), "52");
  EXPECT_EQ(Update(), "u5u2");
  EXPECT_TRUE(pool.RemoveTask(5));
  EXPECT_FALSE(pool.RemoveTask(5));
  EXPECT_EQ(Update(), "u24");
  EXPECT_EQ(pool.WaitingTaskCount(), 2);
  EXPECT_TRUE(pool.RemoveTask(2));
  EXPECT_EQ(Update(), "u41");
  // A finished task gets no further update, and its agent takes 3 in the same pass. The pool then
  // clears the task, which shows in its id of 0.
  first->Done = true;
  EXPECT_EQ(Update(), "u43");
  EXPECT_EQ(first->SerialId, 0);
}

TEST_F(Tasks, WhatStartAnswersDecides) {
  pool.AddTask(std::make_shared<Job>(1, 0));
  pool.AddTask(std::make_shared<Job>(2, 0));
  pool.AddAgent(std::make_shared<Agent>(heard, answer));
  // A task that has to wait keeps its place and frees the agent, so 2 is tried as well and both
  // come round again. With Done, one agent finishes both in a single pass.
  answer = StartTaskStatus::HasToWait;
  EXPECT_EQ(Update(), "12");
  EXPECT_EQ(Update(), "12");
  EXPECT_EQ(pool.FreeAgentCount(), 1);
  answer = StartTaskStatus::Done;
  EXPECT_EQ(Update(), "12");
  EXPECT_EQ(pool.WaitingTaskCount(), 0);
  // An idle agent is still there after 298 seconds, but two more make the pool shut it down.
  EXPECT_EQ(Update(298), "");
  EXPECT_EQ(Update(2), "x");
  EXPECT_EQ(pool.TotalAgentCount(), 0);
}

}  // namespace
}  // namespace GameFrame
