#pragma once
#include <cstdint>

#include "core/List.h"
#include "core/Registered.h"
#include "schema/PromotionCenterManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

namespace layer {

// The rules of a kind of activity, declared in the source that owns them:
//
//   const ActivityKind signIn{{.type = 113, .dot = signInDot, .page = &PromotionSignInPanel}};
//
// Order, claims and red dots are worked out from the server's records whenever somebody asks.
class ActivityKind : public Registered<ActivityKind> {
 public:
  using Activity = msg::ActivityBaseRecord;
  using Player = msg::ActivityPlayerRecord;

  // A line of its page. `index` is the place of what it shows in the server's list.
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
    bool hiddenWithoutRows = false;                               // the hub leaves it out while it has none
    // Without this it is red while a row can be claimed.
    Dot (*dot)(const Activity&, const Player&) = nullptr;
    const Screen<int64_t>* page = nullptr;  // is handed the activity's id
    // What a claim gave. Without this it is what the entry with the claimed id gives.
    List<ItemCellData> (*gives)(const Activity&, const msg::ActivityAction& claim) = nullptr;
    // What a single purchase or exchange gives.
    List<ItemCellData> (*sells)(const Activity&, const msg::ActivityAction& purchase) = nullptr;
    // The player sees its page: sets the marks that put out its red dot.
    void (*looked)(int64_t id) = nullptr;
    // A further picture on its page, besides the background. Its name is `atlas`, followed by the name that
    // the activity's m_pic_list has at this place.
    struct Picture {
      std::string_view atlas = {};
      int64_t place = 0;
    } picture = {};
    bool isElsewhere = false;  // it has a button of its own, and doesn't stand in the hub
  };

  explicit ActivityKind(
      const Definition& definition, std::source_location at = std::source_location::current());

  static const Definition& of(int64_t type);  // an empty one if no source declares this type

  const Definition definition;
};

}  // namespace layer
