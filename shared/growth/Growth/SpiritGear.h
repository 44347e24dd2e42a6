#pragma once
#include "schema/SpiritGear.h"
#include "shared/growth/Growth/Pieces.h"
#include "shared/growth/Growth/Spirit.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/PieceTips.h"

namespace layer {

struct GearKind {
  int64_t store, worn;  // the bags for loose and for worn pieces
  int64_t functionId;   // the function that opens it
  Table<GearBaseRow, int64_t>& pieces;
  Table<GearOpenRow, int64_t>& places;
  Table<GearLevelRow, std::string>& levels;
  Table<GearBreakRow, std::string>& breaks;
};

// The equipment of a companion spirit, in six places. Levels and breakthroughs belong to the places: they
// stay when another piece is worn.
class SpiritGear {
 public:
  using Piece = msg::GearPiece;
  static constexpr int64_t places = 6;

  SpiritGear(const GearKind& kind, const Spirit& spirit) : kind_(kind), spirit_(spirit) {}

  void takeNews(const msg::GearPlaceNews& news);
  void takeNews(const msg::GearNews& news);

  List<Piece> stored() const;  // the loose ones, the best first
  const List<Piece>& worn() const { return pieces().worn(); }
  LookupResult<Piece> find(int64_t uid) const { return pieces().find(uid); }
  LookupResult<Piece> wornAt(int64_t place) const;
  int64_t countWorn(int64_t quality, int64_t order) const;  // of at least that quality and order
  int64_t score() const;                                    // of all worn pieces
  int64_t levels() const;                                   // the sum over all places with a piece
  bool isKnown(int64_t itemId) const { return bool(kind_.pieces.Get(itemId)); }
  PieceTips tipsOf(const Piece& piece) const;  // beside the one that is worn in its place
  PieceTips tipsOf(const ItemCellData& cell) const;
  PieceTips tipsOf(std::string_view link) const;  // for another player's piece, from a link in the chat

  Raise nextRaise(int64_t place) const;  // its next level, or the breakthrough that has to come first
  bool isBreakDue(int64_t place) const;
  int64_t levelFor(int64_t place) const;  // the player's level from which on a piece can be worn there
  // A loose piece can be worn, and is better than the one in its place.
  bool betterWaits() const;
  bool hasRedPoint() const;

 private:
  struct State {
    std::optional<Pieces<Piece>> pieces;
    std::array<msg::GearPlace, places> byPlace;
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
