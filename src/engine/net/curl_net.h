#pragma once
#include <memory>

#include "engine/net/net.h"

namespace engine {

// All transfers on one thread of their own.
class CurlNet : public NetBackend {
 public:
  CurlNet();
  ~CurlNet() override;  // open transfers end without an answer
  void Start(std::shared_ptr<WebTransfer> transfer) override;

 private:
  class Worker;
  std::unique_ptr<Worker> worker_;
};

}  // namespace engine
