#pragma once
#include <functional>

namespace engine {

// A job for the main thread, from any thread; run at the start of a frame, in order.
void PostJob(std::function<void()> job);
// Called by the frame loop. Jobs posted meanwhile wait for the next frame.
void RunPostedJobs();
bool HasPostedJobs();
// Called when there is a first job to run, from the thread that posts it: so that a sleeping loop wakes up.
void OnPostedJobs(void (*call)());

}  // namespace engine
#include "engine/base/posted_jobs.h"
