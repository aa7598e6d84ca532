/*
 * Reads the product list from XML and finds products by the store's id. A broken document raises,
 * while a repeated key costs just that entry.
 */
#include "sdk/iap/product_list.h"

#include <pugixml.hpp>

#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"

namespace KRMSDK::Iap {

using GameFrame::CLog;

ProductList ProductList::Parse(const std::string& xml) {
  pugi::xml_document document;
  const pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size());
  const pugi::xml_node root = document.child("Products");
  // Both tests are needed: pugixml can leave a partial tree after an error, and sound XML may have
  // another root.
  if (!result || !root) throw GameFrame::GameFrameException("This is no list of products.");
  ProductList list;
  if (!root.attribute("ProductKey")) CLog::Warning("未找到订阅商品的查询ProductKey");
  list.productKey = root.attribute("ProductKey").value();
  CLog::LogCode("ProductKey=" + list.productKey);
  for (const pugi::xml_node& product : root.children()) {
    if (product.type() != pugi::node_element) continue;
    // A missing attribute reads as "", so two products without a GameKey count as duplicates and
    // the first stays.
    const std::string key = product.attribute("GameKey").value();
    if (list.products.ContainsKey(key)) {
      CLog::Error("初始化商品列表错误，存在相同的商品ID[" + key + "]");
      continue;
    }
    list.products.Add(
        key, {key, product.attribute("productID").value(), product.attribute("productType").value()});
  }
  return list;
}

// Searches entry by entry, as the map is keyed by the game's names; of equal ids the first found
// wins. The pointer lives no longer than the list.
const ProductData* ProductList::ById(const std::string& productID) const {
  for (const auto& [key, product] : products)
    if (product.productID == productID) return &product;
  return nullptr;
}

}  // namespace KRMSDK::Iap
