/*
 * Gives senders and listeners of a running level one shared constant per message, whose template
 * arguments fix what travels with it. Judgements from play come first, then what drives the
 * level's screen, then the guide's messages. Being inline constexpr, each constant is one object
 * for all files that include it.
 */
#pragma once

#include "framework/core/events/message.h"
#include "game/config/tables/game_define.h"
#include "game/play/audio/fall/note_types.h"

// What a running level tells: its judgements, and what the screen over the field shall show.
namespace Proj_Pvlo::Msg {

using GameFrame::Message;

// Carries the judgement as a value, whereas Touch_Perfect to Touch_Miss carry nothing and tell it
// by which one is sent.
inline constexpr Message<Touch::TouchDetectType> Touch_ShowTouchDetect{"Touch_ShowTouchDetect"};
inline constexpr Message<int> Touch_Combo{"Touch_Combo"};  // the longest so far
inline constexpr Message<> Touch_Perfect{"Touch_Perfect"}, Touch_Great{"Touch_Great"};
inline constexpr Message<> Touch_Good{"Touch_Good"}, Touch_Miss{"Touch_Miss"};

inline constexpr Message<> MainUI_InitLevelInfo{"MainUI_InitLevelInfo"};
inline constexpr Message<> MainUI_InitLevelItem{"MainUI_InitLevelItem"};
inline constexpr Message<LevelItemType> MainUI_RefreshLevelItem{"MainUI_RefreshLevelItem"};
inline constexpr Message<bool> MainUI_ShowMask{"MainUI_ShowMask"};
inline constexpr Message<> MainUI_ShowStartReady{"MainUI_ShowStartReady"};
inline constexpr Message<> MainUI_ShowLevelInfoDisposeAnima{"MainUI_ShowLevelInfoDisposeAnima"};
inline constexpr Message<> MainUI_ShowFinale{"MainUI_ShowFinale"};
inline constexpr Message<> MainUI_ClosePause{"MainUI_ClosePause"};

inline constexpr Message<> Guide_Excute_Start{"Guide_Excute_Start"};
inline constexpr Message<Touch::TouchDetectType> Guide_LearningLevel_Break{"Guide_LearningLevel_Break"};

}  // namespace Proj_Pvlo::Msg
