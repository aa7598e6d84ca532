#pragma once

#include <cstdint>
#include <string>

namespace GameFrame {

enum class EReleasePlatform : int32_t { RPAndroid = 1, RPGoogle = 2, RPIOS = 3 };
enum class MineGameModel : int32_t {
  None = 0,
  LevelModel = 1,
  InterminableModel = 2,
  PVPModel = 3,
  Customize = 4
};

// What build and device decide, set once at start.
class AppSetting {
 public:
  // Becomes a folder and a part of addresses: letters, digits, "_" and "-" only, anything else raises.
  // Without one the folder that the program lies in names the game.
  static const std::string& MineGameName();
  static void SetMineGameName(const std::string& name);

  static inline MineGameModel mineGameModel = MineGameModel::None;
  static inline std::string mineGameModelName = "None";
  static inline bool IsPortrait = false;
  static inline bool isHeightCtrWidthFixedWidth = true;
  static inline float BangsPixel = 0;  // height of the notch in units of the user interface
  static inline bool IsBangs = false;
  static inline std::string PlatformName = "Linux";
  static inline std::string StreamingAssetsURL;  // address of the shipped files with a final "/"
  static inline bool IsReleaseAB = false;
  static inline bool IsIgnoreSDK = false;
  static inline bool IsVersionPackage = false;
  static inline bool IsLogWanted = false;  // every line, in a release build too
  static inline EReleasePlatform EPlatformType = EReleasePlatform::RPAndroid;
  static inline std::string FileKey = "kL7wQ2";  // disguises stored files; six characters
  static inline std::string KeywordFile = "Keywords.txt";
};

}  // namespace GameFrame
