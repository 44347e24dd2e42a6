#pragma once
#include <cstdint>
#include <string>

// Numbers in words and letters.
namespace layer::numUppercase {

std::string NumToUppercase(int64_t number);  // in Chinese numerals, up to 9999
std::string NumToRoma(int64_t number);

}  // namespace layer::numUppercase
