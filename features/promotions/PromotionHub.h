#pragma once
#include <string>

#include "features/promotions/ActivityKind.h"

namespace layer {

// What the hub lists: an activity, or a wheel. Those of a group share a button in the main menu, which bears
// the name and icon of the one with the highest id.
struct PromotionHubEntry {
  int64_t id = 0, group = 0;
  std::string title = {}, groupName = {}, icon = {};
  bool red = false, effect = false;
  const Screen<int64_t>* page = nullptr;  // is handed the id
  bool hasButton = true;                  // false: the button of its group is that of others
};

// The icon of a button of its own, by the pictures that the server told.
std::string hubButtonIcon(const List<std::string>& pictures);

// Entries of the hub that are no activities, in the source of their feature. It tells those that the player
// may see now:
//
//   const PromotionHubGuests wheels{wheelsInHub};
class PromotionHubGuests : public Registered<PromotionHubGuests> {
 public:
  using EntriesNow = List<PromotionHubEntry> (*)();
  explicit PromotionHubGuests(
      EntriesNow entriesNow, std::source_location at = std::source_location::current())
      : Registered(at), entriesNow(entriesNow) {}

  const EntriesNow entriesNow;
};

}  // namespace layer
