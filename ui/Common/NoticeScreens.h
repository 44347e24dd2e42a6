#pragma once
#include "CommonClass/Screen.h"
#include "Config/UISceneChainDef.h"
#include "ui/Common/CommonNotice.h"

// The screens that show what CommonNotice is told.
namespace CommonNotice {

inline const Screen<ConfirmShowInfo> NewConfirm{"NewConfirm", "ui/Common/NewConfirm", 2000, 3,
                                                Opening::later};
inline const Screen<ConfirmShowInfo> MutiGoodsConfirmPanel{
    "MutiGoodsConfirmPanel", "ui/Common/MutiGoodsConfirmPanel", 1999, 3, Opening::later};
inline const Screen<> ConfirmUI{"ConfirmUI", "ui/Common/ConfirmNotice", 1800, 2};

struct RedBox {
  std::string title = {};
  List<std::string> lines = {};  // one, or two below each other
  std::string leftText = {}, rightText = {};
  Callback<> left = {}, right = {};
  std::string leftImage = {}, rightImage = {};
  Callback<bool> toggled = {};  // the box then has a toggle, and tells its state when it closes
};
inline const Screen<RedBox> RedConfirmUI{"RedConfirmUI", "ui/Common/RedConfirmUI",
                                         UISceneChainDef::CommonAcceptChain, 1};

// Opens once more for each text.
inline const Screen<> PopupUI{"PopupUI", "ui/Common/PopupNotice", UISceneChainDef::CommonPopMsgChain, 1};
inline const Screen<> Marquee{"Marquee", "ui/Common/MarqueeNotice", 100};
inline const Screen<> UpFloatTextScreen{"UpFloatText", "ui/Common/UpFloatText",
                                        UISceneChainDef::CommonFightMsgChain, 1};
inline const Screen<> MidFloatTextScreen{"MidFloatText", "ui/Common/MidFloatText",
                                         UISceneChainDef::CommonFightMsgChain, 1};
inline const Screen<List<ItemCellData>> UpFloatIconPanel{"UpFloatIconPanel", "ui/Common/UpFloatIconPanel",
                                                         1000, 3, Opening::later};
inline const Screen<std::string, Node, double> TipsNotice{"TipsNotice", "ui/TipPanel/TipsNotice", 1000, 2};

// "<item=1001>Sword</item>" reads "Sword" where links can't be tapped.
std::string withoutItemLinks(std::string_view text);

}  // namespace CommonNotice
