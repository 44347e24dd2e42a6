#pragma once
#include <map>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/News.h"
#include "core/codec.h"
#include "schema/ArtifactManager.h"
#include "schema/EquipMessage.h"
#include "schema/GainsManager.h"
#include "schema/ItemBags.h"
#include "schema/OlderPieces.h"
#include "schema/PlayerInfo.h"
#include "schema/Raffle.h"
#include "schema/ShopManager.h"
#include "schema/WheelManager.h"
#include "shared/growth/Growth/Cost.h"

namespace layer {

// What the servers keep of a character: whatever they have told the player of it, be it by a rule or by a play.
class Character {
 public:
  using Record = headless::Record;
  using Records = std::vector<Record>;
  using Bag = msg::GS2U_item_bag_list::Bag_list;
  using Stack = msg::BagItemRecord;

  static constexpr int64_t experience = 100;  // is gained like an item

  void introduce(int64_t id, const std::string& name, int64_t level, int64_t career);

  // What a record says holds from now on. The player is told of it, or knows it already, or will ask.
  void tell(const Record& record);
  void hear(const Record& record);
  template <class Tells>
  void tell(const Tells& news) {
    tell(Record{Tells::id, encode(news)});
  }
  template <class Tells>
  void hear(const Tells& news) {
    hear(Record{Tells::id, encode(news)});
  }
  Records unsent() { return std::exchange(unsent_, {}); }  // what the player is still to be told

  // What was told last about the same; false if that never was.
  template <class Tells>
  bool recall(Tells& news) const {
    const std::string* told = news_.find({Tells::id, encode(news)});
    return told && decode(*told, news);
  }
  // The same; if that never was an empty record, or the one that is handed over.
  template <class Tells>
  Tells latest(Tells asNew = {}) const {
    recall(asNew);
    return asNew;
  }
  const News& news() const { return news_; }
  void unlearn(const Record& news) { news_.forget(news); }
  // What that record tells by now, as it was written for somebody new. Empty ones wait until there is something.
  Records rememberedRecords(const Record& forSomebodyNew) const;

  const msg::PlayerBaseInfo& info() const { return info_; }
  int64_t unreadMails() const;
  int64_t map() const { return map_; }
  int64_t room() const { return room_; }  // the map for which they have come into a room
  bool mayUse(int64_t function) const { return functions_.contains(function); }  // it is open to them

  // Sees what is taken from any character, also the diamonds that stand in for bound ones, and what they are given.
  struct Witness {
    virtual void pays(const Cost& price) = 0;
    virtual void gains(const Cost& goods) = 0;
    virtual void lacks(const List<Cost>&) {}  // so much of a price isn't there, and nothing is paid

   protected:
    ~Witness() = default;
  };
  static inline Witness* witness = nullptr;

  // Costs and goods are currencies and items. Whoever can't pay all of it pays nothing: that throws.
  struct CantPay : std::runtime_error {
    CantPay() : runtime_error("they can't pay that") {}
  };
  void pay(const List<Cost>& costs);
  List<Cost> missing(const List<Cost>& costs) const;
  bool canPay(const List<Cost>& costs) const { return missing(costs).empty(); }
  void gain(const List<Cost>& goods);
  void gain(msg::EquipPiece piece, int64_t count);  // so many like that one
  std::optional<List<Cost>> parcel;                 // while there is one, what they gain is put into it
  void changeEnergy(int64_t energy);                // gives so much; less than 0 tires
  struct ReachedLevel {
    int64_t level, exp;
  };
  ReachedLevel reachedLevel(
      int64_t moreExp = 0) const;  // as far as their experience goes: a level takes 50 times its number

  msg::GS2U_item_bag_list bags(const List<int64_t>& which) const;
  const List<Stack>& stacks(int64_t bag) const;
  int64_t count(int64_t item) const;  // where it is paid from
  const Stack* findStack(int64_t stack) const;
  int64_t bagOf(int64_t stack) const;                // 0: nowhere
  void dropStack(int64_t stack);                     // all of it
  void takeFromStack(int64_t stack, int64_t count);  // so many of it
  void moveStack(
      int64_t stack, int64_t to);  // where it is worn it takes the place of another one of its kind
  void changeBag(
      int64_t bag, List<Stack> stacks, List<int64_t> gone = {});  // they are there, as they are now
  int64_t newStack() { return ++stacks_; }                        // its id
  static bool isNeverStacked(int64_t item);                       // others are piled up

  // What counts once is known by words, such as "daily chest 2"; forget("daily") forgets all that begins with these.
  bool hasDone(std::string_view deed) const { return done_.contains(deed); }
  bool noteFirstTime(std::string_view deed) { return done_.emplace(deed).second; }
  void forgetDeeds(std::string_view deeds);

  struct WheelProgress {
    int64_t end = 0;  // of the wheel
    msg::RouletteStanding standing;
    List<msg::CloudPrize> store;  // what they have won and not taken yet
  };
  std::map<int64_t, WheelProgress> wheels;

  std::map<int64_t, double> buffEnds;  // by which buffs, and until when

  double now = 0;  // of what is being answered: an hour that went by while they were away has its own

  int64_t idledUntil = 0;   // what their figure gains by itself is reckoned so far
  bool idlesAgain = false;  // once they have taken what it has brought while they were away

 private:
  void hearOfTeam(const Record& record);
  void put(const msg::GS2U_ChangePlayerEquip& on);
  void put(const msg::GS2U_ChangePlayerArti& on);
  void changePiece(int64_t bag, int64_t id, const msg::EquipmentRecord* now);  // nothing: it is gone
  void describePieces();
  void describeOthers();
  void spendCurrency(int64_t currency, int64_t count);
  void makeRoom(int64_t bag);
  void fill(const msg::GS2U_item_bag_list& list);
  void fill(const msg::GS2U_item_bag_change& change);
  void put(const Stack& stack, int64_t bag);

  msg::PlayerBaseInfo info_;
  std::map<int64_t, int64_t> purse_;
  std::map<int64_t, Bag> bags_;
  std::set<int64_t> functions_;
  std::set<std::string, std::less<>> done_;
  int64_t map_ = 0, shop_ = 0;  // the latest ones
  int64_t room_ = 0;
  int64_t stacks_ = 100'000;  // above the ids that plays give
  News news_;
  std::map<int64_t, msg::EquipmentRecord> former_;  // pieces as they were when they went, be it to the market
  Records unsent_;
};

}  // namespace layer
