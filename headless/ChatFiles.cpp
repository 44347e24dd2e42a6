#include "headless/ChatFiles.h"

#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>

#include "core/lookUp.h"
#include "core/str.h"
#include "host/ChatFiles.h"

namespace {

std::map<std::string, std::string, std::less<>> files;  // the device outlives the layer
std::string folder;

bool write(const std::string& path, std::string_view text, std::ios::openmode mode) {
  std::error_code failure;
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), failure);
  return bool((std::ofstream(path, mode) << text).flush());
}

}  // namespace

void headless::keepChatsIn(std::string path) { folder = std::move(path); }
void headless::forgetChats() {
  files.clear();
  folder.clear();
}

namespace ChatFiles {

std::string read(std::string_view name) {
  if (folder.empty()) {
    return valueAt(files, name);
  }
  std::stringstream text;
  text << std::ifstream(str(folder, "/", name)).rdbuf();
  return text.str();
}
bool append(std::string_view name, std::string_view text) {
  if (!folder.empty()) return write(str(folder, "/", name), text, std::ios::app);
  files[std::string(name)] += text;
  return true;
}
bool replace(std::string_view name, std::string_view text) {
  if (folder.empty()) return files[std::string(name)] = text, true;
  const std::string path = str(folder, "/", name), next = path + ".new";
  if (!write(next, text, std::ios::trunc)) return false;
  std::error_code failure;
  std::filesystem::rename(next, path, failure);
  return !failure;
}
void remove(std::string_view name) {
  std::error_code missing;
  if (folder.empty()) files.erase(std::string(name));
  else std::filesystem::remove(str(folder, "/", name), missing);
}

}  // namespace ChatFiles
