#pragma once
#include "core/notBuilt.h"

// Red dots that no feature answers on its own.
namespace RedPoint {

inline bool CareerActive() { return notBuilt(); }  // another career can be activated
inline bool FashionActive() { return notBuilt(); }
inline bool FashionAddQuality() { return notBuilt(); }

}  // namespace RedPoint
