#pragma once
#include <string>

#include "config/UISceneChainDef.h"
#include "screens/Screen.h"

// Short texts before a battle's settlement. The host calls these.
namespace layer::CountDownManager {

inline const Screen<> CountDownPanle{
    .path = "ui/CountDownPanle/CountDownPanle",
    .chain = UISceneChainDef::CommonCountDownPanelMsgChain,
    .layer = 1};

void showCountDownNotice(std::string text);
void setCountDownText(std::string text);  // shows once the screen counts
void setNoLaunch();                       // the next notice doesn't show
void closeCountDown();

bool isCount();
void setCount(bool counts);

}  // namespace layer::CountDownManager
