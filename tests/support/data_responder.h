#pragma once

#include <map>
#include <string>

#include "support/web_server.h"

// The game's data server, as far as the game can see: accounts with their records, each with a version that
// every update raises by one. Lay faults on `web`, or break an answer whose work has been done.
class DataResponder {
 public:
  struct Record {
    std::string text;
    int version = 0;
  };
  using Records = std::map<std::string, Record>;

  DataResponder();
  std::string Url() const { return web.Url("/mini-data"); }

  // By channel and user, such as "0:device"; 0 for nobody.
  int64_t NumberOf(const std::string& account) const;
  Records RecordsOf(int64_t uid) const;
  void Change(int64_t uid, const std::string& key, const std::string& text);
  void ForgetLogins();                                  // every token is invalid from now on
  void Delay(const std::string& path, double seconds);  // all its answers from now on
  void LoseAnswer(const std::string& path);             // of the next request, once it has been carried out

  WebServer web;

 private:
  class State;
  std::shared_ptr<State> state_;
};
