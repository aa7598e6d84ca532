#pragma once

namespace engine {

// Runs what Loop::Post has gathered, in order; called by the frame loop at the start of a frame. Jobs posted
// meanwhile wait for the next frame.
void RunPostedJobs();

}  // namespace engine
