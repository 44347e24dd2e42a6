#pragma once
#include <string>
#include <vector>

#include "headless/Networker.h"

namespace layer::walk {

// Notes what tells the game prices, and what has asked for that, so that they can rise at any moment.
class Prices final : public headless::net::Meddler {
 public:
  Prices() { headless::net::meddler = this; }
  ~Prices() { headless::net::meddler = nullptr; }

  // From now on they are so many times as high, on new lists of all shops. The game asks for each of them anew, as
  // another feature may at any time; the others are news.
  void multiply(int64_t times);
  // What was sent and pays a price that its server still takes: none of a list that was told before they rose.
  std::string paidRequests() const;

 private:
  bool pays(const headless::Record& request) const;
  void goesOut(const headless::Record& request) override;
  void arrives(headless::Record& record) override;

  struct PriceAnswer {
    headless::Record question;  // none: it was news
    headless::Record answer;
    bool isAbout(const PriceAnswer& other) const;
  };
  std::vector<headless::Record> questions_;  // the latest for each kind of answer
  std::vector<PriceAnswer> told_;
  int64_t times_ = 0;  // 0: they are as they were
};

// Prices rise while the player is asked something, and they agree. A fault is told where they pay though whoever comes
// there anew is asked something else by now, or nothing. Both are tried with prices so many times as high, 0 for none
// that are told anew: `agree` gives what is paid, and after a '\f' what the question said, `askForChaptersAnew` what it says.
void findOldPrice(
    const Function<std::string(int64_t times)>& agree, const Function<std::string(int64_t times)>& askAnew,
    const Function<void(const std::string& paid, const std::string& how)>& tells);

}  // namespace layer::walk
