#pragma once
#include "config/Chains.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"
#include "shared/cells/ItemCellData.h"

namespace layer {
namespace msg {
struct BagItemRecord;
}  // namespace msg

// A card from the bag changes the player's career into another one. Equipment for it comes by mail, and
// the player has to log in again.
namespace CareerChangeManager {

// Opens the screens that change the career, or tells the player why that can't be
// done now. `leave` closes the bag.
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

int64_t chosenCareer();  // the player's new career
void chooseCareer(int64_t career);
List<ItemCellData> itemsByMail();  // what will come by mail
bool changeCareer();               // asks the server; false: the last request isn't over

// The open screen is told whether the server agrees.
struct View {
  virtual void changing() = 0;
  virtual void denied() = 0;
};
inline ViewSlot<View> view;

void returnToLogin();  // tells the player to log in again, and leads there

inline const Screen<> CareerConfirmPanel{
    .path = "ui/CarrerChangePanel/CareerChangeTips", .chain = Chains::promotionScreens, .layer = 2};
inline const Screen<> CareerSelectPanel{
    .path = "ui/CarrerChangePanel/CareerSelectPanel",
    .chain = Chains::promotionScreens,
    .layer = 2,
    .later = true};

}  // namespace CareerChangeManager
}  // namespace layer
