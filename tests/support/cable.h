/*
 * Forwards bytes between a client and a server's port on the loopback address, on a thread of its
 * own. Each accepted connection becomes two entries of the list, one for each direction, and
 * Carry() passes on what the socket of an entry receives. The thread shares that list with Cut()
 * and Jam() under the mutex. Sockets are closed only in the destructor, so a number in the list
 * cannot come to mean another socket meanwhile.
 */
#pragma once

#include <atomic>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace OrvikGames::Tamsic {

// The network between a client and a port of this device, for a test to cut. The client connects to Port().
class Cable final {
 public:
  explicit Cable(int server_port) : server_port_(server_port) {
    sockaddr_in address = AddressOf(0);
    socklen_t size = sizeof address;
    bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
    listen(listener_, SOMAXCONN);
    // Port 0 let the system choose a free port, and this reads which one it took.
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    thread_ = std::jthread([this](const std::stop_token& stop) {
      while (!stop.stop_requested()) Carry();
    });
  }

  ~Cable() {
    // Assigning an empty thread asks the old one to stop and joins it, so nothing uses the sockets
    // when they are closed below.
    thread_ = {};
    for (const End& end : ends_) close(end.socket);
    close(listener_);
  }

  int Port() const { return port_; }

  // Ends the connections that there are.
  void Cut() {
    const std::lock_guard lock(mutex_);
    for (const End& end : ends_) shutdown(end.socket, SHUT_RDWR);
  }

  // They stay open, but nothing gets through any more, as in a tunnel.
  void Jam() {
    const std::lock_guard lock(mutex_);
    for (End& end : ends_) end.other = -1;
  }

  // New ones end at once.
  std::atomic<bool> is_unplugged = false;

 private:
  struct End {
    int socket, other;
  };

  static sockaddr_in AddressOf(int port) {
    return {AF_INET, htons(static_cast<std::uint16_t>(port)), {htonl(INADDR_LOOPBACK)}};
  }

  void Carry() {
    std::vector<pollfd> watched = {{listener_, POLLIN}};
    std::unique_lock lock(mutex_);
    // poll() passes over negative sockets. A jammed or ended direction still takes its place, so
    // that entry i of the list stays at index i + 1 here.
    for (const End& end : ends_) watched.push_back({end.other < 0 ? -1 : end.socket, POLLIN});
    lock.unlock();
    // The lock is free during the wait, so that Cut() and Jam() need not sit it out. Only this
    // thread adds entries, so the indexes still fit afterwards, but Jam() may have struck, which
    // the loop checks again.
    poll(watched.data(), watched.size(), 5);
    lock.lock();
    for (std::size_t index = 1; index < watched.size(); ++index) {
      End& end = ends_[index - 1];
      if (watched[index].revents == 0 || end.other < 0) continue;
      char bytes[1 << 14];
      const ssize_t count = read(end.socket, bytes, sizeof bytes);
      if (count <= 0 || send(end.other, bytes, count, MSG_NOSIGNAL) < 0)
        shutdown(std::exchange(end.other, -1), SHUT_RDWR);
    }
    if (watched[0].revents != 0) Accept();
  }

  void Accept() {
    const int client = accept(listener_, nullptr, nullptr), server = socket(AF_INET, SOCK_STREAM, 0);
    const sockaddr_in address = AddressOf(server_port_);
    if (is_unplugged || connect(server, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0) {
      shutdown(client, SHUT_RDWR);
    }
    for (const int socket : {client, server}) setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    // A refused pair is listed too, so that the destructor closes its sockets.
    ends_.insert(ends_.end(), {{client, server}, {server, client}});
  }

  static constexpr int on = 1;
  const int server_port_, listener_ = socket(AF_INET, SOCK_STREAM, 0);
  int port_ = 0;
  std::mutex mutex_;
  std::vector<End> ends_;
  std::jthread thread_;
};

}  // namespace OrvikGames::Tamsic
