/*
 * Sets up one shop of the general Cloud kind: the values given to cloud hold the screens, texts
 * and callbacks of this shop, and the handlers pass what the server sends on to the same object. A
 * request returns nothing here; its answer arrives later as a message. The jump target and the
 * module's functions only forward to cloud.
 */
#include "features/cloud/CloudManager.h"

#include "core/Module.h"
#include "core/message.h"
#include "shared/models/Models.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace CloudManager {
namespace {

void request(const Cloud&) {
  send(msg::U2GS_CloudShopInfoReq{});
  send(msg::U2GS_GetRouletteRecords{});
}
void requestWins(const Cloud&) { send(msg::U2GS_CloudShopRecordInfoReq{}); }
bool succeeded(const Cloud&, const msg::GS2U_rouletteDrawResult& result) {
  // This code has a text of its own and never reaches refused(), which judges all the others.
  constexpr int64_t tooMany = 4207;
  if (result.m_result != tooMany) return !refused(result.m_result);
  say("超出购买上限");
  return false;
}

}  // namespace

Cloud cloud{
    {.gate = {.functionId = 258, .switchId = 200},
     .button = "CloudBtn",
     .call = "CloudCallBtn",
     .texts = "YunGouText",
     .firstText = 25,
     .marks = "",
     .asks = "Cloud",
     .remembersSkip = false,
     .panel = CloudPurchasePanel,
     .store = CloudTreasureWarehousePanel,
     .winners = CloudWinAwardPanel,
     .dialogs = {CloudTreasureWarehousePanel.name, CloudWinAwardPanel.name, CloudHistroyBuyPanel.name},
     .request = request,
     .requestWins = requestWins,
     .succeeded = succeeded,
     .platform = Common3DShowType::Player_Main}};

namespace {

void GS2U_CloudShopInfoSync(const msg::GS2U_CloudShopInfoSync& reply) {
  msg::CloudInfo info = reply;
  // The settled flag is derived from the winner's name, so the message is copied first. Updates,
  // in contrast, are passed on as they came.
  info.m_is_settle = !info.m_lucky_name.empty();
  cloud.told(info);
}
void GS2U_CloudShopInfoUpdate(const msg::GS2U_CloudShopInfoUpdate& news) { cloud.told(news); }
void GS2U_sendRouletteRecords(const msg::GS2U_sendRouletteRecords& all) { cloud.told(all); }
void GS2U_CloudShopRecordInfoSync(const msg::GS2U_CloudShopRecordInfoSync& all) { cloud.told(all); }
void GS2U_luckySettlePush(const msg::GS2U_luckySettlePush&) { cloud.settled(); }
const Handlers handlers{
    GS2U_CloudShopInfoSync, GS2U_CloudShopInfoUpdate, GS2U_sendRouletteRecords, GS2U_CloudShopRecordInfoSync,
    GS2U_luckySettlePush};

// Reads cloud.kind while it is being built, so it must stay below the definition of cloud: objects
// of one file are initialised in the order they stand.
const JumpTarget jump{
    {cloud.kind.gate.functionId},
    [](const Jumped& to) { cloud.Open(to.back); },
    [] { return cloud.kind.gate.isOpen(); }};

bool isHidden() { return cloud.isHidden(); }
void Open(Callback<> back) { cloud.Open(std::move(back)); }

}  // namespace
}  // namespace CloudManager

MODULE("ui/CloudPurchasePanel/CloudManager", CloudManager, knownAs("CheckHide", isHidden), Open)

}  // namespace layer
