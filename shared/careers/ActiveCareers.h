#pragma once
#include "schema/ActiveCareers.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Raise.h"

// A character can have several careers. Each is activated once, in one of several ways, and then the
// player turns from one to another.
namespace layer::ActiveCareers {

List<int64_t> offeredCareers();
bool isActive(int64_t career);
std::string nameOf(int64_t career);
int64_t wayCount(int64_t career);               // how many ways there are to activate it
Raise activation(int64_t career, int64_t way);  // what the way takes; ways count from 1
void activate(int64_t career, int64_t way);
void turnTo(int64_t career);

inline const Screen<> ActiveCareerPanel{.path = "ui/PlayerEquip/ActiveCareerPanel", .chain = 103};

}  // namespace layer::ActiveCareers
