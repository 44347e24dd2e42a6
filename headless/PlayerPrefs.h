#pragma once

namespace layer::headless {

void forgetPrefs();  // as if the device were new

}  // namespace layer::headless
