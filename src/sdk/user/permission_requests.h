/*
 * Declares two permission prompts built on the shared request base, each giving its own rank and
 * its own test of whether it may ask now.
 */
#pragma once

#include <cstdint>

#include "framework/core/modules/permission_request.h"

namespace KRMSDK::Permission {

// Notifications on the device.
class PushPermissionRequest final : public GameFrame::PermissionRequestBase {
 public:
  PushPermissionRequest();
  int32_t Priority() const override { return 10; }
  bool CanRequest(int32_t homeEntries, float playSeconds) override;
  void Request() override;
  // Overridden by this request alone; the other keeps the behaviour it inherits.
  void ActivelyRequestPermission() override;
};

// Being followed by adverts from app to app.
class IdfaPermissionRequest final : public GameFrame::PermissionRequestBase {
 public:
  IdfaPermissionRequest();
  int32_t Priority() const override { return 20; }
  bool CanRequest(int32_t homeEntries, float playSeconds) override;
  void Request() override;
};

}  // namespace KRMSDK::Permission
