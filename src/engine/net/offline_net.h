#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/net/net.h"

namespace engine {

// A net without a net: every request fails at once as on a device without connection, but for addresses that
// were given an answer.
class OfflineNet : public NetBackend {
 public:
  // Codes from 400 on are errors, as on the real net.
  void SetAnswer(const std::string& address, int status, std::string body);
  void Start(std::shared_ptr<WebTransfer> transfer) override;
  const std::vector<std::string>& Asked() const { return asked_; }  // addresses, in order

 private:
  struct Stored {
    int status;
    std::string body;
  };
  std::map<std::string, Stored> answers_;
  std::vector<std::string> asked_;
};

}  // namespace engine
