#pragma once
#include <functional>
#include <unordered_map>

#include "core/Function.h"
#include "core/lookUp.h"
#include "shared/bag/ItemBags/ItemBags.h"

namespace layer {

// The arrow on a piece's cell: up where it beats a rival, down where it falls short.
inline int64_t arrowBeside(int64_t rival, int64_t score) {
  return score > rival ? 1 : score < rival ? -1 : 0;
}
int64_t capacityOf(int64_t bag);  // how many pieces fit into the bag

// The pieces of a line of equipment, such as ornaments. They lie in two bags: one for loose pieces, one
// for worn ones.
//
//   Pieces<msg::LinePiece> pieces{22, 23, [](auto& piece) { line.fillIn(piece); }};
//   for (const auto& entry : news.m_orn_list) pieces.newsOf(entry.m_uid) = entry;
//
// A piece has what the bag says of its item, and what further messages add. Their handlers write that into
// newsOf(uid), also before the piece is in a bag; it is forgotten once the piece leaves. `fillIn` works out
// what follows from all this. It runs again only for pieces of which something has changed. The record of a
// piece needs m_uid, m_cfg_id, m_bind, m_amount, m_isEquipOn and m_score.
//
// Lists of pieces and pointers into them are valid until the next record of the server. To keep a piece,
// keep its id.
template <class Piece>
class Pieces {
 public:
  using FillIn = Function<void(Piece&)>;
  Pieces(int64_t store, int64_t worn, FillIn fillIn = {})
      : stored_{store}, worn_{worn}, fillIn_(std::move(fillIn)) {}

  Piece& newsOf(int64_t uid) {  // for handlers of messages, see above
    changed_ = true;
    constexpr size_t most = 5000;  // some pieces never reach a bag, and would be kept forever
    if (news_.size() >= most && !news_.contains(uid))
      std::erase_if(news_, [](const auto& entry) { return !entry.second.wasHere; });
    PieceNews& news = news_[uid];
    news.isNew = true;
    return news.piece;
  }

  const List<Piece>& stored() const { return current(stored_); }
  const List<Piece>& worn() const { return current(worn_); }
  LookupResult<Piece> find(int64_t uid) const {
    refresh();
    return known(uid);
  }
  bool isWorn(int64_t uid) const {
    auto piece = find(uid);
    return piece && piece->m_isEquipOn;
  }

  // For each place the best loose piece, if it beats the one that is worn there. `place` is a member or a
  // function that tells where a piece belongs; below 1: nowhere.
  template <class Place>
  List<const Piece*> better(Place place) const {
    struct Best {
      int64_t place, score;
      const Piece* piece;
    };
    std::vector<Best> best;
    best.reserve(16);
    auto look = [&](const List<Piece>& pieces, bool inStore) {
      for (const Piece& piece : pieces) {
        int64_t at = std::invoke(place, piece);
        if (at < 1) continue;
        auto found = std::ranges::find(best, at, &Best::place);
        if (found == best.end()) found = best.insert(found, {at, 0, nullptr});
        if (piece.m_score > found->score) *found = {at, piece.m_score, inStore ? &piece : nullptr};
      }
    };
    look(worn(), false);
    look(stored(), true);
    List<const Piece*> pieces;
    for (const Best& found : best)
      if (found.piece) pieces.push_back(found.piece);
    return pieces;
  }

 private:
  struct PieceNews {
    Piece piece = {};
    bool isNew = false, wasHere = false;
  };
  struct Bag {
    int64_t number, changes = 0;
    List<Piece> pieces = {};
  };
  struct Place {
    bool worn;
    int64_t index;
  };

  const List<Piece>& current(const Bag& bag) const {
    refresh();
    return bag.pieces;
  }
  const Piece* known(int64_t uid) const {
    auto place = lookUp(places_, uid);
    return place ? &(place->worn ? worn_ : stored_).pieces[place->index] : nullptr;
  }

  void refresh() const {
    bool bagsChanged = false;
    for (Bag* bag : {&stored_, &worn_}) {
      const int64_t changes = ItemBags::changeCount(bag->number);
      bagsChanged |= std::exchange(bag->changes, changes) != changes;
    }
    if (!std::exchange(changed_, false) && !bagsChanged) return;

    std::unordered_map<int64_t, Place> places;
    List<Piece> lists[2];
    for (bool worn : {false, true})
      for (const BagItemRecord& item : ItemBags::itemsIn((worn ? worn_ : stored_).number)) {
        places[item.m_id] = {worn, lists[worn].size()};
        lists[worn].push_back(piece(item, worn));
      }
    places_ = std::move(places);
    stored_.pieces = std::move(lists[false]);
    worn_.pieces = std::move(lists[true]);
    std::erase_if(
        news_, [this](const auto& entry) { return entry.second.wasHere && !places_.contains(entry.first); });
  }

  Piece piece(const BagItemRecord& item, bool worn) const {
    auto news = lookUp(news_, item.m_id);
    const bool hasNews = news;
    bool isNew = hasNews && std::exchange(news->isNew, false);
    if (hasNews) news->wasHere = true;
    const Piece* before = known(item.m_id);
    if (before && !isNew && before->m_cfg_id == item.m_cfg_id && before->m_bind == item.m_bind &&
        before->m_amount == item.m_amount && before->m_isEquipOn == worn)
      return *before;
    Piece piece = hasNews ? news->piece : Piece();
    piece.m_uid = item.m_id;
    piece.m_cfg_id = item.m_cfg_id;
    piece.m_bind = item.m_bind;
    piece.m_amount = item.m_amount;
    piece.m_isEquipOn = worn;
    if (fillIn_) guarded([&] { fillIn_(piece); });
    return piece;
  }

  mutable Bag stored_, worn_;
  FillIn fillIn_;
  mutable bool changed_ = false;
  mutable std::unordered_map<int64_t, PieceNews> news_;
  mutable std::unordered_map<int64_t, Place> places_;
};

}  // namespace layer
