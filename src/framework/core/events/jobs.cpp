#include "framework/core/events/jobs.h"

#include <utility>

namespace GameFrame {

std::shared_ptr<DownloadJob> DownloadJob::Create(const std::string& downloadPath,
                                                 const std::string& downloadUri, int32_t priority,
                                                 int32_t flushSize, float timeout, std::any userData,
                                                 ResultHandler resultCallBack) {
  static int32_t lastId = 0;
  auto job = std::make_shared<DownloadJob>();
  // Numbers start at 1, so a cleared job, whose SerialId is 0 again, matches none given out here.
  // Web requests count on their own, so the same number can occur in both kinds.
  job->SerialId = ++lastId;
  job->Priority = priority;
  job->ResultCallBack = std::move(resultCallBack);
  job->DownloadPath = downloadPath;
  job->DownloadUri = downloadUri;
  job->FlushSize = flushSize;
  job->Timeout = timeout;
  job->UserData = std::move(userData);
  return job;
}

// Assigning a fresh job also resets the base's fields, sets Size back to -1 and lets go of the
// callback and UserData.
void DownloadJob::Clear() {
  *this = {};
}

std::shared_ptr<WebRequestJob> WebRequestJob::Create(const std::string& webRequestUri,
                                                     std::optional<std::string> postData, int32_t priority,
                                                     float timeout, std::any userData,
                                                     ResultHandler resultCallBack,
                                                     const std::optional<HttpHeaders>& headers) {
  static int32_t lastId = 0;
  auto job = std::make_shared<WebRequestJob>();
  job->SerialId = ++lastId;
  job->Priority = priority;
  job->ResultCallBack = std::move(resultCallBack);
  job->WebRequestUri = webRequestUri;
  job->postData_ = std::move(postData);
  job->Timeout = timeout;
  job->UserData = std::move(userData);
  job->HttpHead = headers;
  return job;
}

// The headers may hold a login token.
void WebRequestJob::Clear() {
  *this = {};
}

}  // namespace GameFrame
