#pragma once
#include <string>

#include "config/Chains.h"
#include "screens/Screen.h"

// Short texts before a battle's settlement. The host calls these.
namespace layer::CountDownManager {

inline const Screen<> CountDownPanel{
    .path = "ui/CountDownPanle/CountDownPanle", .chain = Chains::countdownScreens, .layer = 1};

void showCountDownNotice(std::string text);
void setCountDownText(std::string text);  // shows once the screen counts
void skipNextNotice();                    // the next notice doesn't show
void closeCountDown();

bool isCounting();
void setCounting(bool counts);

}  // namespace layer::CountDownManager
