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

bool IsRecord(const std::string& text) {
  return engine::utf8::IsValid(text) && !Tools::Json::Deserialize(text).IsNone();
}

bool IsRecordFile(const std::string& bytes) {
  const auto text = XXTEAHelper::Decrypt(bytes, AppSetting::FileKey);
  return text && IsRecord(*text);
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

bool DataManagerBase::IsOnServer() const {
  const auto& isUseServer = DataManagerPool::Server().isUseServer;
  return autoSyn_ && isUseServer && isUseServer();
}

std::string DataManagerBase::FileName() const {
  return dataKey_ + ".txt";
}

void DataManagerBase::WriteFile(const std::string& text) const {
  if (!saveLocal_ || !KeepsLocalFiles()) return;
  try {
    std::string bytes = FileManager::EncryptString(text);
    if (auto& together = DataManagerPool::Instance().together_)
      together->insert_or_assign(FileName(), std::move(bytes));
    else
      engine::files::ReplaceLater(Folder() + "/" + FileName(), std::move(bytes),
                                  engine::files::Backup::KeepLast);
  } catch (...) {
    CLog::Error("存储本地文件发生异常：" + DescribeCurrentException());
  }
}

void DataManagerBase::SaveLocalData(const std::string& text) {
  if (!loaded_) return;
  WriteFile(text);
  if (!IsOnServer()) return;
  const DataServer& server = DataManagerPool::Server();
  if (saveLocal_ && server.raiseVersion) server.raiseVersion(dataKey_);
  if (server.upload) server.upload(dataKey_, text);
}

std::string DataManagerBase::ReadLocalData() {
  try {
    engine::files::Flush();
    FinishSaving();
    const auto bytes = engine::files::ReadGood(Folder() + "/" + FileName(), IsRecordFile);
    return bytes ? FileManager::DecryptString(*bytes) : std::string();
  } catch (...) {
    CLog::Error("读取本地文件发生异常" + DescribeCurrentException());
    return {};
  }
}

void DataManagerBase::UpdataData(bool fromServer) {
  const auto& request = DataManagerPool::Server().request;
  if (fromServer && request && IsOnServer()) {
    request(dataKey_);
  } else {
    Load(ReadLocalData());
  }
}

void DataManagerBase::Load(const std::string& text) {
  UpdateDataCallBack(text);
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

DataManagerBase* DataManagerPool::FindByKey(const std::string& dataKey) const {
  for (const Entry& entry : entries_) {
    if (entry.manager->dataKey_ == dataKey) return entry.manager.get();
  }
  return nullptr;
}

void DataManagerPool::SaveData() {
  if (!ready_) return;
  together_.emplace();
  for (DataManagerBase* manager : Managers()) {
    try {
      manager->OnSave();
    } catch (...) {
      CLog::Error("保存数据[" + manager->dataKey_ + "]时发生异常=" + DescribeCurrentException());
    }
  }
  auto contents = *std::exchange(together_, std::nullopt);
  if (!contents.empty()) engine::files::ReplaceTogetherLater(Folder(), std::move(contents));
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

void DataManagerPool::ReceiveServerData(const std::string& dataKey, const std::string& text) {
  CLog::Log("接收到服务器回传数据Key[" + dataKey + "] Info[" + std::to_string(text.size()) + "]");
  DataManagerBase* const manager = FindByKey(dataKey);
  if (!manager) return;
  if (IsRecord(text)) {
    manager->Load(text);
    manager->WriteFile(text);
  } else if (!manager->loaded_) {
    manager->Load(manager->ReadLocalData());  // the server has nothing for this player
  }
}

void DataManagerPool::SaveForUpload(const std::vector<std::string>& dataKeys) {
  for (const std::string& dataKey : dataKeys) {
    DataManagerBase* const manager = FindByKey(dataKey);
    if (!manager) continue;
    CLog::Log("Uploads the data of " + dataKey + ".");
    manager->saveLocal_ = false;
    try {
      manager->OnSave();
    } catch (...) {
      CLog::Error("保存数据[" + dataKey + "]时发生异常=" + DescribeCurrentException());
    }
    manager->saveLocal_ = true;
  }
}

std::vector<DataManagerBase*> DataManagerPool::Managers() const {
  std::vector<DataManagerBase*> managers;
  for (const Entry& entry : entries_) managers.push_back(entry.manager.get());
  return managers;
}

}  // namespace GameFrame
