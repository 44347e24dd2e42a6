#pragma once

namespace headless {

void setCanvasScale(double scale);  // before the layer asks

}  // namespace headless
