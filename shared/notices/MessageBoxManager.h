#pragma once
#include "config/Chains.h"
#include "core/QuestionMoment.h"
#include "screens/Screen.h"

// Small question boxes, in front of nearly all other screens.
namespace layer::MessageBoxManager {

struct MessageBox {
  std::string title = {}, content = {};
  Callback<bool> sure = {};  // is handed whether the toggle is on
  Callback<> cancel = {};
  std::string sureText = {}, cancelText = {};  // "" keeps the usual labels
  std::string toggleText = {};                 // "" has no toggle
  bool toggleIsOn = false;
  std::optional<int64_t> boundDiamondCost = {};  // a price, which shows in place of the content
  std::optional<int64_t> alignment = {};
  std::string icon = {};
  std::optional<Vector3> iconPosition = {};
  message::QuestionMoment asked = {};
};
inline const Screen<MessageBox> MessageBoxPanel{
    .path = "manager/MessageBoxUIPanel", .chain = Chains::messageBoxScreens, .layer = 1};
// Each call opens a further box, also over one of its kind that still waits for an answer.
void openTeamBox(const MessageBox& box);
void openCoinBox(
    std::string content, int64_t coinType, int64_t coins, Callback<> sure, Callback<> cancel = {});

// Calls the guild's members to a battle map, or answers such a call.
struct GuildCall {
  enum Kind { call = 1, called } kind = call;
  std::string content = {};
  Callback<> cancel = {};
  Callback<int64_t> sure = {};  // is handed the price in bound diamonds
  int64_t lastCallTime = 0, times = 0;
  message::QuestionMoment asked = {};
};
inline const Screen<GuildCall> GuildCallPanel{
    .path = "manager/GuildCallPanel", .chain = Chains::messageBoxScreens, .layer = 1};

}  // namespace layer::MessageBoxManager
