/*
 * Looks up the store's product ids by the game's keys; both queries only read the list.
 */
#include "sdk/iap/iap_procedure_base.h"

#include "framework/core/text/clog.h"

namespace KRMSDK::Iap {

using GameFrame::CLog;

// False also without a list. An unknown key is logged, a different id is not.
bool IapProcedureBase::CheckProductId(const std::string& gameKey, const std::string& productID) const {
  if (!productList) return false;
  if (const ProductData* const product = productList->products.Find(gameKey))
    return product->productID == productID;
  CLog::LogCode("CheckProductId错误,未找到GameKey[" + gameKey + "]");
  return false;
}

// The empty answer also stands for a list that could not be read.
std::string IapProcedureBase::GetCurrProductId(const std::string& gameKey) const {
  if (!productList) return "";
  if (const ProductData* const product = productList->products.Find(gameKey)) return product->productID;
  CLog::LogCode("GetCurrProductId错误,未找到GameKey[" + gameKey + "]");
  return "";
}

}  // namespace KRMSDK::Iap
