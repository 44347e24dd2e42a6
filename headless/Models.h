#pragma once

namespace layer::headless {

void setCanvasScale(double scale);  // before the layer asks

}  // namespace layer::headless
