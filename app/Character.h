#pragma once
#include <map>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/News.h"
#include "schema/ArenaManager.h"
#include "schema/EmailManager.h"
#include "schema/ItemBagBaseClass.h"
#include "schema/PlayerInfo.h"
#include "schema/ShopManager.h"
#include "shared/growth/Growth/Cost.h"

// What the servers keep of a character: whatever they have told the player of it, be it by a rule or by a play.
// What a rule changes goes out as records, too.
class Character {
 public:
  using Record = headless::Record;
  using Records = std::vector<Record>;

  static constexpr int64_t experience = 100;  // is gained like an item

  void introduce(int64_t id, const std::string& name, int64_t level, int64_t career);
  void hear(const Record& record);
  // What that record tells by now, as it was written for somebody new. Empty ones wait until there is something.
  Records remember(const Record& forSomebodyNew) const;
  void isOwn(uint16_t kind) { own_.insert(kind); }  // records that each login tells: what the character has
  // All levels of what they have, but for those kinds of records, and of worn pieces that tables don't reckon.
  int64_t growth(std::span<const uint16_t> except) const;

  // What pieces of equipment are like that came without a word: as their items are.
  Records describePieces();

  const msg::PlayerBaseInfo& info() const { return info_; }
  const News& news() const { return news_; }
  int64_t map() const { return map_; }
  int64_t count(int64_t item) const;      // in all bags
  int64_t room() const { return room_; }  // the map for which they have come into a room
  int64_t team() const { return team_; }  // the map for which the player's team has gathered
  msg::GS2U_item_bag_list bags(const List<int64_t>& which) const;

  // Costs and goods are currencies and items. Who has less than a price pays what there is.
  Records pay(const List<Cost>& costs);
  Records gain(const List<Cost>& goods);
  Records drop(const List<int64_t>& stacks);
  Records takeOutGem(int64_t item, int64_t level, int64_t exp);  // of an artifact
  Records take(int64_t stack, int64_t count);
  Records rest(int64_t energy);
  Records split(int64_t stack, int64_t count);
  Records sort(int64_t bag);  // what lies there in several stacks comes together
  Records move(const List<int64_t>& stacks, int64_t to);
  Records climb(int64_t ladder, int64_t count);  // buys further attempts, each dearer than the last
  Records buy(const msg::U2GS_ShopBuyNew& purchase);
  Records offer(int64_t stack, int64_t count, const Cost& price);  // on the market
  Records withdraw(int64_t offer);                                 // from there
  Records trade(
      int64_t tax);  // of 10000: what was offered at a usual price is sold, the rest comes back by mail
  Records mail(int64_t deed, int64_t id);  // reads, empties or throws it away; 0: all that can be
  Records post(msg::MailHead mail);        // it comes
  // In the guild's storage, for a score: 0 leaves pieces there, 1 takes them, 2 throws them away.
  Records store(int64_t deed, const List<int64_t>& pieces);
  // Takes that place in the arena, whose holder takes the player's; a robot makes room for the next rival.
  Records rise(int64_t rank, const msg::ArenaRival& next);
  void unlearn(const headless::Record& news) { news_.forget(news); }  // what was told about the same
  Records fall(int64_t rank);                                         // to whoever holds it
  Records meet(const List<msg::ArenaRival>& others);  // there, in place of those whom the player was shown
  // What counts once is known by words, such as "daily chest 2"; forget("daily") forgets all that begins with these.
  bool hasDone(std::string_view deed) const { return done_.contains(deed); }
  bool isFirst(std::string_view deed) { return done_.emplace(deed).second; }
  void forget(std::string_view deeds);
  const msg::BagItemRecord* find(int64_t stack) const;
  int64_t bagOf(int64_t stack) const;  // 0: nowhere

 private:
  using Bag = msg::GS2U_item_bag_list::Bag_list;
  using Stack = msg::BagItemRecord;

  template <class Tells>
  bool recall(Tells& news) const;  // what was told last about the same
  Records unread() const;          // how many mails
  void stock(const msg::GS2U_ShopDataListAck& told);
  template <class Tells>
  void tell(Records& records, const Tells& news);
  void change(Records& records, int64_t bag, List<Stack> updated, List<int64_t> dropped = {});
  void describeArtifacts(Records& records);
  void spend(Records& records, int64_t currency, int64_t count);
  void take(const msg::GS2U_item_bag_list& list);
  void take(const msg::GS2U_item_bag_change& change);
  void put(const Stack& stack, int64_t bag);

  msg::PlayerBaseInfo info_;
  std::map<int64_t, int64_t> purse_;
  std::map<int64_t, Bag> bags_;
  std::set<int64_t> functions_;
  std::set<std::string, std::less<>> done_;
  std::map<int64_t, int64_t> climbed_;
  std::set<uint16_t> own_;
  int64_t map_ = 0, shop_ = 0;  // the latest ones
  int64_t team_ = 0, room_ = 0;
  int64_t stacks_ = 100'000;  // above the ids that plays give
  News news_;
};
