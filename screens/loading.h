#pragma once

namespace layer {

bool isLoading();  // a screen whose card says `later` is still loading

}  // namespace layer
