#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "config/Table.h"
#include "core/List.h"
#include "core/notBuilt.h"
#include "host/Callback.h"

namespace RechargerManager {

// What is sold for money.
struct PayItem {
  std::string item_code = {}, item = {}, name_utf8 = {};
  double discount_price = 0;
  int64_t amount = 0;
};
inline const List<PayItem>& packs() { return notBuilt(); }  // of diamonds, as the platform lists them
inline Found<PayItem> offer(std::string_view /*code*/) {
  return notBuilt();
}  // "BPCODE1"; none while it isn't sold
inline bool Pay(std::string_view /*item*/) { return notBuilt(); }        // a payment has begun
inline int64_t GetPlatformID() { return notBuilt(); }                    // where the player pays
inline int64_t MoneyToYuanbao(int64_t /*money*/) { return notBuilt(); }  // the diamonds that it buys
inline void showRechargePanel(Callback<> /*back*/ = {}) { notBuilt(); }

inline void ShowEntranceAfterRecharge() { notBuilt(); }
inline void openGetVipExpPanel(int64_t /*gain*/) { notBuilt(); }
// The VIP screen: leave before it opens, and back when the player has closed it.
inline void GoVipPanel(Callback<> /*leave*/ = {}, Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace RechargerManager
