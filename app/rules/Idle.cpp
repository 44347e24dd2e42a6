#include "app/rules/Idle.h"

#include "app/NewsEntry.h"
#include "app/RecordNotation.h"
#include "app/rules/Rule.h"
#include "core/textAndNumbers.h"
#include "schema/IdleManager.h"
#include "schema/LoginState.h"
#include "shared/player/CurrencyItem.h"

namespace layer {

static NewsEntry secondsLeft(const Character& who) {
  return {who, "GS2U_VariantDataSet(m_variant_type 1, m_info_list [(m_index 126)])"};
}
int64_t idleSeconds(const Character& who) { return secondsLeft(who)["m_value"]; }
void lengthenIdling(Character& who, int64_t seconds) {
  const NewsEntry left = secondsLeft(who);
  int64_t& all = left["m_value"];
  all = std::max<int64_t>(math::sum(all, seconds), 0);
  who.tell(left.packed());
}

namespace {

using Record = Character::Record;

void handOver(Character& who, msg::GS2U_sendHangData& hang) {
  List<Cost> gained{
      {CurrencyItem::experience, math::sum(hang.m_exp1, hang.m_exp2)},
      {CurrencyItem::coins, math::sum(hang.m_coin1, hang.m_coin2)}};
  for (auto* items : {&hang.m_item_list1, &hang.m_item_list2})
    for (const auto& item : std::exchange(*items, {})) gained.push_back({item.m_item_id, item.m_count});
  who.gain(gained);
  hang.m_exp1 = hang.m_exp2 = hang.m_coin1 = hang.m_coin2 = hang.m_hangTime = 0;
}

// What was gained before and not taken yet stays among the gains, as the player sees only these.
void beginIdling(msg::GS2U_sendHangData& hang, int64_t at) {
  hang.m_inHang = true;
  hang.m_onlineStart = at;
}

// Adds what the figure has gained up to `end` at the present rate, as long as its time lasts. Returns for how
// many seconds it has idled so far.
int64_t gainUntil(Character& who, msg::GS2U_sendHangData& hang, int64_t end) {
  const int64_t passed = std::clamp<int64_t>(end - who.idledUntil, 0, idleSeconds(who)),
                before = who.idledUntil - hang.m_onlineStart, all = before + passed,
                minutes = all / 60 - before / 60;
  if (passed) lengthenIdling(who, -passed);
  hang.m_onlineStart = end - all;
  hang.m_exp1 = math::sum(hang.m_exp1, math::product(minutes, hang.m_cur_exp));
  hang.m_coin1 = math::sum(hang.m_coin1, math::product(minutes, hang.m_cur_coin));
  who.idledUntil = end;
  return all;
}

// Calculates what the player's figure has gained by itself, and does what the request asks: tells it, hands
// it over, begins or ends. The figure goes on until the player stops it or its time is used up. Whoever comes
// back is first told what it has gained. Once they take that, or begin anew, it is as if the figure had never
// stopped.
void updateIdling(Character& who, const RuleArguments& arguments, const Record& request) {
  const bool returns = request.id == msg::U2GS_SelPlayerEnterGame::id,
             takes = request.id == msg::U2GS_getHangAward::id;
  auto hang = who.latest<msg::GS2U_sendHangData>();
  const int64_t now = std::max(math::floor(who.now), who.idledUntil);
  const bool goesOn =
      (takes || request.id == msg::U2GS_startHang::id) && std::exchange(who.idlesAgain, false);
  if (goesOn) {
    if (takes) handOver(who, hang);
    beginIdling(hang, who.idledUntil);
  }
  const bool ran = hang.m_inHang;
  bool stops = request.id == msg::U2GS_stopHang::id;
  const auto takeRate = [&] {
    if (arguments.size()) decode(recordNotation::pack(hang.type, arguments[0], encode(hang)), hang);
  };
  if (ran) {
    constexpr int64_t anHour = 3600;
    who.idledUntil = std::max(who.idledUntil, hang.m_onlineStart);
    const int64_t nextHour = (who.idledUntil / anHour + 1) * anHour;
    if (returns && nextHour < now) {  // a player who had grown by then gains more from that hour on
      gainUntil(who, hang, nextHour);
      const int64_t before = hang.m_cur_exp;
      takeRate();
      // The rate of now may lack a guardian who was still there.
      hang.m_cur_exp = std::max(hang.m_cur_exp, before);
    }
    const int64_t all = gainUntil(who, hang, now);
    stops |= returns && (hang.m_exp1 || hang.m_exp2);
    if (stops) hang.m_hangTime += all;
  }
  takeRate();
  if (!ran && hang.m_inHang) beginIdling(hang, now);
  if (stops) {
    hang.m_inHang = false;
    who.idlesAgain = returns;
  }
  if (takes && !goesOn) {
    handOver(who, hang);
    hang.m_onlineStart = now;
  }
  hang.m_level = who.reachedLevel(math::sum(hang.m_exp1, hang.m_exp2)).level;
  who.tell(hang);
}

const Rules rules{{"idle", updateIdling}};

}  // namespace
}  // namespace layer
