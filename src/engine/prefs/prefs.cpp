/*
 * Keeps a JSON object of named values in memory and writes it to its file on request. The
 * constructor reads the file, the setters change the object and note that in changed_, and Save
 * hands the text over when that is set. Prefs makes one shared store on first use; ReloadPrefs
 * destroys it, so a reference obtained earlier must not be used afterwards.
 */
#include "engine/prefs/prefs.h"

#include <nlohmann/json.hpp>
#include <utility>

#include "engine/base/reset.h"
#include "engine/files/files.h"

namespace engine {

using Json = nlohmann::ordered_json;

struct PrefStore::Values {
  Json json = Json::object();
};

namespace {

Json Parse(const std::string& text) {
  return Json::parse(text, nullptr, false);
}
std::unique_ptr<PrefStore> engineStore;

const OnReset reset(ResetStep::Memory, &ReloadPrefs);

}  // namespace

PrefStore::PrefStore(std::string path) : path_(std::move(path)), values_(std::make_unique<Values>()) {
  files::Flush();
  // Malformed text parses to a discarded value, which is no object. An array is refused too, since
  // looking up by key needs an object. Without good content the store starts empty.
  const auto text =
      files::ReadGood(path_, [](const std::string& content) { return Parse(content).is_object(); });
  if (text) values_->json = Parse(*text);
}
PrefStore::~PrefStore() = default;

int PrefStore::GetInt(const std::string& key, int otherwise) const {
  const auto found = values_->json.find(key);
  // A 3.0 stored by SetFloat is no integer, so it gives `otherwise` here; GetFloat does take
  // integers.
  return found != values_->json.end() && found->is_number_integer() ? found->get<int>() : otherwise;
}
float PrefStore::GetFloat(const std::string& key, float otherwise) const {
  const auto found = values_->json.find(key);
  return found != values_->json.end() && found->is_number() ? found->get<float>() : otherwise;
}
std::string PrefStore::GetText(const std::string& key, const std::string& otherwise) const {
  const auto found = values_->json.find(key);
  return found != values_->json.end() && found->is_string() ? found->get<std::string>() : otherwise;
}

void PrefStore::SetInt(const std::string& key, int value) {
  values_->json[key] = value;
  changed_ = true;
}
void PrefStore::SetFloat(const std::string& key, float value) {
  values_->json[key] = value;
  changed_ = true;
}
void PrefStore::SetText(const std::string& key, const std::string& value) {
  values_->json[key] = value;
  changed_ = true;
}

bool PrefStore::Has(const std::string& key) const {
  return values_->json.contains(key);
}
void PrefStore::Remove(const std::string& key) {
  changed_ |= values_->json.erase(key) > 0;
}
void PrefStore::Clear() {
  changed_ |= !values_->json.empty();
  values_->json = Json::object();
}

void PrefStore::Save() {
  if (!std::exchange(changed_, false)) return;
  // With `replace`, broken UTF-8 becomes U+FFFD; the default handler would throw.
  files::ReplaceLater(path_, values_->json.dump(1, ' ', false, Json::error_handler_t::replace),
                      files::Backup::KeepLast);
}

PrefStore& Prefs() {
  if (!engineStore) engineStore = std::make_unique<PrefStore>(files::UserFolder() + "/prefs.json");
  return *engineStore;
}
void ReloadPrefs() {
  // Changes not yet saved are lost, as the destructor doesn't write them.
  engineStore.reset();
}

}  // namespace engine
