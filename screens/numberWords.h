#pragma once
#include <cstdint>
#include <string>

// Numbers in words and letters.
namespace layer::numberWords {

std::string chineseNumeral(int64_t number);  // up to 9999
std::string romanNumeral(int64_t number);    // up to 100,000; above that in digits

}  // namespace layer::numberWords
