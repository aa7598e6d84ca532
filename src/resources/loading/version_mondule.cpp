#include "resources/loading/version_mondule.h"

#include <map>

#include "engine/app/window.h"
#include "engine/net/net.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/file_manager.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/storage/keyword_encryption.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"
#include "resources/bundles/streaming_manifest_reader.h"
#include "resources/loading/resources_module.h"

namespace GameFrame {
namespace {

constexpr float kUsualDotsPerInch = 96;

// The lists read in this run, by game.
std::map<std::string, std::shared_ptr<IBundleServices>>& ServicesByGame() {
  static std::map<std::string, std::shared_ptr<IBundleServices>> services;
  return services;
}

}  // namespace

void VersionMondule::Initialize() {
  const float dotsPerInch = engine::Window::DotsPerInch();
  Utility::Converter::ScreenDpi = dotsPerInch > 0 ? dotsPerInch : kUsualDotsPerInch;
  if (isInitialized) return FinishInitialize();

  KeywordEncryption::LoadKeywords();
  const auto known = ServicesByGame().find(AppSetting::MineGameName());
  if (known != ServicesByGame().end()) {
    bundleServices_ = known->second;
    return CompleteInitialize();
  }
  engine::WebRequest request;
  request.address = AppSetting::StreamingAssetsURL.empty() ? GamePath::Instance().StreamingAssetsPath() + "/"
                                                           : AppSetting::StreamingAssetsURL;
  request.address += "ABFiles.txt";
  request.ownFiles = true;
  CLog::Log("StreamingABFiles" + request.address);
  transfer_ =
      engine::Net::Send(std::move(request), [this](const engine::WebAnswer& answer) { ReadList(answer); });
}

void VersionMondule::Shutdown() {
  GameFrameModule::Shutdown();
  if (transfer_) transfer_->Abort();
}

// Without a list the game goes on with an empty one; it is read again at the next start of the modules.
void VersionMondule::ReadList(const engine::WebAnswer& answer) {
  const auto reader = std::make_shared<StreamingManifestReader>();
  bundleServices_ = reader;
  try {
    if (!answer.Good()) throw GameFrameException(answer.error);
    reader->ReadStreamingPatchManifest(AppSetting::IsReleaseAB ? FileManager::DecryptString(answer.body)
                                                               : answer.body);
    ServicesByGame()[AppSetting::MineGameName()] = reader;
  } catch (const GameFrameException& error) {
    CLog::Error(std::string("加载ABFileStreaming错误：") + error.what());
  }
  CompleteInitialize();
}

void VersionMondule::CompleteInitialize() {
  GameFrameEntry::GetModule<ResourcesModule>()->bundleServices = bundleServices_;
  CLog::Log("初始化VersionMondule完成");
  FinishInitialize();
}

}  // namespace GameFrame
