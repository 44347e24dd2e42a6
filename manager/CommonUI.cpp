#include "manager/CommonUI.h"

#include "core/helper.h"
#include "host/ScriptCallHost.h"

namespace CommonUI {

void setNumber(Node text, double number) {
  int64_t whole = math::floor(number);
  if (number >= 100000) text.setText(ScriptCallHost::String("itemcount_count", whole / 10000));
  else if (number == static_cast<double>(whole)) text.setText(whole);
  else text.setText(str(number));
}

}  // namespace CommonUI
