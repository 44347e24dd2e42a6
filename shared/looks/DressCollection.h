#pragma once
#include <map>

#include "core/ModuleState.h"
#include "core/message.h"
#include "schema/DressManager.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/gates.h"

namespace layer {

enum DressPage : int64_t { headPage = 1, framePage, bubblePage, trumpetPage };

// All heads, all frames, or all bubbles of one kind, from which the player wears one. Each is unlocked with
// an item, and gains stars with more of them. Once it has all its stars, further items of it feed the album,
// whose level raises the attributes of the whole collection.
class DressCollection {
 public:
  struct Kind {
    Table<DressBaseRow, int64_t>& base;
    Table<DressStarRow, std::string>& stars;
    Table<DressAlbumRow, int64_t>& albums;
    DressPage page;  // also the Type in PHeadItemExp
    Gate gate;
    std::string_view mark;             // keeps the day on which the player last saw what can feed the album
    std::string_view putOn, takenOff;  // the texts that the player reads then
    std::string_view changed = {};     // the event after the player wears another one; empty: none
    // These send the request of that kind. True if it went out.
    bool (*star)(const msg::DressAsk&);
    bool (*feed)(const msg::DressAsk&);
    bool (*wear)(const msg::DressAsk&);
    Handlers handlers;
  };
  struct Item {
    int64_t id = 0, star = 0;
    bool isOpen = false, isActive = false;  // is in the game; the player has unlocked it
  };

  explicit DressCollection(Kind kind) : kind(std::move(kind)) {}
  const Kind kind;

  void takeNews(const msg::DressNews& news);
  void takeNews(const msg::AlbumNews& news);
  void applyStar(const msg::DressAnswer& answer);
  void applyFeeding(const msg::DressAnswer& answer);
  void applyWear(const msg::DressAnswer& answer);

  int64_t worn() const { return state_->worn; }  // 0: none
  List<Item> shown() const;  // first the worn one, then all unlocked ones, then the locked ones
  LookupResult<Item> find(int64_t id) const;
  Raise nextRaise(const Item& item) const;  // the step that unlocks it, later that to its next star
  void raise(int64_t id) { kind.star({.m_id = id}); }
  void wear(int64_t id, bool on);

  int64_t highestAlbumLevel() const;
  List<Cost> spareItems() const;  // the items in the bag that can feed the album
  int64_t albumExpOf(const Cost& item) const;
  Raise nextAlbum() const;  // the album's next level
  bool overflows() const;   // the spare items give more experience than the album can still take
  void feed();              // gives all spare items to the album

  PropertyList attributes(const Item& item) const;  // none while it is locked
  PropertyList attributes() const;                  // of the whole collection, raised by the album
  bool isOpen() const;
  bool hasRedPoint() const;

  static constexpr std::string_view event = "Dress_Changed";  // any collection has changed

 private:
  // An item with what the tables say of its next step. That is kept, as each red dot asks for all items.
  struct Known : Item {
    bool isFull = false, isListed = false;
    Cost step = {};
    int64_t food = 0;  // the item that unlocks it
  };
  struct State {
    State();  // defined in the source: here clang doesn't know the values below yet
    std::map<int64_t, Known> items;
    bool isBuilt = false;
    int64_t worn = 0, level = 0, exp = 0;
    bool putsOn = true;  // whether the last request was to wear something or to take it off
  };
  State& state() const;
  Known known(const Item& item) const;
  mutable AccountState<State> state_;
};

// The server has records and requests of its own for each collection. These two tie them to the
// common functions.
template <DressCollection& all, class News, class Album, class Starred, class Fed, class Changed>
Handlers hearsDress() {
  return Handlers(
      +[](const News& news) { all.takeNews(news); }, +[](const Album& news) { all.takeNews(news); },
      +[](const Starred& answer) { all.applyStar(answer); },
      +[](const Fed& answer) { all.applyFeeding(answer); },
      +[](const Changed& answer) { all.applyWear(answer); });
}
template <class Ask>
bool sendDressRequest(const msg::DressAsk& ask) {
  return send(Ask{ask});
}

}  // namespace layer
