#pragma once
#include "schema/SpiritGear.h"
#include "shared/growth/Growth/Pieces.h"
#include "shared/growth/Growth/Spirit.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/PieceTips.h"

namespace layer {

struct GearKind {
  int64_t store, worn;  // its bags
  int64_t functionId;   // what opens it
  Table<GearBaseRow, int64_t>& pieces;
  Table<GearOpenRow, int64_t>& places;
  Table<GearLevelRow, std::string>& levels;
  Table<GearBreakRow, std::string>& breaks;
};

// What the companion spirit of mounts, pets or wings wears, in six places. Level and break belong to the
// place.
class SpiritGear {
 public:
  using Piece = msg::GearPiece;
  static constexpr int64_t places = 6;

  SpiritGear(const GearKind& kind, const Spirit& spirit) : kind_(kind), spirit_(spirit) {}

  void takeNews(const msg::GearPlaceNews& news);
  void takeNews(const msg::GearNews& news);

  List<Piece> stored() const;  // the best ahead
  const List<Piece>& worn() const { return pieces().worn(); }
  LookupResult<Piece> find(int64_t uid) const { return pieces().find(uid); }
  LookupResult<Piece> wornAt(int64_t place) const;
  int64_t countWorn(int64_t quality, int64_t order) const;  // that have at least these
  int64_t score() const;                                    // of all that is worn
  int64_t levels() const;
  bool isKnown(int64_t itemId) const { return bool(kind_.pieces.Get(itemId)); }
  PieceTips tipsOf(const Piece& piece) const;  // beside the one that is worn in its place
  PieceTips tipsOf(const ItemCellData& cell) const;
  PieceTips tipsOf(std::string_view link) const;  // another player's, as the chat tells of it

  Raise nextRaise(int64_t place) const;  // its level, or the break that is due
  bool isBreakDue(int64_t place) const;
  int64_t levelFor(int64_t place) const;  // that the player needs to wear anything there
  bool betterWaits() const;               // for a place where it can be worn
  bool hasRedPoint() const;

 private:
  struct State {
    std::optional<Pieces<Piece>> pieces;
    std::array<msg::GearPlace, places> told;
  };
  const Pieces<Piece>& pieces() const;
  void fillIn(Piece& piece) const;  // what its tables say
  const msg::GearPlace& at(int64_t place) const;
  bool isUnlocked() const;

  const GearKind kind_;
  const Spirit& spirit_;
  mutable AccountState<State> state_;
};
SpiritGear& gearOf(WhatGrows kind);  // of pets, wings or mounts

}  // namespace layer
