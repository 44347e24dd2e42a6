#pragma once
#include <map>

#include "screens/Screen.h"
#include "shared/notices/CommonNotice.h"

// Whether the player may, and what to do when they may not yet: open, buy, grow stronger. Leave closes the
// caller's screen before the player is sent elsewhere, and back opens it again.
namespace layer::CommonNotice {

bool isOpenOrSays(int64_t functionId);  // tells the player at which level it opens, when it isn't
std::string unlockText(int64_t functionId, bool detailed = false);

// More counts of a VIP function: asks how many to buy, renews the VIP or shows what a higher one gives. The count of
// those bought is asked again while the question stands, as it may come later than the last purchase's answer.
void openBuyCountOrVip(
    int64_t vipFunction, Function<int64_t()> bought, int64_t timeId, Callback<> cancel, Callback<int64_t> buy,
    const WayBack& way);
void openVipPower(
    int64_t vipFunction, std::optional<int64_t> bought, const WayBack& way = {}, std::string limitText = {},
    std::optional<int64_t> neededVip = {});

struct VipPower {
  int64_t vipFunction = 0;
  WayBack way = {};
  int64_t refineLevel = 0;  // the VIP level that refining asks for, in place of a function
};
inline const Screen<VipPower> VipPowerPanel{
    .path = "ui/PlayerEquip/VipPowerPanel", .chain = 2000, .layer = 2};
void openBuyCount(
    int64_t vipFunction, Function<int64_t()> bought, int64_t timeId, Callback<> cancel,
    Callback<int64_t> buy);

// Before a fight against somebody so much stronger that the player should know.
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
  std::string costText = {};     // the cost
  std::string changesWith = {};  // of the events that change the texts while it shows
  Callback<> closed = {};        // whenever it closes
  message::QuestionMoment askedAt = {};
};
inline const Screen<MissingItemsOffer> MissingItemsPanel{
    .path = "ui/Common/BuyWithItem", .chain = 1000, .layer = 3, .later = true};
// Offers to buy what the bag lacks of these items. False when it lacks nothing, and the player may go on.
bool offerMissing(const List<ItemCellData>& needs, Callback<> bought, const WayBack& way = {});

std::string redOrGreen(std::string_view text, bool isRed);

}  // namespace layer::CommonNotice
