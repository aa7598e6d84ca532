/*
 * Finds the known name nearest to a misspelt one by edit distance, and words it as a hint.
 */
#include "pack/similar.h"

#include <algorithm>
#include <cctype>
#include <numeric>

namespace pack {
namespace {

// How many letters must be added, left out or changed; capitals count for nothing.
int Distance(std::string_view a, std::string_view b) {
  // One row of the usual table is enough: row[k] is the distance from the letters of a read so far
  // to the first k of b.
  std::vector<int> row(b.size() + 1);
  std::iota(row.begin(), row.end(), 0);
  for (size_t i = 0; i < a.size(); ++i) {
    int corner = row[0]++;
    for (size_t k = 0; k < b.size(); ++k) {
      const int above = row[k + 1];
      row[k + 1] = std::min({above + 1, row[k] + 1, corner + (std::tolower(a[i]) != std::tolower(b[k]))});
      corner = above;
    }
  }
  return row.back();
}

}  // namespace

std::string MostLike(std::string_view name, const std::vector<std::string>& names) {
  std::string meant;
  // Stays below this limit: names up to four letters may differ by one edit, longer ones by two.
  // Ties keep the earlier candidate.
  int least = name.size() > 4 ? 3 : 2;
  for (const std::string& candidate : names) {
    const int distance = Distance(name, candidate);
    if (distance < least) least = distance, meant = candidate;
  }
  return meant;
}

std::string DidYouMean(std::string_view name, const std::vector<std::string>& names) {
  const std::string meant = MostLike(name, names);
  return meant.empty() ? "" : ", did you mean \"" + meant + "\"?";
}

}  // namespace pack
