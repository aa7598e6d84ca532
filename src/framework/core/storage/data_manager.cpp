#include "framework/core/storage/data_manager.h"

#include <algorithm>
#include <utility>

#include "engine/base/reset.h"
#include "engine/base/utf8.h"
#include "engine/files/files.h"
#include "framework/core/data/json.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/file_manager.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/storage/xxtea_helper.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {
namespace {

constexpr const char* kFileEnding = ".txt";

bool IsRecordFile(const std::string& bytes) {
  const auto text = XXTEAHelper::Decrypt(bytes, AppSetting::FileKey);
  return text && DataManagerPool::IsRecord(*text);
}

// Of the player's files.
std::string Folder() {
  GamePath& paths = GamePath::Instance();
  if (paths.MineGameDataPath().empty()) paths.FindMineGamePath();
  return engine::files::FolderOf(paths.MineGameDataPath());
}

// What was interrupted; when that fails, each file still has the older state.
void FinishSaving() {
  try {
    engine::files::FinishTogether(Folder());
  } catch (...) {
    CLog::Error("The last state could not be restored: " + DescribeCurrentException());
  }
}

bool KeepsLocalFiles() {
  const auto& keeps = DataManagerPool::Server().keepsLocalFiles;
  return !keeps || keeps();
}

const engine::OnReset reset(engine::ResetStep::Memory, [] { DataManagerPool::Server() = {}; });

}  // namespace

void DataManagerBase::SaveLocalData(const std::string& text) {
  if (loaded_) DataManagerPool::Instance().saved_[dataKey_] = text;
}

void DataManagerBase::UpdataData() {
  UpdateDataCallBack(DataManagerPool::ReadText(dataKey_));
  loaded_ = true;
}

DataManagerPool& DataManagerPool::Instance() {
  static DataManagerPool pool;
  return pool;
}
DataServer& DataManagerPool::Server() {
  static DataServer server;
  return server;
}

void DataManagerPool::AddRegistration(Registration registration) {
  for (const auto& other : registrations_) {
    if (other.type == registration.type) return;
  }
  registrations_.push_back(std::move(registration));
}

void DataManagerPool::OnInit() {
  for (const Registration& registration : registrations_) {
    if (registration.gameName != AppSetting::MineGameName()) continue;
    try {
      auto manager = registration.make();
      manager->dataKey_ = registration.dataKey;
      manager->autoSyn_ = registration.autoSyn;
      DataManagerBase* const added = manager.get();
      entries_.push_back({registration.type, std::move(manager)});
      added->OnInit();
    } catch (...) {
      CLog::Error("The data of " + registration.dataKey +
                  " can't be set up, it stays as new: " + DescribeCurrentException());
    }
  }
  ready_ = true;
  CLog::Log("初始化DataManagerPool完成");
}

DataManagerBase* DataManagerPool::Find(std::type_index type, const std::string& className) const {
  for (const Entry& entry : entries_) {
    if (entry.type == type) return entry.manager.get();
  }
  CLog::Error("未找到[" + className + "]数据管理器");
  return nullptr;
}

void DataManagerPool::SaveData() {
  if (!ready_) return;
  for (DataManagerBase* manager : Managers()) {
    try {
      manager->OnSave();
    } catch (...) {
      CLog::Error("保存数据[" + manager->dataKey_ + "]时发生异常=" + DescribeCurrentException());
    }
  }
  DataTexts texts = std::exchange(saved_, {});
  if (texts.empty()) return;
  WriteTexts(texts);
  for (const DataManagerBase* manager : Managers())
    if (!manager->autoSyn_) texts.erase(manager->dataKey_);
  if (const auto upload = Server().upload) upload(texts);
}

void DataManagerPool::ReadAgain() {
  for (DataManagerBase* manager : Managers()) {
    try {
      manager->UpdataData();
    } catch (...) {
      CLog::Error("The data of " + manager->dataKey_ + " can't be read again: " + DescribeCurrentException());
    }
  }
}

DataTexts DataManagerPool::StoredTexts() const {
  DataTexts texts;
  for (const DataManagerBase* manager : Managers()) {
    std::string text = ReadText(manager->dataKey_);
    if (!text.empty()) texts[manager->dataKey_] = std::move(text);
  }
  return texts;
}

void DataManagerPool::OnRelease() {
  SaveData();
  for (DataManagerBase* manager : Managers()) {
    try {
      manager->OnRelease();
    } catch (...) {
      CLog::Error(manager->dataKey_ + " did not let go of its data: " + DescribeCurrentException());
    }
  }
  entries_.clear();
  ready_ = false;
  engine::files::Flush();
}

std::string DataManagerPool::ReadText(const std::string& dataKey) {
  try {
    engine::files::Flush();
    FinishSaving();
    const auto bytes = engine::files::ReadGood(Folder() + "/" + dataKey + kFileEnding, IsRecordFile);
    return bytes ? FileManager::DecryptString(*bytes) : std::string();
  } catch (...) {
    CLog::Error("读取本地文件发生异常" + DescribeCurrentException());
    return {};
  }
}

void DataManagerPool::WriteTexts(const DataTexts& texts) {
  if (!KeepsLocalFiles()) return;
  try {
    engine::files::Contents contents;
    for (const auto& [dataKey, text] : texts)
      contents[dataKey + kFileEnding] = FileManager::EncryptString(text);
    engine::files::ReplaceTogetherLater(Folder(), std::move(contents));
  } catch (...) {
    CLog::Error("存储本地文件发生异常：" + DescribeCurrentException());
  }
}

bool DataManagerPool::IsRecord(const std::string& text) {
  if (!engine::utf8::IsValid(text)) return false;
  const Tools::JsonValue json = Tools::Json::Deserialize(text);
  return json.AsMap() && !json.AsMap()->empty();  // an empty one would make the player begin anew
}

std::vector<DataManagerBase*> DataManagerPool::Managers() const {
  std::vector<DataManagerBase*> managers;
  for (const Entry& entry : entries_) managers.push_back(entry.manager.get());
  return managers;
}

}  // namespace GameFrame
