/*
 * Draws the counts of the reference pools, with one table for each module that the pooled types
 * come from. The pool infos are fetched anew on each draw, grouped by module, sorted by name and
 * handed to DrawPools. The checkbox picks between two name fields, and that one choice serves both
 * the sorting and the first column.
 */
#include "debugger/reference_pool_window.h"

#include <imgui/imgui.h>

#include <algorithm>
#include <vector>

#include "framework/core/data/ordered_map.h"
#include "framework/core/modules/reference_pool.h"

namespace debugger {

using GameFrame::ReferencePool;
using GameFrame::ReferencePoolInfo;

namespace {

void DrawPools(const std::vector<ReferencePoolInfo>& pools,
               std::string decltype(ReferencePoolInfo::Type)::*name) {
  constexpr float kCountWidth = 60;
  // EndTable may follow only a BeginTable that returned true, so a table that isn't drawn leaves
  // here.
  if (!ImGui::BeginTable("pools", 7, ImGuiTableFlags_RowBg)) return;
  ImGui::TableSetupColumn("Class Name", ImGuiTableColumnFlags_WidthStretch);
  for (const char* column : {"Unused", "Using", "Acquire", "Release", "Add", "Remove"})
    ImGui::TableSetupColumn(column, ImGuiTableColumnFlags_WidthFixed, kCountWidth);
  ImGui::TableHeadersRow();
  for (const ReferencePoolInfo& pool : pools) {
    // Stepping on from the seventh column begins a new row, so one name and six counts must fill
    // each row exactly.
    ImGui::TableNextColumn();
    ImGui::TextUnformatted((pool.Type.*name).c_str());
    for (const int32_t count :
         {pool.UnusedReferenceCount, pool.UsingReferenceCount, pool.AcquireReferenceCount,
          pool.ReleaseReferenceCount, pool.AddReferenceCount, pool.RemoveReferenceCount}) {
      ImGui::TableNextColumn();
      ImGui::Text("%d", count);
    }
  }
  ImGui::EndTable();
}

}  // namespace

void ReferencePoolInformationWindow::OnDrawScrollableWindow() {
  DrawTitle("Reference Pool Information");
  DrawItem("Enable Strict Check", ReferencePool::EnableStrictCheck() ? "True" : "False");
  DrawItem("Reference Pool Count", std::to_string(ReferencePool::Count()));
  ImGui::Checkbox("Show Full Class Name", &showFullClassName_);
  using Type = decltype(ReferencePoolInfo::Type);
  // A pointer to a member, so the rows are sorted by the same text that they show.
  const auto name = showFullClassName_ ? &Type::fullName : &Type::shortName;
  GameFrame::OrderedMap<std::string, std::vector<ReferencePoolInfo>> modules;
  for (const ReferencePoolInfo& pool : ReferencePool::GetAllReferencePoolInfos())
    modules[pool.Type.module].push_back(pool);
  for (auto& [module, pools] : modules) {
    std::sort(pools.begin(), pools.end(), [name](const ReferencePoolInfo& a, const ReferencePoolInfo& b) {
      return a.Type.*name < b.Type.*name;
    });
    DrawTitle("Assembly: " + module);
    DrawPools(pools, name);
  }
}

}  // namespace debugger
