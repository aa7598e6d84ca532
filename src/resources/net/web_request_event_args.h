/*
 * Defines the records handed to a web request's callback: a common base that tells which request
 * it is, and one type for each of its stages, with the answer or the error message where there is
 * one.
 */
#pragma once

#include <any>
#include <cstdint>
#include <string>
#include <utility>

#include "framework/core/events/game_frame_event_args.h"

// What the callback of a web request is told.
namespace GameFrame {

struct WebRequestBaseEventArgs : GameFrameEventArgs {
  WebRequestBaseEventArgs(int32_t serialId, std::string webRequestUri, std::any userData)
      : SerialId(serialId), WebRequestUri(std::move(webRequestUri)), UserData(std::move(userData)) {}

  int32_t SerialId;
  std::string WebRequestUri;
  // To be read with std::any_cast and the exact type that was stored.
  std::any UserData;
};

struct WebRequestStartEventArgs : WebRequestBaseEventArgs {
  using WebRequestBaseEventArgs::WebRequestBaseEventArgs;
};

struct WebRequestSuccessEventArgs : WebRequestBaseEventArgs {
  using WebRequestBaseEventArgs::WebRequestBaseEventArgs;
  // Refers into this record, so a callback that needs the bytes after it returns must copy them.
  const std::string& GetWebResponseBytes() const { return webResponseBytes; }
  std::string webResponseBytes;
};

struct WebRequestFailureEventArgs : WebRequestBaseEventArgs {
  using WebRequestBaseEventArgs::WebRequestBaseEventArgs;
  std::string ErrorMessage;  // "Timeout" when time ran out
};

}  // namespace GameFrame
