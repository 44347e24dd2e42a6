#pragma once
#include "config/Chains.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"
#include "shared/cells/ItemCellData.h"

namespace layer {
namespace msg {
struct BagItemRecord;
}  // namespace msg

// A card from the bag makes another career of the player's. What they then need comes by mail, and they have
// to log in anew.
namespace CareerChangeManager {

// Does what the card is for, or says why it can't be done now. Leave closes the bag.
void useCard(const msg::BagItemRecord& card, Callback<> leave = {});

struct Career {
  int64_t id;
  std::string_view name, sprite;
};
inline constexpr Career careers[] = {
    {1004, "ChangRoles1", "Atlas66/66_zhanshi001"},
    {1005, "ChangRoles2", "Atlas66/66_fashi001"},
    {1006, "ChangRoles3", "Atlas66/66_shashou001"},
    {1007, "ChangRoles4", "Atlas66/66_mojian001"}};
const Career* findCareer(int64_t id);

int64_t chosenCareer();  // what the player becomes
void chooseCareer(int64_t career);
List<ItemCellData> itemsByMail();  // what the mail will bring
bool changeCareer();               // false: it can't be asked for now

// The open screen hears how the request ended.
struct View {
  virtual void changing() = 0;
  virtual void denied() = 0;
};
inline ViewSlot<View> view;

void returnToLogin();  // the career changed: back to the login

inline const Screen<> CareerConfirmPanel{
    .path = "ui/CarrerChangePanel/CareerChangeTips", .chain = Chains::promotionScreens, .layer = 2};
inline const Screen<> CareerSelectPanel{
    .path = "ui/CarrerChangePanel/CareerSelectPanel", .chain = Chains::promotionScreens, .layer = 2};

}  // namespace CareerChangeManager
}  // namespace layer
