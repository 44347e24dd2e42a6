#pragma once

namespace layer::headless {

void forgetChats();

}  // namespace layer::headless
