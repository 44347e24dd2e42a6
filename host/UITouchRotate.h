#pragma once
#include "host/Node.h"

// Dragging across the area turns the model, until the area gets another one.
void turnByDragging(Node area, Node model);
