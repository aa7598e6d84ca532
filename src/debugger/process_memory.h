#pragma once

#include <cstdint>

namespace debugger {

// What the system says about the program's memory, in bytes; 0 where it says nothing.
struct ProcessMemory {
  int64_t resident = 0, highest = 0, address = 0;  // in use now, the most so far, reserved
  int64_t heapUsed = 0, heapSize = 0;

  static ProcessMemory Now();
  static int64_t Resident() { return ReadPages().resident; }  // quicker

 private:
  static ProcessMemory ReadPages();
};

// Of one object on the heap.
int64_t HeapBytes(const void* object);

}  // namespace debugger
