#pragma once

#include <memory>
#include <string>

#include "framework/core/modules/game_frame_entry.h"
#include "resources/bundles/streaming_manifest_reader.h"
#include "resources/loading/resources_module.h"

// Bundles and media are found by this list, as in a game that has just begun.
inline void ReadShippedList(const std::string& text) {
  auto list = std::make_shared<GameFrame::StreamingManifestReader>();
  list->ReadStreamingPatchManifest(text);
  GameFrame::GameFrameEntry::GetModule<GameFrame::ResourcesModule>()->bundleServices = list;
}
