#pragma once
#include <string_view>
#include <vector>

#include "core/message.h"

// What lying servers send.
namespace layer::mutate {

inline int64_t received = 0;

const std::vector<const RecordType*>& serverRecordTypes();
std::string anyRecord(const RecordType& type);
void receive(const RecordType& type, std::string_view bytes);

void receiveAny();
void answerAny();   // one of the latest requests, or late: after others, twice, when somebody else plays
void forgetLate();  // those that are still to come
void receiveFull(const RecordType& type);  // as long as it may be
void flood();                              // news that comes again and again, each time of something else

}  // namespace layer::mutate
