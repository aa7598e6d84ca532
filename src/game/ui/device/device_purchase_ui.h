/*
 * Declares the sheet that asks about one purchase and gives its answer through a callback, at most
 * once.
 */
#pragma once

#include <functional>

#include "game/ui/device/device_sheet.h"
#include "sdk/port/device_screens.h"

namespace Proj_Pvlo {

// The store of the device asks whether to pay.
class DevicePurchaseUI : public DeviceSheet {
  GF_SCREEN(DevicePurchaseUI, "Device")
  DevicePurchaseUI(sdk::DeviceProduct product, std::function<void(bool paid)> answer);
  void Awake() override;
  // Sending the sheet away counts as not paying.
  void Dismiss() override { Answer(false); }

 private:
  void Answer(bool paid);
  void ShowProduct();

  Part<engine::Image> imgProduct{this, "imgProduct"};
  Part<engine::Text> textProduct{this, "textProduct"}, textPrice{this, "textPrice"};
  Part<engine::Text> textNote{this, "textNote"};
  Part<engine::Button> btnCancel{this, "btnCancel"}, btnBuy{this, "btnBuy"};
  // A copy of its own, because Awake reads it when the template has arrived, after the
  // constructor's caller has gone on.
  const sdk::DeviceProduct product_;
  const std::function<void(bool)> answer_;
};

}  // namespace Proj_Pvlo
