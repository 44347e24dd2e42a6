#include "headless/ConfigManager.h"

#include <fstream>

#include "core/lookUp.h"
#include "host/ConfigManager.h"

namespace headless::config {
namespace {

std::map<std::string, std::string, std::less<>> given;

}  // namespace

void setTable(std::string_view table, std::string text) { given[std::string(table)] = std::move(text); }
void clearTables() { given.clear(); }

}  // namespace headless::config

std::optional<std::string> ConfigManager::LoadConfig(std::string_view table) {
  using namespace headless::config;
  if (auto found = lookUp(given, table)) return *found;
  std::ifstream file("data/tables/" + std::string(table) + ".tsv", std::ios::binary);
  if (!file) return {};
  return std::string(std::istreambuf_iterator<char>(file), {});
}
