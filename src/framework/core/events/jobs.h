/*
 * Describes two kinds of work for a task pool: a download into a local file and a request answered
 * in memory. Both add their own data to the pooled task's number, priority and callback, and
 * describe themselves in the pool's task lists by local path or by address. Create hands out a
 * shared job; after Clear, whoever still holds the pointer sees only defaults.
 */
#pragma once

#include <any>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "framework/core/events/task_pool.h"

namespace GameFrame {

enum class DownloadJobStatus : int32_t { Todo = 0, Doing = 1, Done = 2, Error = 3 };
enum class WebRequestJobStatus : int32_t { Todo = 0, Doing = 1, Done = 2, Error = 3 };

using HttpHeaders = std::map<std::string, std::string>;

// A file to be fetched into a local file.
class DownloadJob : public PooledTask {
 public:
  static std::shared_ptr<DownloadJob> Create(const std::string& downloadPath, const std::string& downloadUri,
                                             int32_t priority, int32_t flushSize, float timeout,
                                             std::any userData, ResultHandler resultCallBack);
  std::string Description() const override { return DownloadPath; }
  void Clear() override;

  // Separate from the base's Done, which is the flag that makes the pool free the agent.
  DownloadJobStatus Status = DownloadJobStatus::Todo;
  std::string DownloadPath;
  std::string DownloadUri;
  int32_t FlushSize = 0;  // bytes
  float Timeout = 0;      // seconds for the whole transfer
  // Create takes no size, so this stays -1 unless it is set afterwards.
  int64_t Size = -1;      // bytes that the file must have; -1: unknown
  std::any UserData;
};

// A request whose whole answer is wanted in memory.
class WebRequestJob : public PooledTask {
 public:
  static std::shared_ptr<WebRequestJob> Create(const std::string& webRequestUri,
                                               std::optional<std::string> postData, int32_t priority,
                                               float timeout, std::any userData, ResultHandler resultCallBack,
                                               const std::optional<HttpHeaders>& headers);
  std::string Description() const override { return WebRequestUri; }
  void Clear() override;
  const std::optional<std::string>& GetPostData() const { return postData_; }

  WebRequestJobStatus Status = WebRequestJobStatus::Todo;
  std::string WebRequestUri;
  float Timeout = 0;  // seconds
  std::any UserData;
  std::optional<HttpHeaders> HttpHead;

 private:
  // Without a value no post data was given, which is not the same as an empty text.
  std::optional<std::string> postData_;
};

}  // namespace GameFrame
