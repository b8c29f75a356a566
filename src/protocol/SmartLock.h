#pragma once

#include <atomic>
#include <chrono>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

namespace kelpo {

// A recursive mutex with a name and a timeout. If the timeout expires, the log tells who holds the lock.
class SmartLock {
  struct Holding {
    std::string who;
    std::atomic<bool> isReleased = false;

    std::string ToText() const { return who + " / " + (isReleased ? "Released" : "Active"); }
  };

 public:
  // Releases the lock when it is destroyed, which must happen on the thread that took the lock.
  class Locker {
   public:
    Locker(SmartLock& lock, std::shared_ptr<Holding> holding) : _lock(lock), _holding(std::move(holding)) {}
    Locker(const Locker&) = delete;
    ~Locker() { Release(); }

    void Release() {
      if (!_holding->isReleased.exchange(true)) _lock.Release();
    }
    std::string ToText() const { return _holding->ToText(); }

   private:
    SmartLock& _lock;
    std::shared_ptr<Holding> _holding;
  };

  explicit SmartLock(std::string name) : _name(std::move(name)) {}

  // Throws if the timeout expires. `who` describes the caller in the log.
  Locker TryTake(std::chrono::milliseconds timeout, std::string who);

  // Does nothing on a thread that doesn't hold the lock.
  void Release();

 private:
  std::string _name;
  std::recursive_timed_mutex _sync;
  std::atomic<std::thread::id> _owner;
  int _depth = 0;  // how many times the owner has taken the lock
  std::atomic<std::shared_ptr<Holding>> _current;
};

}  // namespace kelpo
