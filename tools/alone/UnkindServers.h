/*
 * Sits between the game and its network layer through the global meddler pointer, which the
 * constructor sets and the destructor clears, so one such object can be at work at a time.
 * Incoming records pass through arrives(), which rewrites or postpones some of them; requests pass
 * through goesOut(), which reports purchases that the closed functions and empty shops rule out.
 * Both directions share sold_ and the limits from stock(), so what a shop shows agrees with what
 * counts as a fault. Each choice follows from the seed.
 */
#pragma once
#include <map>
#include <random>

#include "core/TemporaryValue.h"
#include "core/codec.h"
#include "core/timer.h"
#include "headless/EngineFlaws.h"
#include "headless/Networker.h"
#include "schema/DungeonManager.h"
#include "schema/ItemBagMessage.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/ShopManager.h"
#include "shared/buying/ShopManager.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"

namespace layer {

// Changes what passes between the game and its servers: what the player has is told some seconds after the
// answers, shops sell out, and functions are closed.
class UnkindServers final : public headless::net::Meddler {
 public:
  using Fault = std::function<void(std::string_view kind, const std::string& what)>;
  UnkindServers(uint32_t seed, Fault fault) : seed_(seed), fault_(std::move(fault)) {
    headless::net::meddler = this;
    // Gives 0, 2 or 4 seconds; with 0, news isn't held back at all.
    lag_ = below("lag", 3) * 2;
    headless::engineFlaws.effectSeconds = lag_;
  }
  ~UnkindServers() { headless::net::meddler = nullptr; }

  // The limits stay as they are, since they depend on the seed and the good; only the count of
  // what was bought starts again.
  void restock() { sold_.clear(); }

 private:
  // Depends on the seed and on what it is about, so the same question has the same answer.
  uint32_t below(std::string_view about, uint32_t limit) const {
    // Each call makes a new generator and takes its first number, so the order of the questions
    // doesn't matter. The limit must not be 0.
    return std::mt19937(seed_ + static_cast<uint32_t>(std::hash<std::string_view>()(about)))() % limit;
  }

  void arrives(headless::Record& record) override {
    change<msg::GS2U_ActivityOpenList>(record, [this](auto& open) {
      erase_if(open.m_activity_list, [this](const auto& one) {
        constexpr int64_t assistant = 255;
        return one.m_activityID != assistant && !below(str("function ", one.m_activityID), 6);
      });
    });
    change<msg::GS2U_GetShopDataInfoRet>(record, [this](auto& shops) {
      for (auto& shop : shops.m_data_list)
        for (auto& good : shop.m_shop_data_list) {
          // Lies between -1 and 3; with 0 the good is sold out from the start.
          const int64_t sells = stock(good.m_shopDataID);
          if (sells < 0) continue;
          good.m_limitType = ShopManager::paramPerPeriod;
          // With m_buyNum 2, 3 for sale and 2 sold, the limit becomes 3, which leaves one to buy.
          // The minimum keeps the rest from falling below zero.
          good.m_limitParam = good.m_buyNum + sells - std::min(sells, sold_[good.m_shopDataID]);
        }
    });
    if (lag_ <= 0 || isLate_ || !isNewsOfPlayer(record)) return;
    // The record is copied here, before its id is cleared below, so the late news still has its
    // id.
    timer::delay(lag_, [this, record] {
      // Without this mark arrives() would put the same news off again.
      const TemporaryValue late(isLate_, true);
      headless::net::receive(record.id, record.bytes);
    });
    record.id = 0;
  }
  static bool isNewsOfPlayer(const headless::Record& record) {
    constexpr int64_t energy = 9;
    msg::PlayerBasePropertyChanged property;
    return record.id == msg::GS2U_currency_update::id || record.id == msg::GS2U_item_bag_change::id ||
           record.id == msg::GS2U_VariantDataSet::id ||
           (record.id == property.id && decode(record.bytes, property) && property.m_index == energy);
  }

  void goesOut(const headless::Record& request) override {
    if (msg::U2GS_ShopBuyNew purchase; request.id == purchase.id && decode(request.bytes, purchase))
      for (const auto& line : purchase.m_buy_list) {
        int64_t& sold = sold_[line.m_shopDataID];
        sold += line.m_count;
        // The purchase is already counted here: with 2 for sale, the third one is a fault.
        if (const int64_t sells = stock(line.m_shopDataID); sells >= 0 && sold > sells)
          fault_("buys what is sold out", str(line.m_shopDataID));
      }
    if (msg::U2GS_buyDungeonFightCount runs; request.id == runs.id && decode(request.bytes, runs))
      for (const auto* tab : DungeonHubManager::HubTab::all())
        if (tab->entry.isLocked())
          for (const auto& dungeon : DungeonHubManager::allDungeons(tab->entry.id))
            if (dungeon->ID == runs.m_dungeonID) fault_("pays for what is closed", str(runs.m_dungeonID));
  }
  // How often a good can be bought; -1: there is no limit.
  int64_t stock(int64_t good) const { return int64_t{below(str("good ", good), 5)} - 1; }

  template <class Known, class Change>
  static void change(headless::Record& record, Change change) {
    Known known;
    // Records of another kind, and those that can't be decoded, keep their bytes.
    if (record.id != known.id || !decode(record.bytes, known)) return;
    change(known);
    record.bytes = encode(known);
  }

  const uint32_t seed_;
  const Fault fault_;
  double lag_ = 0;
  bool isLate_ = false;
  std::map<int64_t, int64_t> sold_;
};

}  // namespace layer
