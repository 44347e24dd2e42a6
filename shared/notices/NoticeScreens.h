#pragma once
#include "config/Chains.h"
#include "screens/Screen.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/NoticeQueue.h"

// The screens behind the functions of CommonNotice.h.
namespace layer::CommonNotice {

inline const Screen<ConfirmQuestion> ConfirmPanel{
    .path = "ui/Common/NewConfirm", .chain = 2000, .layer = 3, .later = true};
void askOnceFree(ConfirmQuestion news);  // as soon as no other question shows
inline const Screen<ConfirmQuestion> GoodsConfirmPanel{
    .path = "ui/Common/MutiGoodsConfirmPanel", .chain = 1999, .layer = 3, .later = true};
inline const Screen<> QueuedConfirmPanel{
    .path = "ui/Common/ConfirmNotice", .name = "ConfirmUI", .chain = 1800, .layer = 2};

struct RedBox {
  std::string title = {};
  List<std::string> lines = {};  // one, or two below each other
  std::string leftText = {}, rightText = {};
  Callback<> left = {}, right = {};
  std::string leftImage = {}, rightImage = {};
  Callback<bool> toggled = {};  // if set, the box has a toggle, and this hears its state with the answer
  std::string_view until = {};  // the event at which the box closes, as the question is settled
  message::QuestionMoment asked = {};
};
inline const Screen<RedBox> TwoButtonPanel{
    .path = "ui/Common/RedConfirmUI", .chain = Chains::questionScreens, .layer = 1};
inline NoticeQueue<RedBox> waitingRedBoxes;  // each shows once the one before it is answered
bool asksInRed();                            // whether a red box is open, also beneath another screen

// Opens anew for each text, beside those that still show.
inline const Screen<> PopupTextPanel{
    .path = "ui/Common/PopupNotice", .name = "PopupUI", .chain = Chains::popupScreens, .layer = 1};
inline const Screen<> MarqueePanel{.path = "ui/Common/MarqueeNotice", .name = "Marquee", .chain = 100};
inline const Screen<> RisingTextPanel{
    .path = "ui/Common/UpFloatText", .chain = Chains::floatingTextScreens, .layer = 1};
inline const Screen<> MiddleTextPanel{
    .path = "ui/Common/MidFloatText", .chain = Chains::floatingTextScreens, .layer = 1};
inline const Screen<List<ItemCellData>> RisingItemPanel{
    .path = "ui/Common/UpFloatIconPanel", .chain = 1000, .layer = 3, .later = true};
struct TextBubble {
  std::string text = {};
  Node anchor = {};    // the bubble shows beside it
  double seconds = 0;  // 0: until the player taps
};
inline const Screen<TextBubble> TextBubblePanel{.path = "ui/TipPanel/TipsNotice", .chain = 1000, .layer = 2};

// "<item=1001>Sword</item>" reads "Sword" where links can't be tapped.
std::string withoutItemLinks(std::string_view text);

}  // namespace layer::CommonNotice
