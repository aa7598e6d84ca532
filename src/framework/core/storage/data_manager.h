#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "framework/core/text/class_name.h"

namespace GameFrame {

// The texts of several data managers by their keys.
using DataTexts = std::map<std::string, std::string>;

// What the login and the game server have to do with the data managers. The rooms above fill it in; without
// it everything is kept on the device.
struct DataServer {
  std::function<bool()> keepsLocalFiles;  // false for guests whose progress is not kept
  // Everything has been saved; these go to the server.
  std::function<void(const DataTexts& saved)> upload;
};

// One part of what the player owns and has reached, kept as a text under its own key.
class DataManagerBase {
 public:
  virtual ~DataManagerBase() = default;

  virtual void OnInit() = 0;  // usually UpdataData()
  virtual void OnSave() = 0;  // builds the text and calls SaveLocalData
  virtual void OnRelease() = 0;

  // Nothing while the manager has not loaded: it would overwrite good data.
  void SaveLocalData(const std::string& text);
  void UpdataData();  // reads what was stored last
  // Rebuilds the state from a stored text; "" for a new player. May run again at any time.
  virtual void UpdateDataCallBack(const std::string& text) {}

  const std::string& DataKey() const { return dataKey_; }
  bool IsAutoSyn() const { return autoSyn_; }
  bool IsLoaded() const { return loaded_; }

 private:
  friend class DataManagerPool;

  std::string dataKey_;
  bool autoSyn_ = true;
  bool loaded_ = false;
};

// All data managers of the game, in the order in which they were registered, which is also the order of
// loading and saving. Main thread.
class DataManagerPool {
 public:
  static DataManagerPool& Instance();
  static DataServer& Server();

  // Once per program, before OnInit. The class states its key: static constexpr const char* ClassName =
  // "ItemManager"; Only managers of the running game, AppSetting::MineGameName, are made.
  template <class T>
  void Register(const std::string& gameName, bool autoSyn) {
    AddRegistration({typeid(T), T::ClassName, gameName, autoSyn, [] { return std::make_unique<T>(); }});
  }

  void OnInit();
  // None, with an error line, when T was not registered.
  template <class T>
  T* GetModel() {
    return static_cast<T*>(Find(typeid(T), ClassNameOf<T>()));
  }
  // Nothing before all managers are made. After a crash all of them have this state or all the one before.
  void SaveData();
  void OnRelease();

  // Every manager takes what is on the disk now, where somebody else has written.
  void ReadAgain();
  DataTexts StoredTexts() const;

  // Of the present player's files, which may belong to no manager. "" when there is none, or none readable.
  static std::string ReadText(const std::string& dataKey);
  // After a crash all files have these texts or all the ones before.
  static void WriteTexts(const DataTexts& texts);
  static bool IsRecord(const std::string& text);  // one that a manager can read
  // In order.
  std::vector<DataManagerBase*> Managers() const;

 private:
  friend class DataManagerBase;
  struct Registration {
    std::type_index type;
    std::string dataKey;
    std::string gameName;
    bool autoSyn;
    std::function<std::unique_ptr<DataManagerBase>()> make;
  };
  struct Entry {
    std::type_index type;
    std::unique_ptr<DataManagerBase> manager;
  };
  void AddRegistration(Registration registration);
  DataManagerBase* Find(std::type_index type, const std::string& className) const;

  std::vector<Registration> registrations_;
  std::vector<Entry> entries_;
  bool ready_ = false;
  DataTexts saved_;  // what the managers have given SaveData so far
};

}  // namespace GameFrame
