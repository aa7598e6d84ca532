#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "resources/loading/resources_info.h"

namespace GameFrame {

class ResourcesModule;

enum class LoadState : int32_t { State_None = 0, State_Loading = 1, State_Error = 2, State_Complete = 3 };

// Gathers the requests for one bundle and answers them in their order. Kept by the module for good.
class ResLoader : public std::enable_shared_from_this<ResLoader> {
 public:
  using CompleteHandler = std::function<void(const ResourcesInfoRef& info)>;

  ResLoader(ResourcesModule& module, std::string bundleName)
      : bundleName(std::move(bundleName)), module_(module) {}
  virtual ~ResLoader() = default;

  // In the frame after a request: answers it, or asks the module for a place among the running loads.
  virtual void Start() = 0;
  // The module has given it the place.
  virtual void LoadBundle() = 0;
  bool isComplete() const { return state == LoadState::State_Error || state == LoadState::State_Complete; }

  const std::string bundleName;
  LoadState state = LoadState::State_None;
  AssetArgs args;  // of the latest request
  std::vector<CompleteHandler> onComplete;
  int32_t slots = 0;  // running loads; scenes may have several

 protected:
  void Answer(const ResourcesInfoRef& info);

  ResourcesModule& module_;
};

// Loads a bundle once and keeps its record until it is unloaded.
class AssetResLoader : public ResLoader {
 public:
  using ResLoader::ResLoader;
  void Start() override;
  void LoadBundle() override;

 private:
  void Loaded(const std::shared_ptr<AssetBundle>& bundle);
  ResourcesInfoRef info_;
};

// Loads its scene anew each time it is asked for.
class SceneLoader : public ResLoader {
 public:
  using ProgressHandler = std::function<void(float progress)>;
  using ResLoader::ResLoader;
  void Start() override;
  void LoadBundle() override;

  std::string sceneName;
  bool isAdditive = false;
  std::vector<ProgressHandler> onProgress;
};

}  // namespace GameFrame
