#pragma once
#include <string>

#include "config/Chains.h"
#include "screens/Screen.h"

// Short texts between the end of a battle and the screen with its result. The host calls these functions.
namespace layer::CountDownManager {

inline const Screen<> CountDownPanel{
    .path = "ui/CountDownPanle/CountDownPanle", .chain = Chains::countdownScreens, .layer = 1};

void showCountDownNotice(std::string text);
void setCountDownText(std::string text);  // waits in a queue until the screen shows it
void skipNextNotice();                    // the next showCountDownNotice() does nothing
void closeCountDown();

bool isCounting();
void setCounting(bool counts);

}  // namespace layer::CountDownManager
