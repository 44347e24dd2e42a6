#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/raffles/LuckyDrawManager.h"
#include "features/wheels/WheelManagerPrivate.h"
#include "host/GameDataManager.h"
#include "host/Setup.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/SpeechManager.h"
#include "shared/player/Me.h"

// What was drawn, and the time of the god of wealth.
namespace layer::WheelManager {
namespace {

using Texts = List<std::string>;

struct Records {  // of all players
  Texts special, common, mixed;
};
struct State {
  std::map<int64_t, Texts> own;
  std::map<int64_t, Records> server;
  std::map<int64_t, List<msg::BowlRecord>> bowl;
  bool skips = false;
  std::map<int64_t, Function<void()>> turning;  // results whose wheel hasn't stopped yet, by their number
  int64_t lastNumber = 0;
  List<BowlShare> shares;                        // the player has won them, but not seen that yet
  std::optional<WealthEnvelope> wealthEnvelope;  // shows after the shares
  int64_t wealthTime = 0, seenWealthTime = 0;
};
AccountState<State> state;

double turnSeconds() { return state->skips ? 0.1 : 4; }

// Results join the lists once their wheel has stopped, and never before those that were told earlier: the
// player may skip the animation meanwhile.
void joinAfterTurn(Function<void()> join) {
  const int64_t number = ++state->lastNumber;
  state->turning.emplace(number, std::move(join));
  timer::delay(turnSeconds(), [number] {
    auto& turning = state->turning;
    while (!turning.empty() && turning.begin()->first <= number) turning.extract(turning.begin()).mapped()();
    eventHub::emit(changed);
  });
}

// The player's own results. The device keeps them at once; here they join the others once the wheel has
// stopped.

constexpr int64_t mostOwn = 50;

Texts& ownTexts(int64_t id) {
  const auto [found, isNew] = state->own.try_emplace(id);
  if (isNew) {
    const auto kept = GameDataManager::GetRotaryData(PlayerInfo::me().id, id);
    found->second = Texts(kept.begin(), kept.begin() + std::min<int64_t>(std::ssize(kept), mostOwn));
  }
  return found->second;
}
void addLatest(Texts& texts, const Texts& latest) {
  for (const std::string& text : latest) texts.insert(texts.begin(), text);
  if (texts.size() > mostOwn) texts.resize(mostOwn);
}

void tellOwnResults(int64_t id, const Texts& news) {
  const Texts latest(news.end() - std::min(news.size(), mostOwn), news.end());
  ownTexts(id);  // reads what the device has kept before
  for (const std::string& text : latest) GameDataManager::WriteRotarySelfData(PlayerInfo::me().id, id, text);
  joinAfterTurn([=] { addLatest(ownTexts(id), latest); });

  // The new results float up once the wheel has stopped. The lucky draw uses the same message, and takes
  // longer.
  constexpr std::string_view luckyDrawPanel = "CloudPurchaseNewPanel";
  const bool isLuckyDraw = ScriptCallHost::UIIsOpenByName(luckyDrawPanel);
  const bool skips = isLuckyDraw ? LuckyDrawManager::luckyRaffle.skips() : state->skips;
  const double wait = skips ? 0 : secondsToResults(news.size()) + (isLuckyDraw ? 0.5 : 0);
  timer::delay(std::max(wait, 0.0), [latest] {
    for (const std::string& text : latest) CommonNotice::floatText(text);
  });
}

// The results of all players, in three lists of limited length. The oldest special and
// common ones move on to the mixed ones.

void addTexts(Texts& texts, const Texts& news, int64_t most, Texts* next = nullptr) {
  for (int64_t i = news.size() - 1; i >= 0; --i) {
    if (!texts.empty() && texts.size() >= most) {
      if (next) next->insert(next->begin(), texts.back());
      texts.pop_back();
    }
    texts.insert(texts.begin(), news[i]);
  }
}
void addServerTexts(msg::GS2U_rouletteItemMsg news) {
  constexpr int64_t readable = 200;
  for (Texts* texts : {&news.m_sp_list, &news.m_com_list, &news.m_mix_list})
    if (texts->size() > readable) texts->resize(readable);
  const auto [found, isFirst] = state->server.try_emplace(news.m_id);
  Records& records = found->second;
  if (isFirst) {
    records = {news.m_sp_list, news.m_com_list, news.m_mix_list};
    return;
  }
  auto limit = [&](int64_t place, int64_t usual) {
    return place < news.m_limit_list.size() ? std::min(news.m_limit_list[place], readable) : usual;
  };
  addTexts(records.special, news.m_sp_list, limit(0, 5), &records.mixed);
  addTexts(records.common, news.m_com_list, limit(1, 5), &records.mixed);
  addTexts(records.mixed, news.m_mix_list, limit(2, 40));
  if (records.mixed.size() > readable) records.mixed.resize(readable);  // the other lists add to it
}

void GS2U_rouletteItemMsg(const msg::GS2U_rouletteItemMsg& news) {
  if (ScriptCallHost::UIIsOpenByName("PromotionNew_LotteryNew")) return;  // that screen shows them itself
  if (news.m_isServer != 1) return tellOwnResults(news.m_id, news.m_mix_list);
  joinAfterTurn([=] { addServerTexts(news); });  // the player's own may be among them
}

void GS2U_sendSarlaryRecord(const msg::GS2U_sendSarlaryRecord& news) {
  constexpr int64_t most = 10;
  List<msg::BowlRecord>& records = state->bowl[news.m_id];
  if (news.m_record_list.empty()) records.clear();
  for (const auto& record : news.m_record_list) records.push_back(record);
  std::ranges::stable_sort(records, std::greater(), &msg::BowlRecord::m_time);
  if (records.size() > most) records.resize(most);
  eventHub::emit(changed);
}

void GS2U_WealthTime(const msg::GS2U_WealthTime& news) {
  if (news.m_wealthTime > state->seenWealthTime) state->wealthTime = news.m_wealthTime;
}

const Handlers handlers{GS2U_rouletteItemMsg, GS2U_sendSarlaryRecord, GS2U_WealthTime};

// Shares of the treasure bowl come first, an envelope afterwards.
void openWealthEnvelope() {
  if (state->shares.empty() && state->wealthEnvelope)
    above(WealthEnvelopePanel).Open(*std::exchange(state->wealthEnvelope, {}));
}

}  // namespace

bool skipsAnimation() { return state->skips; }
void skipAnimation(bool on) { state->skips = on; }

const List<std::string>& ownHistory(int64_t id) { return ownTexts(id); }
List<std::string> serverHistory(int64_t id) {
  const auto found = lookUp(state->server, id);
  if (!found) return {};
  const Records& records = *found;
  Texts all = records.special;
  for (const auto* more : {&records.common, &records.mixed})
    for (const std::string& text : *more) all.push_back(text);
  return all;
}
const List<msg::BowlRecord>& bowlRecords(int64_t id) { return state->bowl[id]; }

void showSharesAfterTurn(List<BowlShare> shares) {
  for (const BowlShare& share : shares) state->shares.push_back(share);
  timer::delay(turnSeconds(), [] {
    if (!state->shares.empty()) above(BowlSharesPanel).Open(state->shares);
  });
}
void dropShownShares(int64_t count) {  // more may have been won meanwhile
  auto& shares = state->shares;
  shares.erase(shares.begin(), shares.begin() + std::min(count, shares.size()));
  openWealthEnvelope();
}
void openEnvelope(std::string sender, int64_t gold, std::string share) {
  constexpr std::string_view tag = "OpenGetRedBagPanel";
  state->wealthEnvelope = {std::move(sender), gold, std::move(share)};
  timer::cancelDelay(tag);
  timer::delay(1, openWealthEnvelope, tag);
}

int64_t wealthEnd(int64_t id) { return std::max(state->wealthTime, standing(id).m_wealthTime); }
int64_t unseenWealthEnd(int64_t id) {
  const int64_t end = wealthEnd(id);
  return end > state->seenWealthTime ? end : 0;
}
void markWealthSeen(int64_t id) { state->seenWealthTime = std::max(state->seenWealthTime, wealthEnd(id)); }
void bringGodOfWealth() {
  const double until = timer::time() + double(ScriptCallHost::GetGlobalSetupParam("ZhuanPan_CaiShenTime"));
  state->wealthTime = math::floor(until);
  if (until > timer::time()) SpeechManager::playSpeech("Sounds/speech/yd_76");
  eventHub::emit(changed);
}

}  // namespace layer::WheelManager
