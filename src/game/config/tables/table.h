#pragma once

#include "framework/core/data/ordered_map.h"

namespace Proj_Pvlo {

// Rows by their ids, in the order of the file; a missing key raises.
template <class Row>
using Table = GameFrame::OrderedMap<int, Row>;

}  // namespace Proj_Pvlo
