/*
 * Sets the soft limit on file size to 0 and ignores SIGXFSZ, so that a growing write fails with an
 * error instead of ending the process.
 */
#pragma once

#include <signal.h>
#include <sys/resource.h>

// No file can grow while it lives.
class FullDisk {
 public:
  FullDisk() : signal_(::signal(SIGXFSZ, SIG_IGN)) {
    ::getrlimit(RLIMIT_FSIZE, &before_);
    // The hard limit stays as it was, since an ordinary process couldn't raise it again
    // afterwards.
    const rlimit none{0, before_.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &none);
  }
  ~FullDisk() {
    ::setrlimit(RLIMIT_FSIZE, &before_);
    ::signal(SIGXFSZ, signal_);
  }
  FullDisk(const FullDisk&) = delete;

 private:
  rlimit before_{};
  sighandler_t signal_;
};
