#pragma once

#include <string>

#include "framework/core/data/ordered_map.h"
#include "sdk/iap/orders.h"

namespace KRMSDK::Iap {

// What the store sells, as the file ProductConfigs.xml tells it.
struct ProductList {
  std::string productKey;                                    // with it the store is asked about subscriptions
  GameFrame::OrderedMap<std::string, ProductData> products;  // by the game's keys

  // Raises GameFrameException for anything but a list of products.
  static ProductList Parse(const std::string& xml);

  // None when nobody sells it.
  const ProductData* ById(const std::string& productID) const;
};

}  // namespace KRMSDK::Iap
