#pragma once
#include <functional>

namespace engine {

// A job for the main thread, from any thread; run at the start of a frame, in order.
void PostJob(std::function<void()> job);
// Called by the frame loop. Jobs posted meanwhile wait for the next frame.
void RunPostedJobs();

}  // namespace engine
#include "engine/base/posted_jobs.h"
