#pragma once
#include "config/UISceneChainDef.h"
#include "screens/Screen.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/NoticeQueue.h"

// The screens that show what CommonNotice is told.
namespace layer::CommonNotice {

inline const Screen<ConfirmShowInfo> NewConfirm{
    .path = "ui/Common/NewConfirm", .chain = 2000, .layer = 3, .later = true};
void askOnceFree(ConfirmShowInfo news);  // as soon as no other question shows
inline const Screen<ConfirmShowInfo> MutiGoodsConfirmPanel{
    .path = "ui/Common/MutiGoodsConfirmPanel", .chain = 1999, .layer = 3, .later = true};
inline const Screen<> ConfirmUI{
    .path = "ui/Common/ConfirmNotice", .name = "ConfirmUI", .chain = 1800, .layer = 2};

struct RedBox {
  std::string title = {};
  List<std::string> lines = {};  // one, or two below each other
  std::string leftText = {}, rightText = {};
  Callback<> left = {}, right = {};
  std::string leftImage = {}, rightImage = {};
  Callback<bool> toggled = {};  // the box then has a toggle, and tells its state when it closes
  std::string_view until = {};  // the event that settles the question
  message::Moment asked = {};
};
inline const Screen<RedBox> RedConfirmUI{
    .path = "ui/Common/RedConfirmUI", .chain = UISceneChainDef::CommonAcceptChain, .layer = 1};
inline NoticeQueue<RedBox> RedBoxData;  // while another one waits for its answer
bool asksInRed();                       // also while something covers it

// Opens once more for each text.
inline const Screen<> PopupUI{
    .path = "ui/Common/PopupNotice",
    .name = "PopupUI",
    .chain = UISceneChainDef::CommonPopMsgChain,
    .layer = 1};
inline const Screen<> Marquee{.path = "ui/Common/MarqueeNotice", .name = "Marquee", .chain = 100};
inline const Screen<> UpFloatTextScreen{
    .path = "ui/Common/UpFloatText", .chain = UISceneChainDef::CommonFightMsgChain, .layer = 1};
inline const Screen<> MidFloatTextScreen{
    .path = "ui/Common/MidFloatText", .chain = UISceneChainDef::CommonFightMsgChain, .layer = 1};
inline const Screen<List<ItemCellData>> UpFloatIconPanel{
    .path = "ui/Common/UpFloatIconPanel", .chain = 1000, .layer = 3, .later = true};
struct TipShown {
  std::string text = {};
  Node anchor = {};  // it shows beside it
  double seconds = 0;
};
inline const Screen<TipShown> TipsNotice{.path = "ui/TipPanel/TipsNotice", .chain = 1000, .layer = 2};

// "<item=1001>Sword</item>" reads "Sword" where links can't be tapped.
std::string withoutItemLinks(std::string_view text);

}  // namespace layer::CommonNotice
