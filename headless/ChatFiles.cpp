#include "headless/ChatFiles.h"

#include <map>
#include <string>

#include "core/lookUp.h"
#include "host/ChatFiles.h"

namespace layer {
namespace {

std::map<std::string, std::string, std::less<>> files;  // the device keeps them when the layer starts anew

}  // namespace

void headless::forgetChats() { files.clear(); }

namespace ChatFiles {

std::string read(std::string_view name) { return valueAt(files, name); }
bool append(std::string_view name, std::string_view text) {
  files[std::string(name)] += text;
  return true;
}
bool replace(std::string_view name, std::string_view text) {
  files[std::string(name)] = text;
  return true;
}
void remove(std::string_view name) { files.erase(std::string(name)); }

}  // namespace ChatFiles
}  // namespace layer
