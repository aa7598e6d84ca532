#pragma once

#include <concepts>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "framework/core/modules/game_frame_module.h"
#include "framework/core/text/class_name.h"

namespace GameFrame {

// What the registry of modules asks of the rooms above it. They fill in what they offer when they start; what
// is empty is left out.
struct GameFrameHost {
  // Covers the screen, then calls back. When empty the change goes on at once.
  std::function<void(std::function<void()> whenCovered)> coverScreen;
  std::function<void()> hideBanner;
  std::function<void(const std::string& sceneName)> loadScene;
  std::function<bool()> isHomeScreenOurs;  // the menu of all games runs on this engine too
  std::function<void(int32_t homeEntries, float playSeconds)> checkPermissions;
  std::function<void()> showUpdateDialog;
  std::vector<std::function<void()>> onShutdown;  // called once each time the entry shuts down
};

// The registry of all modules, highest priority first, equal ones in order of registration. The main object
// initialises them one after another, starts them, and drives them every frame.
class GameFrameEntry {
 public:
  // The one module of exactly class T, made when it is missing. Look it up anew each time.
  template <std::derived_from<GameFrameModule> T>
  static T* GetModule() {
    if (GameFrameModule* module = Find(typeid(T))) return static_cast<T*>(module);
    std::unique_ptr<GameFrameModule> made;
    try {
      made = std::make_unique<T>();
    } catch (const std::exception& error) {
      RaiseCannotCreate(ClassNameOf<T>(), error.what());
    }
    return static_cast<T*>(Insert(std::move(made)));
  }
  template <std::derived_from<GameFrameModule> T>
  static bool HaveModule() {
    return Find(typeid(T)) != nullptr;
  }
  template <std::derived_from<GameFrameModule> T>
  static void ShutdownModule() {
    Drop(typeid(T));
  }
  static std::vector<GameFrameModule*> GetAllModule();

  static void Initialize(GameFrameModule* module, std::function<void()> callback);
  static void Start();
  static bool IsStarted();
  static void Update(float elapseSeconds, float realElapseSeconds);
  static void LateUpdate();
  // Only while the entry has not started.
  static void ResourcesModuleUpdate(float elapseSeconds, float realElapseSeconds);
  static void Shutdown();

  // The home screen was opened.
  static void EnterHomeUI();
  // Leaving for another game; ignored while such a change is running.
  static void StartGame(const std::string& appName, const std::string& menuScene);
  static void BackToGameGameMenu();
  static bool IsGoingToMenu();
  static const std::string& MenuScene();

  static GameFrameHost& Host();

 private:
  static GameFrameModule* Find(const std::type_info& type);
  static GameFrameModule* Insert(std::unique_ptr<GameFrameModule> module);
  static void Drop(const std::type_info& type);
  [[noreturn]] static void RaiseCannotCreate(const std::string& className, const std::string& reason);
};

}  // namespace GameFrame
