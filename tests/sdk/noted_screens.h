/*
 * Takes the place of the device's screens in tests. Toasts, questions and pages are noted by their
 * text or title, while text input, purchases and interstitials are answered within the call. The
 * callbacks of Ask and ShowVideo are kept, so a test decides when and how they are answered.
 */
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "sdk/port/device_screens.h"

// Screens that note what they show; the test answers.
class NotedScreens : public sdk::DeviceScreens {
 public:
  void ShowToast(const std::string& text, float) override { toasts.push_back(text); }
  void Ask(const sdk::DeviceQuestion& question, std::function<void(bool)> answer) override {
    questions.push_back(question.title);
    answers.push_back(std::move(answer));
  }
  void ShowPage(const sdk::DevicePage& page, std::function<void(bool)>) override {
    pages.push_back(page.title);
  }
  void AskText(const sdk::DeviceQuestion&, std::function<void(std::optional<std::string>)> answer) override {
    // The comma and the equals sign test how separators in a name are handled.
    answer("Ann, the = first");
  }
  void ShowPurchase(const sdk::DeviceProduct&, std::function<void(bool)> answer) override { answer(true); }
  // Holds the latest video only, and stays empty until one is shown.
  void ShowVideo(float, std::function<void(bool)> closed) override { video = std::move(closed); }
  void ShowInterstitial(std::function<void()> closed) override { closed(); }
  void ShowBanner(bool) override {}

  std::vector<std::string> toasts, questions, pages;
  // Runs parallel to questions until a test takes the answers out.
  std::vector<std::function<void(bool)>> answers;
  std::function<void(bool)> video;
};
