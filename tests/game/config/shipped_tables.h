/*
 * Points the table reader at the packed content and loads all tables from it, for tests that need
 * the real data.
 */
#pragma once

#include <stdexcept>
#include <string>

#include "framework/core/data/config_read.h"
#include "game/config/tables/config_mgr.h"
#include "resources/bundles/bundle_file.h"
#include "resources/bundles/bundle_names.h"

// The tables as the game ships them.
inline void LoadShippedTables() {
  const std::string path = std::string(KEYLIGHT_CONTENT) + "/System/" +
                           bundles::BundleNames::StoredName(bundles::BundleNames::Asset("data/config"));
  std::string error;
  const auto file = bundles::BundleFile::Open(path, bundles::kLeadingBytes, error);
  if (!file) throw std::runtime_error("Pack the content first: " + error);
  // Captures the opened file by value, since tables are read through this function long after the
  // loader has returned. An unknown table gives nothing.
  GameFrame::ConfigRead::configRes = [file](const std::string& table) -> std::optional<std::string> {
    std::string problem;
    const auto* const asset = file->Find(table);
    return asset ? file->Read(*asset, problem) : std::nullopt;
  };
  Proj_Pvlo::ConfigMgr::Instance().Load();
}
