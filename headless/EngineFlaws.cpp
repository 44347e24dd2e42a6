/*
 * Decides what is lacking by a hash of its name, and which calls fail by counting them, so nothing
 * depends on chance.
 */
#include "headless/EngineFlaws.h"

#include <stdexcept>

namespace layer::headless {

bool isLacking(std::string_view name) {
  if (engineFlaws.missingNodes.contains(std::string(name))) return true;
  if (!engineFlaws.lacksOneIn) return false;
  uint64_t sum = 14695981039346656037u;  // a hash that is the same with every standard library
  for (char c : name) sum = (sum ^ static_cast<unsigned char>(c)) * 1099511628211u;
  return sum / 16 % uint64_t(engineFlaws.lacksOneIn) == 0;
}

void failSometimes() {
  static int64_t calls = 0;
  // Calls count only while failsOneIn isn't 0. With 3, the third and the sixth throw.
  if (engineFlaws.failsOneIn && ++calls % engineFlaws.failsOneIn == 0)
    throw std::runtime_error("the engine can't do this now");
}

}  // namespace layer::headless
