#pragma once
#include <string>

#include "features/promotions/ActivityKind.h"

namespace layer {

// An entry of the hub: an activity, a ranking or a wheel. All entries of a group share a button in the main
// menu. Its name and its icon are those of the entry with the highest id that has one.
struct PromotionHubEntry {
  int64_t id = 0, group = 0;
  std::string title = {}, groupName = {}, icon = {};
  bool red = false, effect = false;
  const Screen<int64_t>* page = nullptr;  // is handed the id
  bool hasButton = true;                  // false: the main menu shows no button for its sake
};

// The icon for an activity with its own button in the main menu. `pictures` is its m_pic_list.
std::string hubButtonIcon(const List<std::string>& pictures);

// Adds entries to the hub that are no activities. Their feature declares it in its own source, with a
// function that returns the entries that the player may see now:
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
