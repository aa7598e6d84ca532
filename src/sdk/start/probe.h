#pragma once

#include <iosfwd>

namespace sdk {

// Makes every call of the call list once, on a fresh stand-in, and prints each with its arguments and its
// answer, secrets masked. While the device is switched off it makes none. Ends the link to the device that
// was connected.
void Probe(std::ostream& out);

}  // namespace sdk
