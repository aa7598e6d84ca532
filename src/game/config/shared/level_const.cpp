/*
 * Small helpers around levels: grades and level ids looked up in the music tables, a vector read
 * from text, and the size in the world of everything drawn below an object.
 */
#include "game/config/shared/level_const.h"

#include <limits>
#include <vector>

#include "engine/base/numbers.h"
#include "engine/render/drawable.h"
#include "engine/scene/scene_object.h"
#include "game/config/tables/music_tables.h"

namespace Proj_Pvlo::Level {

namespace {

void Enclose(const engine::Drawable& drawable, engine::Vec3& low, engine::Vec3& high) {
  engine::Vec3 from, to;
  if (const auto* mesh = dynamic_cast<const engine::MeshRenderer*>(&drawable)) {
    mesh->Bounds(from, to);
  } else {
    const engine::Box box = drawable.LocalBounds();
    const auto* sprite = dynamic_cast<const engine::SpriteRenderer*>(&drawable);
    // A floor sprite lies in the XZ plane, so the y of its box becomes z in space; others stand in
    // XY.
    const bool lies = sprite && sprite->floor;
    from = lies ? engine::Vec3(box.x, 0, box.y) : engine::Vec3(box.x, box.y, 0);
    to = lies ? engine::Vec3(box.Right(), 0, box.Top()) : engine::Vec3(box.Right(), box.Top(), 0);
  }
  // The three bits of the counter pick low or high for x, y and z: corner 5, binary 101, is (to.x,
  // from.y, to.z). All eight are needed, because a rotated object can have its extremes at any of
  // them.
  for (int corner = 0; corner < 8; ++corner) {
    const engine::Vec3 world = drawable.Object()->ToWorld(
        {corner & 1 ? to.x : from.x, corner & 2 ? to.y : from.y, corner & 4 ? to.z : from.z});
    low = glm::min(low, world);
    high = glm::max(high, world);
  }
}

}  // namespace

int LevelConst::Settle_s_Id() {
  static int found = 0;
  // 0 also means "not found yet", so a table without the grade is searched again at each call,
  // while an id once found is kept.
  if (found) return found;
  for (const auto& [id, grade] : MusicTables::Instance().dicSettleScore)
    if (grade.gradeText == "s" || grade.gradeText == "S") return found = id;
  return 0;
}

// Lower ids are better grades. If S had id 3, then id 3 would give 3 - 3 + 1 = 1, id 1 would give
// 3, and id 4 would give 0. Without an S in the table each positive id gives 0.
int LevelConst::GetSettleSCount(int settleId) {
  const int plain = Settle_s_Id();
  return settleId == 0 || settleId > plain ? 0 : plain - settleId + 1;
}

engine::Vec3 LevelConst::GetVector3(const std::string& str) {
  const auto numbers = engine::ToNumbers<float>(str, ';');
  return numbers.size() == 3 ? engine::Vec3(numbers[0], numbers[1], numbers[2]) : engine::Vec3(1);
}

engine::Vec3 LevelConst::GetBoundSize(engine::SceneObject* parent) {
  std::vector<engine::Drawable*> drawn;
  if (parent) parent->CollectBelow(drawn, true);
  if (drawn.empty()) return engine::Vec3(0);
  // The limits start the wrong way round so that the first corner replaces both. This is why an
  // empty list has to return earlier.
  engine::Vec3 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
  for (const engine::Drawable* drawable : drawn) Enclose(*drawable, low, high);
  return high - low;
}

int LevelConst::GetLevelIdByMusicInfo(int musicId, LevelDifficultType levelDifficultType) {
  for (const auto& [id, level] : MusicTables::Instance().dicLevel)
    if (level.levelMusicId == musicId && level.difficultId == static_cast<int>(levelDifficultType)) return id;
  return 0;
}

}  // namespace Proj_Pvlo::Level
