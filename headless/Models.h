#pragma once

namespace layer::headless {

void setCanvasScale(double scale);  // call it before the layer asks

}  // namespace layer::headless
