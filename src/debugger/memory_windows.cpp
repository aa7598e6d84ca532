/*
 * Takes samples of the loaded objects on a button press and draws them as tables.
 * MemorySnapshot::Of sorts the objects and marks likely duplicates, and ByType adds them up for
 * the summary window. Both windows keep their snapshot between frames, so the numbers stand still
 * until the next press, and before the first press they show only a request for one.
 */
#include "debugger/memory_windows.h"

#include <imgui/imgui.h>

#include <algorithm>
#include <tuple>

#include "debugger/gui.h"
#include "engine/base/clock.h"
#include "framework/core/text/text.h"

namespace debugger {

using GameFrame::Utility::Text;

namespace {

constexpr const char* kTimeForm = "yyyy-MM-dd HH:mm:ss";

// A table whose last columns have a fixed width.
bool BeginTable(const char* first, const char* second, float secondWidth, float lastWidth) {
  // When this returns false no table is open, and the caller must not call EndTable.
  if (!ImGui::BeginTable("objects", 3, ImGuiTableFlags_RowBg)) return false;
  ImGui::TableSetupColumn(first, ImGuiTableColumnFlags_WidthStretch);
  ImGui::TableSetupColumn(second, ImGuiTableColumnFlags_WidthFixed, secondWidth);
  ImGui::TableSetupColumn("Size", ImGuiTableColumnFlags_WidthFixed, lastWidth);
  ImGui::TableHeadersRow();
  return true;
}

void Cell(const std::string& text) {
  ImGui::TableNextColumn();
  // 0 wraps the text at the right edge of the column, so long names make the row taller.
  ImGui::PushTextWrapPos(0);
  ImGui::TextUnformatted(text.c_str());
  ImGui::PopTextWrapPos();
}

}  // namespace

MemorySnapshot MemorySnapshot::Of(std::vector<LoadedObject> objects) {
  MemorySnapshot snapshot;
  snapshot.time = engine::Clock::LocalNow();
  std::sort(objects.begin(), objects.end(), [](const LoadedObject& a, const LoadedObject& b) {
    // Swapping a and b for the bytes alone puts large objects first, while types and names still
    // ascend. Equal objects thus end up side by side, which the comparison with the last sample
    // below relies on.
    return std::tie(b.bytes, a.type, a.name) < std::tie(a.bytes, b.type, b.name);
  });
  for (LoadedObject& object : objects) {
    Sample sample{std::move(object)};
    if (!snapshot.samples.empty()) {
      const Sample& last = snapshot.samples.back();
      sample.highlight =
          std::tie(last.name, last.type, last.bytes) == std::tie(sample.name, sample.type, sample.bytes);
    }
    snapshot.size += sample.bytes;
    snapshot.duplicateSize += sample.highlight ? sample.bytes : 0;
    // The first of a group is not counted. Three equal objects of 4 MB give a size of 12 MB, 2
    // duplicates and a duplicate size of 8 MB.
    snapshot.duplicateCount += sample.highlight;
    snapshot.samples.push_back(std::move(sample));
  }
  return snapshot;
}

std::vector<MemorySnapshot::Record> MemorySnapshot::ByType() const {
  std::vector<Record> records;
  for (const Sample& sample : samples) {
    auto record = std::find_if(records.begin(), records.end(),
                               [&](const Record& known) { return known.name == sample.type; });
    // Inserting may move the records, so the iterator is replaced by the one that insert returns.
    if (record == records.end()) record = records.insert(record, {sample.type});
    ++record->count;
    record->size += sample.bytes;
  }
  std::sort(records.begin(), records.end(), [](const Record& a, const Record& b) {
    // Largest total first; among equal totals the type with fewer objects leads, so 8 MB in 2
    // objects stands before 8 MB in 50.
    return std::tie(b.size, a.count, a.name) < std::tie(a.size, b.count, b.name);
  });
  return records;
}

void RuntimeMemorySummaryWindow::OnDrawScrollableWindow() {
  DrawTitle("Runtime Memory Summary");
  if (DrawButton("Take Sample")) {
    snapshot_ = MemorySnapshot::Of(Census::All());
    // Grouped once per sample here, as drawing happens in every frame.
    records_ = snapshot_->ByType();
  }
  if (!snapshot_) return ImGui::TextUnformatted("Please take sample first.");
  const std::string summary =
      Text::Format("{0} Objects ({1}) obtained at {2}.", snapshot_->samples.size(),
                   GetByteLengthString(snapshot_->size), snapshot_->time.ToString(kTimeForm));
  ImGui::TextWrapped("%s", summary.c_str());
  if (!BeginTable("Type", "Count", 90, 110)) return;
  for (const MemorySnapshot::Record& record : records_) {
    Cell(record.name);
    Cell(std::to_string(record.count));
    Cell(GetByteLengthString(record.size));
  }
  ImGui::EndTable();
}

std::string RuntimeMemoryInformationWindow::Summary() const {
  const std::string all =
      Text::Format("{0} {1}s ({2}) obtained at {3}", snapshot_->samples.size(), kind_,
                   GetByteLengthString(snapshot_->size), snapshot_->time.ToString(kTimeForm));
  // The duplicates are mentioned only when there are some.
  if (snapshot_->duplicateCount == 0) return all + ".";
  return all + Text::Format(", while {0} {1}s ({2}) might be duplicated.", snapshot_->duplicateCount, kind_,
                            GetByteLengthString(snapshot_->duplicateSize));
}

void RuntimeMemoryInformationWindow::OnDrawScrollableWindow() {
  DrawTitle(kind_ + " Runtime Memory Information");
  if (DrawButton("Take Sample for " + kind_)) {
    snapshot_ = MemorySnapshot::Of(census_());
    // Names come from the loaded objects, so their letters are requested as soon as the sample is
    // taken.
    for (const auto& sample : snapshot_->samples) Gui::NeedLetters(sample.name);
  }
  if (!snapshot_)
    return ImGui::TextUnformatted(Text::Format("Please take sample for {0} first.", kind_).c_str());
  ImGui::TextWrapped("%s", Summary().c_str());
  if (snapshot_->samples.empty() || !BeginTable((kind_ + " Name").c_str(), "Type", 160, 90)) return;
  // The samples are sorted, so the rows are the 300 largest; the summary above still counts all of
  // them.
  for (size_t i = 0; i < std::min(snapshot_->samples.size(), ShowSampleCount); ++i) {
    const MemorySnapshot::Sample& sample = snapshot_->samples[i];
    // A colour is pushed for plain rows too, the current one, so that the pop below has its match
    // in either case.
    ImGui::PushStyleColor(ImGuiCol_Text, sample.highlight ? ImVec4{1, 0.92f, 0.2f, 1}
                                                          : ImGui::GetStyleColorVec4(ImGuiCol_Text));
    Cell(sample.name);
    Cell(sample.type);
    Cell(GetByteLengthString(sample.bytes));
    ImGui::PopStyleColor();
  }
  ImGui::EndTable();
}

}  // namespace debugger
