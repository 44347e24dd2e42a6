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

// What the servers know of a character. It is kept from the records that they send, whether a rule or a play
// has made them.
class Character {
 public:
  using Record = headless::Record;
  using Records = std::vector<Record>;
  using Bag = msg::GS2U_item_bag_list::Bag_list;
  using Stack = msg::BagItemRecord;

  static constexpr int64_t experience = 100;  // in lists of goods, the id that stands for experience

  void introduce(int64_t id, const std::string& name, int64_t level, int64_t career);

  // Both store what the record says. tell() also sends it to the player; hear() doesn't, as they know it or
  // will ask for it.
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
  // Hands over the records that are still to be sent.
  Records takeUnsent() { return std::exchange(unsent_, {}); }

  // Fills in the latest record of that kind. Where the kind exists once for each shop, type or the like, its
  // id has to be set before. False if there was none yet.
  template <class Tells>
  bool recall(Tells& news) const {
    const std::string* bytes = news_.find({Tells::id, encode(news)});
    return bytes && decode(*bytes, news);
  }
  // The same as a result; `asNew` if there was none yet.
  template <class Tells>
  Tells latest(Tells asNew = {}) const {
    recall(asNew);
    return asNew;
  }
  const News& news() const { return news_; }
  void forgetNews(const Record& news) { news_.forget(news); }
  // What the player has to get for this record at a login: the latest one of its kind or, if there was none
  // yet, the one that is written for somebody new. Empty when there is nothing to tell.
  Records rememberedRecords(const Record& forSomebodyNew) const;

  const msg::PlayerBaseInfo& info() const { return info_; }
  int64_t unreadMails() const;
  int64_t map() const { return map_; }
  int64_t room() const { return room_; }  // the map for whose fight they wait in a room; 0: in none
  // By the id of a row in Openaction.
  bool mayUse(int64_t function) const { return functions_.contains(function); }

  // Told of what pay() takes from any character, and of the goods that gain() gives them. Tests of prices use
  // it. Where diamonds stand in for bound ones that are missing, it is told of both.
  struct Witness {
    virtual void pays(const Cost& price) = 0;
    virtual void gains(const Cost& goods) = 0;
    // What was missing when somebody couldn't pay; then nothing is taken.
    virtual void lacks(const List<Cost>&) {}

   protected:
    ~Witness() = default;
  };
  static inline Witness* witness = nullptr;

  // Costs and goods are currencies and items. pay() throws CantPay, and takes nothing, unless all of it is
  // there.
  struct CantPay : std::runtime_error {
    CantPay() : runtime_error("they can't pay that") {}
  };
  void pay(const List<Cost>& costs);
  List<Cost> missing(const List<Cost>& costs) const;
  bool canPay(const List<Cost>& costs) const { return missing(costs).empty(); }
  void gain(const List<Cost>& goods);
  // `count` pieces like this one, each with an id of its own.
  void gain(msg::EquipPiece piece, int64_t count);
  std::optional<List<Cost>> parcel;   // while it is set, gained goods are collected here, and not given
  void changeEnergy(int64_t energy);  // adds energy; a number below 0 takes it
  struct ReachedLevel {
    int64_t level, exp;
  };
  // The level that the character's experience suffices for, and what is left of it. Each level takes 50 times
  // its number.
  ReachedLevel reachedLevel(int64_t moreExp = 0) const;

  msg::GS2U_item_bag_list bags(const List<int64_t>& which) const;
  const List<Stack>& stacks(int64_t bag) const;
  int64_t count(int64_t item) const;  // how many they have, of an item or a currency
  const Stack* findStack(int64_t stack) const;
  int64_t bagOf(int64_t stack) const;  // the number of the bag that holds it; 0: none does
  void dropStack(int64_t stack);
  void takeFromStack(int64_t stack, int64_t count);
  // To a bag of things that are worn, it takes the place of the one of its kind, which comes back.
  void moveStack(int64_t stack, int64_t to);
  // Tells that the bag holds these stacks as they are here, and those with the ids in `gone` no more.
  void changeBag(int64_t bag, List<Stack> stacks, List<int64_t> gone = {});
  int64_t newStack() { return ++stacks_; }   // a new id for a stack
  static bool isNeverStacked(int64_t item);  // each is a stack of its own, such as equipment

  // Remembers by words what the character has done, such as "daily chest 2". forgetDeeds("daily") forgets all
  // that begins with these words.
  bool hasDone(std::string_view deed) const { return done_.contains(deed); }
  // True if it hadn't been done yet.
  bool noteFirstTime(std::string_view deed) { return done_.emplace(deed).second; }
  void forgetDeeds(std::string_view deeds);

  struct WheelProgress {
    int64_t end = 0;  // when the wheel closes, in seconds since 1970
    msg::RouletteStanding standing;
    List<msg::CloudPrize> store;  // what they have won and not taken yet
  };
  std::map<int64_t, WheelProgress> wheels;

  std::map<int64_t, double> buffEnds;  // by the id of a buff, when it ends

  double now = 0;  // the time for which an answer is worked out; see AnswerContext::time

  int64_t idledUntil = 0;  // the time up to which the idle rewards were calculated
  // Idling rests since the login. It goes on once the player has taken what it brought while they were away.
  bool idlesAgain = false;

 private:
  void hearOfTeam(const Record& record);
  void put(const msg::GS2U_ChangePlayerEquip& on);
  void put(const msg::GS2U_ChangePlayerArti& on);
  void changePiece(int64_t bag, int64_t id, const msg::EquipmentRecord* now);  // nullptr: it is gone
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
  int64_t map_ = 0, shop_ = 0;  // where they are, and the shop that they saw last
  int64_t room_ = 0;
  int64_t stacks_ = 100'000;  // the latest id of a stack; plays use lower ones
  News news_;
  // Older pieces that have left the bags, by id. Whichever comes back, as from the market, is as it was.
  std::map<int64_t, msg::EquipmentRecord> former_;
  Records unsent_;
};

}  // namespace layer
