#pragma once

namespace layer {

bool isLoading();  // a screen that opens later is about to

}  // namespace layer
