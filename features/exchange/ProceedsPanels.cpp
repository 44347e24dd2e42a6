/*
 * Shows the player's trades in two screens that share one base: the full history, and the sales
 * with the money still to collect. Opening either asks the server for the records; the reply is
 * filtered, sorted and kept in record_, from which the controls draw. After a successful
 * collection the second screen asks again, so its amounts come from the server and aren't reckoned
 * here.
 */
#include "core/timeText.h"
#include "features/exchange/MarketManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/player/Currencies.h"

namespace layer {

using namespace MarketManager;
using ScriptCallHost::phrase;

namespace {

// Compared with m_state of a trade, so the values must match the server's.
enum Traded : int64_t { bought, sold };

// Lists what the player has bought and sold, or only sold; the latest first.
class TradesPanel : public PanelScript {
 protected:
  explicit TradesPanel(bool onlySales) : onlySales_(onlySales) {}

  Controls controls() override {
    return {
        {"Btn_Quit", press(&TradesPanel::Close)},
        {"Title", label(onlySales_ ? "TradeBase_Desc2" : "TradeBase_Desc1")},
        {"List", rows([this] { return record_.m_info.size(); }, &TradesPanel::draw)},
    };
  }
  void enable() override {
    on(&TradesPanel::GS2U_ConsignmentBankRecordRet);
    askForTrades();
  }
  void askForTrades() { send(msg::U2GS_ConsignmentBankRecord{.m_type = onlySales_}); }
  // Virtual, so that the handler registered in enable() reaches the override in ProceedsPanel as
  // well.
  virtual void GS2U_ConsignmentBankRecordRet(const msg::GS2U_ConsignmentBankRecordRet& reply) {
    record_ = reply;
    auto& trades = record_.m_info;
    if (onlySales_)
      trades.erase(
          std::remove_if(trades.begin(), trades.end(), [](auto& trade) { return trade.m_state != sold; }),
          trades.end());
    // Sorts by falling time: 100, 300, 200 become 300, 200, 100. Trades of the same time keep the
    // order in which they came.
    std::ranges::stable_sort(trades, std::greater(), [](auto& trade) { return trade.m_time; });
    redraw();
  }
  void draw(Node row, int64_t index) {
    const auto& trade = record_.m_info[index];
    row.setInLineText(phrase(
        trade.m_state == bought ? "TradeBase_Desc18" : "TradeBase_Desc19",
        dateText("Y-MM-DD--hh:mm:ss", double(trade.m_time)), nameOf(trade.m_id, trade.m_equipment_character),
        CurrencyType::asItem(trade.m_currency_type), trade.m_price));
  }

  msg::GS2U_ConsignmentBankRecordRet record_;

 private:
  const bool onlySales_;
};

class HistoryPanel final : public TradesPanel {
 public:
  HistoryPanel() : TradesPanel(false) {}
};

// The player collects the money for what they have sold.
class ProceedsPanel final : public TradesPanel {
  Controls controls() override {
    Controls controls = TradesPanel::controls();
    controls.emplace_back("Amount", says([this] {
                            return phrase(
                                "TradeBase_Desc20", record_.m_current_num, record_.m_current_bind_num);
                          }));
    // The red point follows m_current_num alone; an amount in m_current_bind_num doesn't light it.
    controls.emplace_back(
        "Btn_Collect", press([] { send(msg::U2GS_ConsignmentBankGain{}); }),
        redPoint([this] { return record_.m_current_num > 0; }));
    controls.emplace_back("Btn_Collect/Text", label("TradeBase_Desc2"));
    return controls;
  }
  void enable() override {
    TradesPanel::enable();
    on(&ProceedsPanel::GS2U_ConsignmentBankGainRet);
  }
  // The red point of the market goes out as soon as a reply shows nothing left in m_current_num,
  // even if the player has collected nothing on this visit.
  void GS2U_ConsignmentBankRecordRet(const msg::GS2U_ConsignmentBankRecordRet& reply) override {
    TradesPanel::GS2U_ConsignmentBankRecordRet(reply);
    if (reply.m_current_num <= 0) RedPoint::markLookedAt(RedPoint::proceeds);
  }
  // Only reloads the records; the message about the outcome comes from the handler of the same
  // reply in MarketManager.cpp.
  void GS2U_ConsignmentBankGainRet(const msg::GS2U_ConsignmentBankGainRet& reply) {
    if (!reply.m_errorCode) askForTrades();
  }

 public:
  ProceedsPanel() : TradesPanel(true) {}
};

}  // namespace

SCREEN(MarketHistoryPanel, HistoryPanel)
SCREEN(MarketProceedsPanel, ProceedsPanel)

}  // namespace layer
