/*
 * Exchanges records over TCP without blocking, each with a head of two bytes for the id and four
 * for the length. send() queues a record and flush() hands over what the system takes; receive()
 * flushes again, so calling it regularly moves both directions. Errors after the start close the
 * socket and leave a reason, while failures in setting up throw.
 */
#include "headless/Socket.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

namespace layer::headless {
namespace {

constexpr size_t headSize = 6;                        // id and length
constexpr size_t unsentLimit = 16 * Socket::longest;  // bytes that wait for a peer that doesn't read

[[noreturn]] void fail(const std::string& doing) {
  throw std::system_error(errno, std::generic_category(), doing);
}

// The lowest byte comes first, as append() writes it: the bytes 2c 01 give 1 * 256 + 44 = 300.
uint32_t number(const char* bytes, int width) {
  uint32_t value = 0;
  while (width--) value = value << 8 | static_cast<uint8_t>(bytes[width]);
  return value;
}

void append(std::string& to, uint32_t value, int width) {
  for (; width--; value >>= 8) to += static_cast<char>(value & 0xff);
}

sockaddr_in address(const std::string& ip, uint16_t port) {
  sockaddr_in where{};
  where.sin_family = AF_INET;
  where.sin_port = htons(port);
  if (inet_pton(AF_INET, ip.c_str(), &where.sin_addr) != 1) throw std::invalid_argument("no address: " + ip);
  return where;
}

const sockaddr* plain(const sockaddr_in& where) { return reinterpret_cast<const sockaddr*>(&where); }

FileDescriptor nonBlocking(FileDescriptor file) {
  int yes = 1;
  fcntl(file.number(), F_SETFL, O_NONBLOCK);
  setsockopt(file.number(), IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
  return file;
}

bool isTemporaryFailure() { return errno == EAGAIN || errno == EWOULDBLOCK || errno == EINTR; }

}  // namespace

FileDescriptor::~FileDescriptor() {
  if (number_ >= 0) ::close(number_);
}

Socket::Socket(const std::string& ip, uint16_t port)
    : file_(nonBlocking(FileDescriptor(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)))) {
  auto where = address(ip, port);
  // Must be set before connect(), which returns at once with EINPROGRESS. A refusal shows up only
  // in a later flush() or receive().
  int tries = 2;  // repeated tries; connecting is given up after 7 seconds
  setsockopt(file_.number(), IPPROTO_TCP, TCP_SYNCNT, &tries, sizeof tries);
  if (!file_ || (connect(file_.number(), plain(where), sizeof where) != 0 && errno != EINPROGRESS))
    fail("connecting to " + ip + ":" + std::to_string(port));
}

void Socket::send(uint16_t id, std::string_view bytes) {
  if (!open()) return;
  // Checked before anything is queued, so out_ never holds part of a refused record.
  if (bytes.size() > longest)
    throw std::length_error("a record of " + std::to_string(bytes.size()) + " bytes");
  append(out_, id, 2);
  append(out_, static_cast<uint32_t>(bytes.size()), 4);
  out_ += bytes;
  ++sent;
  flush();
}

void Socket::flush() {
  while (open() && !out_.empty()) {
    // May take only part, and the rest stays in out_ for the next flush(). MSG_NOSIGNAL turns a
    // signal for a broken connection into an error code.
    ssize_t count = ::send(file_.number(), out_.data(), out_.size(), MSG_NOSIGNAL);
    if (count >= 0) out_.erase(0, static_cast<size_t>(count));
    else if (!isTemporaryFailure()) return close(std::generic_category().message(errno));
    else if (out_.size() > unsentLimit) return close("the peer reads nothing");
    else return;
  }
}

std::optional<Record> Socket::receive() {
  flush();
  // Asked before open(), so records that arrived whole are still handed out after the connection
  // has closed.
  auto record = takeRecord();
  if (!record && open()) {
    fillBuffer();
    record = takeRecord();
  }
  if (record) ++received;
  return record;
}

std::optional<Record> Socket::takeRecord() {
  const char* next = in_.data() + taken_;
  size_t here = in_.size() - taken_;
  if (here < headSize) return {};
  uint32_t length = number(next + 2, 4);
  // After a wrong length the start of the next record can't be found, so the buffer goes too.
  if (length > longest) {
    in_.clear();
    taken_ = 0;
    close("a record claims " + std::to_string(length) + " bytes");
    return {};
  }
  // Can't wrap below zero, as here is at least headSize. An unfinished record stays until more
  // bytes arrive.
  if (here - headSize < length) return {};
  taken_ += headSize + length;
  return Record{static_cast<uint16_t>(number(next, 2)), std::string(next + headSize, length)};
}

void Socket::fillBuffer() {
  in_.erase(0, std::exchange(taken_, 0));
  char part[65536];
  // receive() comes here only without a whole record, so there is room to read, and a full buffer
  // holds at least one.
  while (in_.size() < headSize + longest) {
    ssize_t count = recv(file_.number(), part, sizeof part, 0);
    if (count > 0) in_.append(part, static_cast<size_t>(count));
    else if (count == 0) return close("the peer closed it");
    else if (errno == EINTR) continue;
    else if (isTemporaryFailure()) return;
    else return close(std::generic_category().message(errno));
  }
}

void Socket::close(std::string why) {
  file_ = FileDescriptor();
  out_.clear();
  whyClosed_ = std::move(why);
}

Listener::Listener() : file_(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {
  // Port 0 lets the system pick a free one, which getsockname() then reads back.
  auto where = address("127.0.0.1", 0);
  socklen_t size = sizeof where;
  if (!file_ || bind(file_.number(), plain(where), size) != 0 || listen(file_.number(), 8) != 0 ||
      getsockname(file_.number(), reinterpret_cast<sockaddr*>(&where), &size) != 0)
    fail("listening on this machine");
  port_ = ntohs(where.sin_port);
}

std::optional<Socket> Listener::accept() {
  FileDescriptor file(accept4(file_.number(), nullptr, nullptr, SOCK_CLOEXEC));
  if (!file) return {};
  // On Linux an accepted socket doesn't inherit O_NONBLOCK from the listener, so it is set here.
  return Socket(nonBlocking(std::move(file)));
}

}  // namespace layer::headless
