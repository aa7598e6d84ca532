#pragma once

#include <string>

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace Proj_Pvlo {
struct LevelConfig;
struct SettleScoreConfig;
}  // namespace Proj_Pvlo

namespace Proj_Pvlo::UI {

// What every row and card of a level shows alike. Controls may be none.
std::string DifficultName(const LevelConfig& level);  // "Easy 3"
void ShowToneStatistic(int levelId, engine::Text* toneCount, engine::Text* toneTime);
// The grade of the player's best run; none, and the picture untouched, for a level never finished.
const SettleScoreConfig* ShowBestGrade(int levelId, engine::Image* grade);
// Of a level that is still locked.
void TellHowToUnlock(int levelId);

}  // namespace Proj_Pvlo::UI
