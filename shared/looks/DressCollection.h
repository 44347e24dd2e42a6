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

// One kind of what players choose for themselves. Items are unlocked and gain stars; those at their last star
// feed the album, which raises what all of them add.
class DressCollection {
 public:
  struct Kind {
    Table<DressBaseRow, int64_t>& base;
    Table<DressStarRow, std::string>& stars;
    Table<DressAlbumRow, int64_t>& albums;
    DressPage page;  // also the type of the items that feed it
    Gate gate;
    std::string_view mark;               // the day on which the player last saw what may feed the album
    std::string_view putOn, takenOff;    // told then
    std::string_view changed = {};       // the event, where others hear it
    bool (*star)(const msg::DressAsk&);  // whether it went out
    bool (*feed)(const msg::DressAsk&);
    bool (*wear)(const msg::DressAsk&);
    Handlers handlers;
  };
  struct Item {
    int64_t id = 0, star = 0;
    bool isOpen = false, isActive = false;
  };

  explicit DressCollection(Kind kind) : kind(std::move(kind)) {}
  const Kind kind;

  void takeNews(const msg::DressNews& news);
  void takeNews(const msg::AlbumNews& news);
  void applyStar(const msg::DressAnswer& answer);
  void applyFeeding(const msg::DressAnswer& answer);
  void applyWear(const msg::DressAnswer& answer);

  int64_t worn() const { return state_->worn; }  // 0: none
  List<Item> shown() const;                      // the worn one, the player's own, the others
  LookupResult<Item> find(int64_t id) const;
  Raise nextRaise(const Item& item) const;  // its activation, or its next star
  void raise(int64_t id) { kind.star({.m_id = id}); }
  void wear(int64_t id, bool on);

  int64_t highestAlbum() const;
  List<Cost> spareItems() const;  // what feeds the album
  int64_t albumExpOf(const Cost& item) const;
  Raise nextAlbum() const;  // its level, with the experience within it
  bool overflows() const;
  void feed();

  PropertyList attributes(const Item& item) const;  // of one that is active
  PropertyList attributes() const;
  bool isOpen() const;
  bool hasRedPoint() const;

  static constexpr std::string_view event = "Dress_Changed";  // whatever these screens show

 private:
  struct Known : Item {  // with what its tables say of it now: red dots ask for all of them
    bool isFull = false, isListed = false;
    Cost step = {};
    int64_t food = 0;  // the item that unlocks it
  };
  struct State {
    State();  // in the source, since clang needs it before it knows the values below
    std::map<int64_t, Known> items;
    bool isBuilt = false;
    int64_t worn = 0, level = 0, exp = 0;
    bool putsOn = true;  // the last request
  };
  State& state() const;
  Known known(const Item& item) const;
  mutable AccountState<State> state_;
};

// Handlers and requests of a collection under the server's names.
template <DressCollection& all, class News, class Album, class Starred, class Fed, class Changed>
Handlers hearsDress() {
  return Handlers(
      +[](const News& news) { all.takeNews(news); }, +[](const Album& news) { all.takeNews(news); },
      +[](const Starred& answer) { all.applyStar(answer); },
      +[](const Fed& answer) { all.applyFeeding(answer); },
      +[](const Changed& answer) { all.applyWear(answer); });
}
template <class Ask>
bool asksDress(const msg::DressAsk& ask) {
  return send(Ask{ask});
}

}  // namespace layer
