#pragma once
#include <set>

#include "features/deepholies/DeepHolyManager.h"
#include "screens/Page.h"

namespace layer {

// The piece in the chosen place absorbs stored pieces, which give it experience. Once it has enough, it can
// advance to a better piece.
class AbsorbPage final : public Page {
 public:
  using Page::Page;
  void choose(int64_t holy, int64_t place);

 private:
  using Piece = DeepHolyManager::DeepHolyPiece;

  Controls controls() override;
  void enable() override;

  static DeepHolyManager::WornPlace spot();
  static Raise next() { return DeepHolyManager::nextPiece(spot()); }
  static bool isReady();         // the piece has the experience to advance
  static std::string outlook();  // a text about what it can become
  static List<Piece> pieces();   // the worn piece, and the best one that it can become
  static void drawPiece(Node cell, const Piece& piece);

  int64_t total() const;  // the piece's experience, with what the chosen ones would give
  static double filledShare(int64_t exp);
  std::string progress() const;

  static List<Piece> fittingPieces();  // stored pieces for the same place: only these can be absorbed
  bool isChosen(const Piece& piece) const { return chosen_.contains(piece.m_uid); }
  int64_t cellCount();
  void drawCell(Node cell, int64_t index);
  void pick(const Piece& piece);
  void pickAll();
  void absorb();
  static void advance();

  std::set<int64_t> chosen_;             // the pieces that the player has chosen to be absorbed
  std::pair<int64_t, int64_t> place_{};  // the holy and the place for which they were chosen
  List<Piece> drawn_;
};

}  // namespace layer
