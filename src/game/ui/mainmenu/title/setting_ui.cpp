/*
 * Connects the controls of the settings screen with the values they change. The switches and the
 * plus and minus buttons all go the same way: a tap changes the value at its owner, the
 * preferences are saved, and Refresh reads everything back into the controls. The language goes
 * through the dropdown's own event instead. The screen keeps no copy of a setting, so what it
 * shows is what the owners hold.
 */
#include "game/ui/mainmenu/title/setting_ui.h"

#include <algorithm>
#include <iterator>

#include "engine/scene/scene_object.h"
#include "framework/audio/audio_manager.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/storage/user_data_prefs.h"
#include "framework/core/text/text.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/system_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/play/touch/lines/touch_const.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/login/user_net_control.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/user/app_user_manager.h"

namespace Proj_Pvlo::UI {

using GameFrame::AudioManager;
using GameFrame::ELangType;
using GameFrame::GlobalData;
using GameFrame::VoiceType;
using KRMSDK::SDKExtension;
using KRMSDK::SDKOpenFunction;
using Touch::TouchConst;

namespace {

// In the order of the template's options.
constexpr ELangType kLanguages[] = {ELangType::EN, ELangType::ZH_CN, ELangType::ZH_TW, ELangType::JA,
                                    ELangType::KO};

bool IsOn(float volume) {
  return volume > 0.99f;
}

// Takes the present volume and sets the opposite: 1 becomes 0, while 0.5 counts as off and so
// becomes 1.
void Switch(VoiceType voice, float volume) {
  AudioManager::Instance().SetMusicGameVolume(voice, IsOn(volume) ? 0 : 1);
}

// Uses a slider as a switch that stands at one of its two ends. A missing slider or a missing
// child "on" is passed over.
void ShowSwitch(engine::Slider* slider, bool isOn) {
  if (!slider) return;
  slider->SetValue(isOn ? 1 : 0, false);
  if (engine::SceneObject* on = slider->Object()->Child("on")) on->SetActive(isOn);
}

// The pointer is dereferenced at once, so the language module has to be there before this screen
// is used.
GameFrame::LangModule& Lang() {
  return *GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
}

}  // namespace

void SettingUI::Awake() {
  // Wraps an action in what follows each change. Saving and Refresh come after the action, since
  // both need the new value.
  const auto change = [this](const GameFrame::PartBase& part, std::function<void()> action) {
    OnTap(part, [this, action = std::move(action)] {
      action();
      GameFrame::UserDataPrefs::OnSave();
      Refresh();
    });
  };
  // The volume is read at each tap and not when the handler is made, so that taps switch back and
  // forth.
  change(objMusic, [] { Switch(VoiceType::Music, GlobalData::MusicGameVolume); });
  change(silderSound, [] { Switch(VoiceType::Sound, GlobalData::SoundGameVolume); });
  change(silderVibration, [] { GlobalData::Vibration = !GlobalData::Vibration; });
  change(btnDetectAdaptAdd, [this] { ChangeDetectTime(1); });
  change(btnDetectAdaptSub, [this] { ChangeDetectTime(-1); });
  change(btnSpeedAdd, [] { Touch::TouchControl::I().ChangeLevelPlayRate(true); });
  change(btnSpeedSub, [] { Touch::TouchControl::I().ChangeLevelPlayRate(false); });
  // The choice arrives with an index, so it has a handler of its own and doesn't pass through
  // change.
  drpLanguage->changed.Add(this, [this](int index) { ChooseLanguage(index); });

  BindPlatform();
  OnTap(btnBack, AudioDefine::close, [this] { CloseSelf(); });
  OnTap(btnUser, AudioDefine::none, [this] {
    UserNetControl::I().CutoverLogin();
    CloseSelf();
  });
}

void SettingUI::BindPlatform() {
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowFeedback, btnFadeBack.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowShare, btnShare.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowPolicy, btnShowPolicy.Get());
  // Sharing has a tap action besides its binding, while feedback and policy get only the binding
  // here.
  OnTap(btnShare, AudioDefine::none, [] { KRMSDK::AppUserManager::Instance().ShowShare("", ""); });
}

void SettingUI::ChangeDetectTime(int way) {
  const SettingConfig& settings = SystemTables::Instance().settingConfig;
  // The way is 1 or -1, and the table gives the size of the step. With a step of 5 and a top of
  // 100, a time of 95 goes to 100, but the next step would give 105 and is dropped, not cut down
  // to 100.
  const int time = TouchConst::DetectAdaptTime() + way * settings.DetectAdapte_Spacing;
  // Only the bound that lies ahead is checked, so a time already beyond one bound can still be
  // moved back towards the range. The floor is stored without its sign: 100 allows times down to
  // -100.
  const bool isInRange = way > 0 ? time <= settings.DetectAdapte_Top : time >= -settings.DetectAdapte_Floor;
  if (isInRange) TouchConst::SetDetectAdaptTime(time);
}

void SettingUI::ChooseLanguage(int index) {
  PlaySound(AudioDefine::click);
  // The dropdown's index goes straight into the array, so the template may not have more options
  // than kLanguages has entries.
  Lang().SwitchLang(kLanguages[index]);
  // Rows that are made of several texts write them anew.
  Msg::ChapterUI_RefreshLevelMusics.Send({});
}

void SettingUI::Refresh() {
  ShowSwitch(objMusic.Get(), IsOn(GlobalData::MusicGameVolume));
  ShowSwitch(silderSound.Get(), IsOn(GlobalData::SoundGameVolume));
  ShowSwitch(silderVibration.Get(), GlobalData::Vibration);
  textDetectAdaptTime->SetText(std::to_string(TouchConst::DetectAdaptTime()) + " ms");
  // The cast keeps the fraction: a rate of 125 gives 1.25, where a division of whole numbers would
  // give 1.
  const float speed = static_cast<float>(Audio::AudioConst::LevelPlayRate()) / 100;
  textSpeed->SetText(GameFrame::Utility::Text::Format("x{0}", speed));
  // The place in the array is also the option's index, so JA, the fourth entry, gives 3. A
  // language that isn't on offer leaves the dropdown as it is.
  const auto language = std::find(std::begin(kLanguages), std::end(kLanguages), Lang().LangType());
  if (language != std::end(kLanguages))
    drpLanguage->SetChosen(static_cast<int>(language - std::begin(kLanguages)), false);
}

}  // namespace Proj_Pvlo::UI
