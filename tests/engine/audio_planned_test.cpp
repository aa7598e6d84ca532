#include <gtest/gtest.h>

#include "audio_measure.h"
#include "engine/audio/offline_device.h"
#include "engine/audio/synth.h"
#include "engine/base/posted_jobs.h"
#include "engine/base/workers.h"

namespace engine {
namespace {

TEST(PlannedTones, SoundAtTheirTimesUnlessTheyAreTakenBack) {
  OfflineAudioDevice device;
  device.Tones().LoadFont(measure::kSoundFont);
  Workers::Finish();
  RunPostedJobs();
  // A hi-hat in so many ms; answers when it is heard.
  const auto strike = [&](double inMs) {
    device.Pull(3 * 48000 + 37);  // the last one has died away; off the borders of blocks
    device.Update();
    device.Tones().PlayTone(ToneKind::Drums, 42, 1, 10, inMs);
    return measure::Onset(device.Pull(24000)) * 1000;
  };
  const double attackMs = strike(50) - 50;
  EXPECT_NEAR(attackMs, 0.7, 0.7);
  for (const double ms : {20.0, 33.3, 71.9, 140.6}) EXPECT_NEAR(strike(ms) - ms, attackMs, 1.35) << ms;

  device.Pull(5 * 48000);
  device.Update();
  device.Tones().PlayTone(ToneKind::Drums, 42, 1, 10, 100);
  device.Pull(2400);
  device.Tones().DropPlanned();
  EXPECT_LT(measure::Peak(device.Pull(48000)), 0.001);
}

}  // namespace
}  // namespace engine
