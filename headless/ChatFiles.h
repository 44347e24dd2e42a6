#pragma once

namespace headless {

void forgetChats();

}  // namespace headless
