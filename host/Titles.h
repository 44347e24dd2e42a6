#pragma once
#include "host/Node.h"

// The way in which a title's picture shines, by the number that its table tells; 0 is none.
void setTitleEffect(Node image, int64_t kind);
