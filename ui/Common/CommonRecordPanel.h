#pragma once
#include "CommonClass/Screen.h"

// A title and lines of text.
inline const Screen<std::string, List<std::string>> CommonRecordPanel{
    "CommonRecordPanel", "ui/Common/CommonRecordPanel", 215, 2, Opening::later};
