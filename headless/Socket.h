#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace layer::headless {

struct Record {
  uint16_t id = 0;
  std::string bytes;
};

// An open file that closes with its owner.
class FileDescriptor {
 public:
  explicit FileDescriptor(int number = -1) : number_(number) {}
  FileDescriptor(FileDescriptor&& other) noexcept : number_(std::exchange(other.number_, -1)) {}
  FileDescriptor& operator=(FileDescriptor&& other) noexcept {
    std::swap(number_, other.number_);
    return *this;
  }
  ~FileDescriptor();
  int number() const { return number_; }
  explicit operator bool() const { return number_ >= 0; }

 private:
  int number_;
};

// One end of a TCP connection for records. Each travels as its id (u16), its length (u32) and that many
// bytes, all little-endian. No function waits. A peer that breaks these rules loses its connection.
class Socket {
 public:
  static constexpr uint32_t longest = 1 << 20;  // bytes of one record

  Socket() = default;
  explicit Socket(FileDescriptor file) : file_(std::move(file)) {}
  // Begins to connect, while the game goes on. Throws if it is clear at once that nobody can be reached. If
  // that shows later, the connection closes.
  Socket(const std::string& ip, uint16_t port);

  bool open() const { return bool(file_); }
  void close(std::string why);
  const std::string& whyClosed() const { return whyClosed_; }

  void send(uint16_t id, std::string_view bytes);
  std::optional<Record> receive();  // the next record, if all of it has arrived

  // How many records went each way. Who holds both ends can tell by them when everything has arrived.
  int64_t sent = 0, received = 0;

 private:
  void flush();
  void fillBuffer();
  std::optional<Record> takeRecord();

  FileDescriptor file_;
  std::string in_, out_, whyClosed_;
  size_t taken_ = 0;  // how many bytes of in_ were read already
};

// Waits for connections from this machine, on a port that the system picks.
class Listener {
 public:
  Listener();
  uint16_t port() const { return port_; }
  std::optional<Socket> accept();

 private:
  FileDescriptor file_;
  uint16_t port_ = 0;
};

}  // namespace layer::headless
