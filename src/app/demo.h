#pragma once

namespace app {

// A page with every control, texts in five languages, notes that run down a field and keys that sound: what a
// new machine or a new backend is tried with.
void OpenDemo();

}  // namespace app
