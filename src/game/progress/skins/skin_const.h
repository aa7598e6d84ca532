/*
 * Gathers the fixed names by which the parts of a skin's scene are found, and declares the way to
 * the config row of the skin in use. The names are plain constants that hold no state, while
 * NowSkinSceneConfig asks SkinManager at each call, so its answer can change when another skin is
 * chosen or a trial ends.
 */
#pragma once

namespace Proj_Pvlo {
// Declared out here because the row belongs to the outer namespace; inside Skin it would be a
// different type. A declaration is enough for returning a reference, but who reads the row's
// fields must include its table header.
struct SkinSceneConfig;
}

namespace Proj_Pvlo::Skin {

// The skin in use, and the names under which a skin's scene keeps its parts.
class SkinConst {
 public:
  // A pattern and not a finished name: {0} has to be filled in before use.
  static constexpr const char* Skin_Scene_SceneName = "LevelPlay/{0}";
  static constexpr const char* Skin_Scene_SceneCamera = "SceneCamera";
  static constexpr const char* Skin_Scene_GuideCamera = "GuideCamera";
  static constexpr const char* Skin_Scene_ToneKeyPat = "objToneKeysPat";
  static constexpr const char* Skin_Scene_BlackKeyPat = "objBlackKeyPat";
  static constexpr const char* Skin_Scene_ToneKeyLine = "ToneKeyLine";
  static constexpr const char* Skin_Scene_ToneBlockPat = "objToneBlockPat";
  static constexpr const char* Skin_Scene_TerrainPat = "objTerrainPat";
  static constexpr const char* Skin_Scene_BorderFlowPat = "objBorderFlowPat";
  static constexpr const char* Skin_Scene_MusicFlowPat = "objMusicFlowPat";
  // Wait, short and hold blocks have a second name for black; click and slide have only one, so
  // code that picks between the two forms must leave them out.
  static constexpr const char* Skin_Scene_Block_Click = "PVLO_newnote_click";
  static constexpr const char* Skin_Scene_Block_Wait = "PVLO_newnote_wait";
  static constexpr const char* Skin_Scene_Block_Wait_Black = "PVLO_newnote_wait_black";
  static constexpr const char* Skin_Scene_Block_Short = "PVLO_newnote_short";
  static constexpr const char* Skin_Scene_Block_Short_Black = "PVLO_newnote_short_black";
  static constexpr const char* Skin_Scene_Block_Hold = "PVLO_newnote_hold";
  static constexpr const char* Skin_Scene_Block_Hold_Black = "PVLO_newnote_hold_black";
  static constexpr const char* Skin_Scene_Block_Hold_Line = "gameObjectLine";
  static constexpr const char* Skin_Scene_Block_Hold_Normal = "normalBar";
  static constexpr const char* Skin_Scene_Block_Hold_Gray = "grayBar";
  static constexpr const char* Skin_Scene_Block_Slide = "PVLO_newnote_slide";
  static constexpr const char* Skin_Scene_Block_Slide_Normal = "Slide_Normal";
  static constexpr const char* Skin_Scene_Block_Slide_Gray = "Slide_Gray";
  static constexpr const char* Skin_Scene_Block_Slide_Block = "Block";
  static constexpr const char* Skin_Scene_Block_Slide_Line_1 = "Line1";
  static constexpr const char* Skin_Scene_Block_Slide_Line_2 = "Line2";
  static constexpr const char* Skin_Scene_Block_Slide_Line_joint = "Joint";
  static constexpr const char* Skin_Scene_Block_Slide_Bar = "Bar";
  static constexpr const char* Skin_Scene_Block_Slide_Arrow = "Arrow";
  static constexpr const char* Skin_Scene_PerfectLine = "PerfectLine";
  static constexpr const char* Skin_Scene_ShowGIF_Path = "skinshowgif";

  // Offline always the first.
  static const SkinSceneConfig& NowSkinSceneConfig();
};

}  // namespace Proj_Pvlo::Skin
