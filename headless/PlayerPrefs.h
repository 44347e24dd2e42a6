#pragma once

namespace headless {

void forgetPrefs();  // as on a new device

}  // namespace headless
