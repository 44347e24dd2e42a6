#pragma once

#include "config/Table.h"
#include "core/message.h"
#include "schema/Seals.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/Pieces.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/BreakDown.h"
#include "shared/screens/PieceTips.h"

namespace layer {

// All seals of one line: souls, or runes. The player wears them in places, the last of which is for cores,
// and never two of the same type. Worn seals grow by level, star and stage. Loose ones with a single
// attribute can be resolved into materials. If the player wants it, the poorest are resolved automatically
// when the bag gets full.
class SoulsOrRunes {
 public:
  struct Texts {  // the reasons why a seal can't be put on
    std::string_view coreElsewhere, otherInCore, coreTaken, noneFree, notBetter, notOpen;
    std::string_view nothingFits, bagFull, noneWorn, separated;
  };
  struct Kind {
    Pieces<msg::Seal>& (*pieces)();
    // Whether the server has told how far the seals have grown. Until then none is resolved automatically.
    bool (*isTold)();
    int64_t store;  // the bag
    int64_t core;   // the place for cores, the last one
    int64_t functionId;
    Table<SealLevelRow, std::string>& levels;
    Table<SealStarRow, std::string>& stars;
    Table<SealStepRow, std::string>& steps;
    Table<SealTypeRow, int64_t>& types;
    Texts texts;
    std::string_view setting;                 // on the device: whether seals are resolved automatically
    std::string_view main, levelUp, resolve;  // names of the screens
    int64_t battleValuePart = 0;              // its number for PlayerInfo::battleValueFrom
    std::string_view battleValueChanged = {};
    bool onlyBetter = false;  // a worn seal can only be replaced by a better one
    bool (*isCore)(const msg::Seal&);
    List<int64_t> (*openPlaces)();                         // the positions of the places that are open
    std::string (*whenOpens)(int64_t position) = nullptr;  // when a closed place opens, if that is known
    bool (*starOpen)();
    bool (*stageOpen)();
    void (*putOn)(const msg::SealAsk&);
    void (*takeOff)(const msg::SealAsk&);
    void (*addLevel)(const msg::SealAsk&);
    void (*addStar)(const msg::SealAsk&);
    void (*addStage)(const msg::SealAsk&);
    void (*resolveSeals)(const msg::SealAsk&);
    void (*separate)(const msg::SealAsk&);
  };
  explicit SoulsOrRunes(Kind kind) : kind(kind) {}
  // Completes a record: a seal has at least level 1, a material 0, and a loose seal has no place.
  static void complete(msg::Seal& seal);
  const Kind kind;

  const List<msg::Seal>& stored() const { return kind.pieces().stored(); }
  const List<msg::Seal>& worn() const { return kind.pieces().worn(); }
  LookupResult<msg::Seal> find(int64_t uid) const { return kind.pieces().find(uid); }
  bool isNeverRaised(int64_t uid) const;  // true for a loose seal that was never raised
  int64_t limit() const;                  // how many loose seals the bag holds
  bool isFull() const { return stored().size() >= limit(); }
  List<msg::Seal> sorted() const;  // the loose ones, the best first

  void takeNews(const msg::SealEntry& news) const;
  void takeNews(const msg::SealPosition& news) const;
  void applyMove(const msg::SealPosition& news) const;
  void applyGrowth(const msg::SealAnswer& answer, std::string_view textKey) const;
  void applyResolve(const msg::SealAnswer& answer) const;
  void applySeparation(const msg::SealAnswer& answer) const;

  Raise nextLevel(const msg::Seal& seal) const;
  PropertyList attributes(const msg::Seal& seal, int64_t level) const;
  Raise nextStar(const msg::Seal& seal) const;
  Raise nextStage(const msg::Seal& seal) const;
  bool canGrow(const msg::Seal& seal) const;  // in any of the three ways

  // Puts a seal on in the place where it belongs. If that can't be, the player is told why.
  void wear(const msg::Seal& seal) const;
  void wearBest(int64_t position) const;
  void takeOff(const msg::Seal& seal) const;
  void separate(int64_t uid) const;
  bool canFill(int64_t position) const;
  bool isRed() const;

  // The tips of a seal, beside the worn one of its type: for one that the player has, for an item, and for
  // another player's, from a link in the chat.
  PieceTips tipsOf(const msg::Seal& seal) const;
  PieceTips tipsOf(const ItemCellData& cell) const;
  PieceTips tipsOf(std::string_view link) const;
  bool isKnown(int64_t itemId) const { return bool(kind.levels.Get(key(itemId, 1))); }  // false for materials
  static ItemCellData cellOf(const msg::Seal& seal);

  enum Page : int64_t { levels = 1, stars, stages };
  void openMain(Callback<> back) const;
  void openGrowth(int64_t page, Callback<> back) const;
  // The same if isOpen is true; otherwise the player is told that it isn't open, and `back` runs.
  void openGrowthIf(bool isOpen, int64_t page, Callback<> back) const;
  void openResolve() const;
  bool resolvesItself() const;
  bool resolvePoor() const;  // resolves the poorest seals; false: there are none, or none are told yet

  static constexpr std::string_view changed = "CheckRuneRedPoint";
  static constexpr std::string_view putOn = "RuneMainPanel_EquipVfx";  // a rune, with its place

 private:
  const SealLevelRow& row(const msg::Seal& seal, int64_t level) const;
  int64_t typeOf(const msg::Seal& seal) const { return row(seal, 1).Type; }
  // Tells whether a loose seal can go to that place.
  Function<bool(const msg::Seal&)> fits(int64_t position) const;
  List<ItemCellData> resolveGains(const List<int64_t>& uids) const;
};

// Sends a request as the message that souls, or runes, have for it.
template <class Ask>
void sendSealRequest(const msg::SealAsk& ask) {
  send(Ask{ask});
}

}  // namespace layer
