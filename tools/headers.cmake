# Copies the headers for an engine, from this project and the build folder that it runs in: in include/layer they
# name each other by the way from one to the other, "../core/str.h", as an engine may have a core/str.h of its own.
cmake_minimum_required(VERSION 3.25)
set(at @)
foreach(from ${CMAKE_CURRENT_LIST_DIR}/.. ${CMAKE_CURRENT_BINARY_DIR}/gen)
  file(GLOB headers RELATIVE ${from} ${from}/core/*.h ${from}/host/*.h ${from}/config/*.h ${from}/schema/*.h)
  foreach(header IN LISTS headers)
    file(READ ${from}/${header} text)
    string(REPLACE "\n#include \"" "\n#include \"../" text "${text}")
    string(REPLACE "@" "@at@" text "${text}")  # or @this@ would be taken for a variable
    file(CONFIGURE OUTPUT include/layer/${header} CONTENT "${text}" @ONLY)  # the same text leaves it as it is
  endforeach()
endforeach()
