#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "engine/base/subscription.h"
#include "framework/core/data/json.h"
#include "framework/server/http_protocol.h"

namespace GameFrame {

// The client of the game's data server. Each protocol has a number, a path below the server's address, and a
// record that its answer is read into. Answers reach the game as messages (http_protocol.h); of one that is
// late, foreign or refused there is HttpFailed. Main thread.
class HttpManager {
 public:
  static HttpManager& Instance();
  static void Dispose();

  // Nothing is sent before. Later calls change nothing.
  void Init(const std::string& baseUrl);

  // The game's own protocols, from 1001 up. `receive` gets the data of good answers.
  template <class Data>
  void AddProtocol(int32_t protocolId, const std::string& path, std::function<void(const Data&)> receive) {
    Add(protocolId, path, [receive = std::move(receive)](const Tools::JsonValue& json) {
      Data data;
      if (!Tools::ReadJson(json, data)) return false;
      receive(data);
      return true;
    });
  }

  void Send(int32_t protocolId) { SendText(protocolId, std::nullopt); }
  template <Record Request>
  void Send(int32_t protocolId, const Request& request) {
    SendText(protocolId, Tools::Json::ToJson(request));
  }

  void RequestServerTime() { Send(HttpProtocolType::ServerTime); }
  // Texts of a few frames leave as one request, of each key the last one.
  void RequestUploadGameData(const std::string& dataKey, const std::string& jsonData);
  // The program ends: what is pending leaves now, and has so long to arrive.
  void Finish(double seconds);

  // An answer of this protocol is not what it should be.
  static void Refuse(int32_t protocolId, const std::string& why);

 private:
  static void Fail(int32_t protocolId, int32_t code, const std::string& why);
  void FinishUpload();
  using Receive = std::function<bool(const Tools::JsonValue& data)>;  // false: it is not what it should be
  struct Protocol {
    std::string address;
    Receive receive;
  };
  void Add(int32_t protocolId, const std::string& path, Receive receive);
  void AddBuiltIn();
  void SendText(int32_t protocolId, std::optional<std::string> json);
  void TakeAnswer(int32_t protocolId, const std::string& text);

  std::string baseUrl_;
  std::map<int32_t, Protocol> protocols_;
  int32_t logins_ = 0;  // answers that belong to an earlier one are too late
  std::map<std::string, std::string> pendingUploads_;
  int32_t uploadDelayFrames_ = 0;
  bool isUploading_ = false;
  engine::Subscription everyFrame_;  // while texts are pending
};

}  // namespace GameFrame
