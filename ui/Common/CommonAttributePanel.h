#pragma once
#include "CommonClass/Screen.h"
#include "core/List.h"
#include "manager/PropertyList.h"

// Attributes with what they are worth in battle; then the title, and the text that shows when there are none.
inline const Screen<List<PropertyList::Property>, std::string, std::string> CommonAttributePanel{
    "CommonAttributePanel", "ui/Common/CommonAttributePanel", 500, 2, Opening::later};
