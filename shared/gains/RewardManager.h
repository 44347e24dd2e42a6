#pragma once
#include <optional>

#include "config/Chains.h"
#include "screens/Screen.h"

// A popup of rewards with buttons.
namespace layer::RewardManager {

struct Reward {
  enum Type { coin, item, artifact } type = item;
  int64_t value = 0;  // the currency's type, the item or the artifact
  int64_t count = 1;
};

// The same rewards in three lists, with the fields that the server's records have.
struct RewardRecords {
  struct Coin {
    int64_t m_type = 0, m_amount = 0;
    bool operator==(const Coin&) const = default;
  };
  struct Item {
    int64_t m_itemID = 0, m_count = 0;
    bool operator==(const Item&) const = default;
  };
  struct Artifact {
    int64_t m_artiID = 0;
    bool operator==(const Artifact&) const = default;
  };
  List<Coin> coins = {};
  List<Item> items = {};
  List<Artifact> artifacts = {};
};
inline RewardRecords toRecords(const List<Reward>& rewards) {
  RewardRecords records;
  for (const auto& [type, value, count] : rewards) switch (type) {
      case Reward::coin: records.coins.push_back({value, count}); break;
      case Reward::item: records.items.push_back({value, count}); break;
      case Reward::artifact: records.artifacts.push_back({value}); break;
    }
  return records;
}

struct Popup {
  struct Button {
    std::string name;
    Callback<> func = {};
    bool isInactive = false;
  };
  std::string title = {};
  List<Reward> rewards = {};
  List<Button> buttons = {};
  bool isCloseButton = false;  // shows a close button besides `buttons`
  std::string tip = {}, topTip = {};
  std::optional<int64_t> titleAlignment = {};
};
inline const Screen<Popup> RewardPanel{
    .path = "ui/RewardPanel/RewardPanel", .chain = Chains::rewardScreens, .layer = 1};
}  // namespace layer::RewardManager
