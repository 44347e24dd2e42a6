/*
 * Sets up prizeRaffle and feeds it what the server sends. The functions above it are the hooks by
 * which the shared Raffle code asks for data and judges a draw; the handlers below it pass
 * messages on to its hear() and markSettled(). Jumps and the exported module functions lead to the
 * same object, so the state lives there alone.
 */
#include "features/raffles/PrizeDrawManager.h"

#include "core/Module.h"
#include "core/message.h"
#include "shared/models/Models.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace PrizeDrawManager {
namespace {

void requestInfo(const Raffle&) {
  send(msg::U2GS_CloudShopInfoReq{});
  send(msg::U2GS_GetRouletteRecords{});
}
void requestWins(const Raffle&) { send(msg::U2GS_CloudShopRecordInfoReq{}); }
// Raffle::showDrawnPrizes shows nothing when this returns false. One result code has its own
// message here; the others are left to refused().
bool succeeded(const Raffle&, const msg::GS2U_rouletteDrawResult& result) {
  constexpr int64_t tooMany = 4207;
  if (result.m_result != tooMany) return !refused(result.m_result);
  say("超出购买上限");
  return false;
}

}  // namespace

Raffle prizeRaffle{
    {.gate = {.functionId = 258, .switchId = 200},
     .button = "CloudBtn",
     .newsButton = "CloudCallBtn",
     .texts = "YunGouText",
     .firstText = 25,
     .marks = "",
     .priceQuestion = "Cloud",
     .remembersSkip = false,
     .panel = PrizeDrawPanel,
     .store = PrizeDrawStorePanel,
     .winners = PrizeDrawWinnersPanel,
     .dialogs = {PrizeDrawStorePanel.name, PrizeDrawWinnersPanel.name, PrizeDrawBuyersPanel.name},
     .request = requestInfo,
     .requestWins = requestWins,
     .succeeded = succeeded,
     .modelPurpose = ModelPurpose::Player_Main}};

namespace {

void GS2U_CloudShopInfoSync(const msg::GS2U_CloudShopInfoSync& reply) {
  msg::CloudInfo info = reply;
  // The settled flag is derived from the winner's name, whatever the message held. The message is
  // const, hence the copy.
  info.m_is_settle = !info.m_lucky_name.empty();
  prizeRaffle.hear(info);
}
void GS2U_CloudShopInfoUpdate(const msg::GS2U_CloudShopInfoUpdate& news) { prizeRaffle.hear(news); }
void GS2U_sendRouletteRecords(const msg::GS2U_sendRouletteRecords& all) { prizeRaffle.hear(all); }
void GS2U_CloudShopRecordInfoSync(const msg::GS2U_CloudShopRecordInfoSync& all) { prizeRaffle.hear(all); }
void GS2U_luckySettlePush(const msg::GS2U_luckySettlePush&) { prizeRaffle.markSettled(); }
const Handlers handlers{
    GS2U_CloudShopInfoSync, GS2U_CloudShopInfoUpdate, GS2U_sendRouletteRecords, GS2U_CloudShopRecordInfoSync,
    GS2U_luckySettlePush};

// Must stay below prizeRaffle: it reads the gate while globals are set up, which within one source
// file happens from top to bottom.
const JumpTarget jump{
    {prizeRaffle.kind.gate.functionId},
    [](const JumpRequest& to) { prizeRaffle.Open(to.back); },
    [] { return prizeRaffle.kind.gate.isOpen(); }};

bool isHidden() { return prizeRaffle.isHidden(); }
void Open(Callback<> back) { prizeRaffle.Open(std::move(back)); }

}  // namespace
}  // namespace PrizeDrawManager

namespace CloudManager = PrizeDrawManager;  // its name outside the layer
MODULE("ui/CloudPurchasePanel/CloudManager", CloudManager, knownAs("CheckHide", isHidden), Open)

}  // namespace layer
