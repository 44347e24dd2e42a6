#pragma once
#include <cstdint>

#include "core/List.h"
#include "core/Registered.h"
#include "schema/PromotionCenterManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

namespace layer {

// A kind of activity, told in the source of whoever owns its rules:
//
//   const ActivityKind signIn{{.type = 113, .dot = signInDot, .page = &PromotionSignInPanel}};
//
// Order, claims and red dots are worked out from the server's records whenever somebody asks.
class ActivityKind : public Registered<ActivityKind> {
 public:
  using Activity = msg::ActivityBaseRecord;
  using Player = msg::ActivityPlayerRecord;

  // One of the things that its page lists, by its place in the server's list.
  struct Row {
    enum State : int64_t { claimable, open, limitReached, done } state = open;
    int64_t index = 0;
  };
  struct Dot {
    bool red = false;
    bool orNew = true;    // red also on its first day, until the player has looked
    bool effect = false;  // the button in the main menu sparkles
  };
  struct Definition {
    int64_t type = 0;
    List<Row> (*rows)(const Activity&, const Player&) = nullptr;  // in the order in which they show
    bool hiddenWithoutRows = false;
    // Nothing: it is red while a row can be claimed.
    Dot (*dot)(const Activity&, const Player&) = nullptr;
    const Screen<int64_t>* page = nullptr;  // is handed the activity's id
    // What a claim gave. Nothing: what the entry of that id does.
    List<ItemCellData> (*gives)(const Activity&, const msg::ActivityAction& claim) = nullptr;
    // What is bought or exchanged: of one purchase.
    List<ItemCellData> (*sells)(const Activity&, const msg::ActivityAction& purchase) = nullptr;
    void (*looked)(int64_t id) = nullptr;  // the player has, at its page: for marks that put out its red dot
    // Beside the one behind its page: its name begins so, and goes on with that picture of the server's.
    struct Picture {
      std::string_view atlas = {};
      int64_t place = 0;
    } picture = {};
    bool isElsewhere = false;  // it has a button of its own, and doesn't stand in the hub
  };

  explicit ActivityKind(
      const Definition& definition, std::source_location at = std::source_location::current());

  static const Definition& of(int64_t type);  // an empty one for a kind that nobody told

  const Definition definition;
};

}  // namespace layer
