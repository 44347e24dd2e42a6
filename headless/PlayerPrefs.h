#pragma once

namespace layer::headless {

void forgetPrefs();  // as on a new device

}  // namespace layer::headless
