#pragma once
#include <optional>

#include "config/UISceneChainDef.h"
#include "screens/Screen.h"

// A popup of rewards with up to two buttons.
namespace RewardManager {

struct Reward {
  enum Type { coin, item, artifact } type = item;
  int64_t value = 0;  // the currency's type, the item or the artifact
  int64_t count = 1;
};

struct Popup {
  struct Button {
    std::string name;
    Callback<> func = {};
    bool isInactive = false;
  };
  std::string title = {};
  List<Reward> rewards = {};
  List<Button> buttons = {};
  bool isCloseButton = false;
  std::string tip = {}, topTip = {};
  std::optional<int64_t> titleAlignment = {};
};
inline const Screen<Popup> RewardPanel{
    .path = "ui/RewardPanel/RewardPanel", .chain = UISceneChainDef::RewardSceneChain, .layer = 1};
}  // namespace RewardManager
