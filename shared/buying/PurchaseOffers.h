#pragma once
#include <map>

#include "screens/Screen.h"
#include "shared/notices/CommonNotice.h"

// What to offer to a player who can't go on yet: more runs, a higher VIP level, missing items.
namespace layer::CommonNotice {

bool isOpenOrSays(int64_t functionId);  // if it is locked, the player reads what opens it
std::string unlockText(int64_t functionId, bool detailed = false);

// Offers more runs of something that a VIP function limits: asks how many to buy, or, if the player's VIP
// level allows no more, offers to renew it or shows what a higher one gives. `priceLadder` tells what they
// cost. `bought` is called again while the question is open, as the server may count the last purchase late.
void openBuyCountOrVip(
    int64_t vipFunction, Function<int64_t()> bought, int64_t priceLadder, Callback<> cancel,
    Callback<int64_t> buy, const WayBack& way);
// Shows what a higher VIP level gives. If the player's VIP has run out, and would allow more than `bought` or
// reach `neededVip`, offers to renew it instead. If no level allows more, such a player reads `limitText`.
void openVipPower(
    int64_t vipFunction, std::optional<int64_t> bought, const WayBack& way = {}, std::string limitText = {},
    std::optional<int64_t> neededVip = {});

struct VipPower {
  int64_t vipFunction = 0;
  WayBack way = {};
  int64_t refineLevel = 0;  // set instead of a function: the VIP level that refining equipment asks for
};
inline const Screen<VipPower> VipPowerPanel{
    .path = "ui/PlayerEquip/VipPowerPanel", .chain = 2000, .layer = 2};
void openBuyCount(
    int64_t vipFunction, Function<int64_t()> bought, int64_t priceLadder, Callback<> cancel,
    Callback<int64_t> buy);

// Warns the player before a fight against somebody who is much stronger.
struct UnevenFight {
  int64_t playerValue = 0, targetValue = 0;
  Callback<> go = {}, leave = {}, back = {}, cancel = {};
};
inline const Screen<UnevenFight> StrongerRivalPanel{
    .path = "ui/Common/PromoteBattleValueNotice", .chain = 1400, .layer = 3};

struct MissingItemsOffer {
  std::string title = {}, content = {};
  int64_t alignment = 4;
  List<ConfirmQuestion::Button> buttons = {};
  bool showsQuit = false;
  List<ItemCellData> items = {};
  std::string costText = {};
  std::string changesWith = {};  // the end of the names of two events that change the texts while it shows
  Callback<> closed = {};        // called whenever the window closes
  message::QuestionMoment askedAt = {};
};
inline const Screen<MissingItemsOffer> MissingItemsPanel{
    .path = "ui/Common/BuyWithItem", .chain = 1000, .layer = 3, .later = true};
// Offers to buy what the player lacks of these items. If they lack nothing, it calls
// `bought` at once and returns false.
bool offerMissing(const List<ItemCellData>& needs, Callback<> bought, const WayBack& way = {});

std::string redOrGreen(std::string_view text, bool isRed);

}  // namespace layer::CommonNotice
