#pragma once

#include <cstdint>
#include <string>

// What game and store say to each other about products and orders.
namespace KRMSDK::Iap {

// Kinds of products, as the product list and the store write them.
struct IapDefine {
  static constexpr const char* Consumable = "1";    // can be bought again and again
  static constexpr const char* NoConsumable = "0";  // owned once bought
  static constexpr const char* subscription = "2";
};

struct ProductData {
  std::string GameKey;    // the game's name for it
  std::string productID;  // the store's
  std::string productType;
};

struct OrderData {
  std::string orderId, productID;
  std::string orderStats;    // "1": paid
  std::string clientStatus;  // "0": the game has not confirmed it yet
};

// How an order has reached the game.
enum class CommdityChannel : int32_t { Buy, FixOrders, FailedOrders, RestoreOrders };

}  // namespace KRMSDK::Iap
