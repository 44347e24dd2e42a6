#pragma once
#include "core/HandlerList.h"
#include "schema/PlayerInfo.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

// Shared by the sources of the player's record alone; everyone else reads me().
namespace layer::PlayerInfo {

Player& mine();
void rememberBattleProps();  // keeps what hit points, attack and defence are now
void changeBattleValue(int64_t value);

void setCurrencies(const msg::GS2U_currency_list& list);
void updateCurrency(const msg::GS2U_currency_update& update);
int64_t priceOf(const Value& cost);  // as callers by name tell it: also a text, or a fraction
void tellHostIfEnough(int64_t type, const Value& cost, bool showNotice);
void reg();
void unreg();

// Holds the call of the one screen that follows a change, until the screen's subscription ends.
class Follower {
 public:
  Subscription take(Callback<> changed) {
    auto kept = std::make_shared<const Callback<>>(std::move(changed));
    changed_ = kept;
    return Subscription([kept] {});
  }
  void tell() const {
    if (auto changed = changed_.lock()) (*changed)();
  }

 private:
  std::weak_ptr<const Callback<>> changed_;
};

}  // namespace layer::PlayerInfo
