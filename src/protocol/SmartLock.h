#pragma once

#include <atomic>
#include <chrono>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

namespace kelpo {

// A lock with a name that is waited for only so long. Who gives up writes into the log who had it. A thread
// that holds it may take it again.
class SmartLock {
  struct Holding {
    std::string who;
    std::atomic<bool> isReleased = false;

    std::string ToText() const { return who + " / " + (isReleased ? "Released" : "Active"); }
  };

 public:
  // Releases the lock when it ends, which must be on the thread that took it.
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

  // Throws when the time is over.
  Locker TryTake(std::chrono::milliseconds timeout, std::string who);

  // Does nothing on a thread that doesn't hold the lock.
  void Release();

 private:
  std::string _name;
  std::recursive_timed_mutex _sync;
  std::atomic<std::thread::id> _owner;
  int _depth = 0;  // how often the owner holds it
  std::atomic<std::shared_ptr<Holding>> _current;
};

}  // namespace kelpo
