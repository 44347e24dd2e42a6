/*
 * Sets up luckyRaffle with its gate, texts, screens and hooks, and feeds it from the server's
 * messages through hear(). Stage lists are filtered and sorted on arrival, as stages() pairs
 * conditions with rewards by position. Whether a stage is taken comes from two sources: the
 * server's takenStages value, and bits noted in state->claimed when a claim succeeds, which bridge
 * the time until that value is told again. Screens read the results through stages(), canClaim()
 * and rewardWaits().
 */
#include "features/raffles/LuckyDrawManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/StoredCall.h"
#include "core/message.h"
#include "core/print.h"
#include "core/timer.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using CommonNotice::floatText;

namespace LuckyDrawManager {
namespace {

// Also the width of one line's share of the bits in takenStages; see bitOf().
constexpr int64_t mostStages = 16;

struct State {
  List<int64_t> luckyNumbers;
  uint64_t claimed = 0;  // stages claimed since the server last told `takenStages`
};
AccountState<State> state;

void requestInfo(const Raffle& raffle) {
  send(msg::U2GS_CloudBuyInfoReq{});
  send(msg::U2GS_GetCloudBuyRouletteRecords{raffle.info().m_is_lucky});
}
void requestWins(const Raffle& raffle) { send(msg::U2GS_CloudBuyRecordInfoReq{raffle.info().m_is_lucky}); }
// Tells the player how a purchase went and returns whether it went through. The two limit codes
// are handled before refused(), because their texts also name the draws left.
bool succeeded(const Raffle& raffle, const msg::GS2U_rouletteDrawResult& result) {
  constexpr int64_t tooMany = 4207, tooManyOfAll = 4204;
  auto refuse = [](std::string_view text, int64_t left) {
    // With 3 left the number is added to the text; at 0 or below the text stands alone.
    if (left > 0) say("{0},剩余购买次数 {1}", ScriptCallHost::phrase(text), left);
    else say(text);
    return false;
  };
  if (result.m_result == tooMany) return refuse("超出个人购买上限", raffle.drawsLeft());
  if (result.m_result == tooManyOfAll)
    return refuse("超出全服购买上限", raffle.shop().m_server_limit - raffle.info().m_server_buy);
  if (refused(result.m_result)) return false;
  // Draws left are told just in the limited phase; otherwise the text says that buying may go on.
  if (raffle.phase() == Raffle::limited)
    say("购买成功，剩余购买次数 {0}", raffle.drawsLeftAfter(result.m_times));
  else say("购买成功，不限购时间可继续购买");
  return true;
}

}  // namespace

Raffle luckyRaffle{
    {.gate = {.functionId = 268, .switchId = 212},
     .button = "CloudNewBtn",
     .newsButton = "CloudNewCallBtn",
     .texts = "NewYunGouText",
     .firstText = 21,
     .marks = "_New",
     .priceQuestion = "CloudNew",
     .remembersSkip = true,
     .panel = LuckyDrawPanel,
     .store = LuckyDrawStorePanel,
     .winners = LuckyDrawWinnersPanel,
     .dialogs =
         {LuckyDrawStorePanel.name, LuckyDrawWinnersPanel.name, LuckyNumberPanel.name,
          AllLuckyNumbersPanel.name},
     .request = requestInfo,
     .requestWins = requestWins,
     .succeeded = succeeded,
     .rewardWaits = [] { return rewardWaits(own) || rewardWaits(ofServer); }}};

// A reference into the account's state: the next GS2U_CloudBuyGetLuckyNumRet replaces what it
// shows.
const List<int64_t>& luckyNumbers() { return state->luckyNumbers; }
void askLuckyNumbers() { send(msg::U2GS_CloudBuyGetLuckyNum{luckyRaffle.info().m_is_lucky}); }

// ---- stages ----

namespace {

// Own stages use bits 0 to 15, the server's bits 16 to 31: own stage 1 is bit 0, and stage 3 of
// the server is bit 16 + 3 - 1 = 18. The stage must be from 1 to mostStages, or it would land in
// the other line's bits or shift by a negative amount.
uint64_t bitOf(StageLine line, int64_t stage) {
  return uint64_t{1} << ((line - own) * mostStages + stage - 1);
}
constexpr ServerValue takenStages{valueOfToday, 12};
bool isTaken(StageLine line, int64_t stage) {
  // Either source is enough, so a reward just claimed counts as taken before the server's value
  // catches up.
  return (uint64_t(takenStages()) | state->claimed) & bitOf(line, stage);
}

}  // namespace

List<Stage> stages(StageLine line) {
  const auto& terms = luckyRaffle.info().m_shop_info_ex;
  const auto& conditions = line == own ? terms.m_cond_para : terms.m_total_cond_para;
  const auto& rewards = line == own ? terms.m_award_para_new_1 : terms.m_award_para_new_2;
  const int64_t drawn = line == own ? luckyRaffle.info().m_personal_buy : luckyRaffle.info().m_server_buy;
  List<Stage> stages;
  // The shortest list decides: 5 rewards with 4 conditions make 4 stages.
  for (int64_t i = 0; i < std::min({rewards.size(), conditions.size(), mostStages}); ++i) {
    const auto& reward = rewards[i];
    // The number is the position after sorting, counted from 1. claim() sends this number and
    // bitOf() turns it into a bit, so it must not be taken from m_key.
    stages.push_back(
        {.number = i + 1,
         .draws = conditions[i].m_value,
         .reward = prizeCell(
             reward.m_type, reward.m_id, reward.m_num, reward.m_bind, reward.m_chara, reward.m_star),
         .isReached = conditions[i].m_value <= drawn,
         .isTaken = isTaken(line, i + 1)});
  }
  return stages;
}
// The player's own rewards need nothing more than their stage. Those of the server also need
// m_total_limit draws of the player's own: with a limit of 10, someone with 9 can't claim even a
// reached stage.
bool canClaim(StageLine line) {
  return line == own || luckyRaffle.info().m_personal_buy >= luckyRaffle.info().m_shop_info_ex.m_total_limit;
}
bool rewardWaits(StageLine line) {
  return canClaim(line) && std::ranges::any_of(stages(line), [](const Stage& stage) {
           return stage.isReached && !stage.isTaken;
         });
}
void claim(StageLine line, int64_t stage) {
  // Asks for room in the warehouse first and drops the claim without it. If no such call is
  // stored, the claim goes out unchecked.
  const StoredCall hasRoom("TreasureHuntManager.CheckWarehouseCell", {int64_t{line}, 1});
  if (hasRoom.isThere() && !hasRoom().truth()) return;
  // m_op counts the lines from 0, so own is 0 and ofServer is 1; the handler of the reply adds
  // `own` back.
  send(msg::U2GS_CloudBuyGetSatgeAward{
      .m_is_lucky = luckyRaffle.info().m_is_lucky, .m_op = line - own, .m_stage = stage});
}

// ---- the server ----

namespace {

// Sorts the stages and their rewards, and drops rewards for other careers.
void arrange(List<msg::CloudStage>& conditions, List<msg::CloudStageReward>& rewards) {
  // Career 0 means a reward for everyone. This has to come before the comparison of sizes, since
  // rewards for other careers would otherwise count as surplus and shift the pairing.
  erase_if(rewards, [](const auto& reward) {
    return reward.m_career != 0 && reward.m_career != PlayerInfo::me().career;
  });
  // Both lists are put in order by their own keys so that equal positions belong together; entries
  // with equal keys keep the order in which they came.
  std::ranges::stable_sort(conditions, {}, &msg::CloudStage::m_key);
  std::ranges::stable_sort(rewards, {}, &msg::CloudStageReward::m_index);
  // A surplus is just reported here; stages() leaves it out.
  if (rewards.size() > conditions.size()) print("新云购的奖励数量>阶段数,请检查CondPara，AwardParaNew1");
}
void GS2U_CloudBuyInfoSync(const msg::GS2U_CloudBuyInfoSync& reply) {
  // The message is const, so the lists are arranged in a copy, and that copy is what the raffle
  // hears.
  msg::CloudInfo info = reply;
  auto& stages = info.m_shop_info_ex;
  arrange(stages.m_cond_para, stages.m_award_para_new_1);
  arrange(stages.m_total_cond_para, stages.m_award_para_new_2);
  luckyRaffle.hear(info);
}
void GS2U_CloudBuyInfoUpdate(const msg::GS2U_CloudBuyInfoUpdate& news) { luckyRaffle.hear(news); }
void GS2U_CloudBuyTotalTimesSync(const msg::GS2U_CloudBuyTotalTimesSync& news) {
  // This news carries the server's total alone, so the player's own count is passed along
  // unchanged.
  luckyRaffle.hear(msg::CloudCounts{news.m_times, luckyRaffle.info().m_personal_buy});
}
void GS2U_sendCloudBuyRouletteRecords(const msg::GS2U_sendCloudBuyRouletteRecords& all) {
  luckyRaffle.hear(all);
}
void GS2U_CloudBuyRecordInfoSync(const msg::GS2U_CloudBuyRecordInfoSync& all) { luckyRaffle.hear(all); }
void GS2U_CloudBuySettlePush(const msg::GS2U_CloudBuySettlePush&) { luckyRaffle.markSettled(); }

void GS2U_CloudBuyGetLuckyNumRet(const msg::GS2U_CloudBuyGetLuckyNumRet& reply) {
  state->luckyNumbers = reply.m_luckyNum;
  // The numbers are stored in any case, but their panel opens only if the player is still on the
  // raffle's screen.
  if (LuckyDrawPanel.isOpen()) LuckyNumberPanel.Open();
}
void GS2U_CloudBuyGetSatgeAwardRet(const msg::GS2U_CloudBuyGetSatgeAwardRet& reply) {
  if (refused(reply.m_err_code)) return;
  // The ranges keep the shift in bitOf() valid: a stage of 0 for the own line would shift by -1.
  if (reply.m_stage >= 1 && reply.m_stage <= mostStages && (reply.m_op == 0 || reply.m_op == 1))
    state->claimed |= bitOf(StageLine(reply.m_op + own), reply.m_stage);
  say("NewYunGouText32");
  // Comes after the bit is set, so that listeners already see the stage as taken.
  eventHub::emit(Raffle::changed);
}
const Handlers handlers{GS2U_CloudBuyInfoSync,       GS2U_CloudBuyInfoUpdate,
                        GS2U_CloudBuyTotalTimesSync, GS2U_sendCloudBuyRouletteRecords,
                        GS2U_CloudBuyRecordInfoSync, GS2U_CloudBuySettlePush,
                        GS2U_CloudBuyGetLuckyNumRet, GS2U_CloudBuyGetSatgeAwardRet};
// Once the server has told takenStages, its value holds and the bits noted meanwhile are dropped.
const HearsServerValue takenTold{takenStages, [] { state->claimed = 0; }};
// On a new day the server may leave out `takenStages`, as nothing is taken yet.
const EventHandler newDay{ServerValueManager::settled, [] { state->claimed = 0; }};

// ---- ways here ----

const JumpTarget jump{
    {luckyRaffle.kind.gate.functionId},
    [](const JumpRequest& to) { luckyRaffle.Open(to.back); },
    [] { return luckyRaffle.kind.gate.isOpen(); }};

bool isHidden() { return luckyRaffle.isHidden(); }
void Open(Callback<> back) { luckyRaffle.Open(std::move(back)); }

}  // namespace
}  // namespace LuckyDrawManager

namespace CloudNewManager = LuckyDrawManager;  // its name outside the layer
MODULE("ui/CloudPurchasePanel/CloudNewManager", CloudNewManager, knownAs("CheckHide", isHidden), Open)

}  // namespace layer
