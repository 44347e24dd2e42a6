#pragma once
#include <cstdint>

// Of players and careers, as the server, the tables and the host tell it.
namespace layer::Sex {

inline constexpr int64_t man = 0, woman = 1, untold = 2;
constexpr int64_t other(int64_t sex) { return sex == man ? woman : man; }  // a partner's

}  // namespace layer::Sex
