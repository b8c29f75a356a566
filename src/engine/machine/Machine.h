#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

union SDL_Event;

namespace kelpo {

// As the servers know them.
enum class MachineKind { Linux = 1, Windows = 2, MacOs = 3, WebGl = 4, IPhone = 8, Android = 11 };

// It has a glass to touch, in place of keys and a mouse.
constexpr bool IsPhone(MachineKind kind) {
  return kind == MachineKind::IPhone || kind == MachineKind::Android;
}

// What support wants to know. What can't be found out is empty or 0.
struct MachineFacts {
  std::string Model;
  std::string OperatingSystem;
  std::string Processor;
  int ProcessorFrequency = 0;  // MHz
  int MemorySize = 0;          // MB
};

// The device that the game runs on.
class IMachine {
 public:
  virtual ~IMachine() = default;

  virtual std::filesystem::path DataFolder() const = 0;  // the game's own; it stays from start to start
  virtual std::string DeviceId() const = 0;              // its login too: not for the log
  virtual MachineKind Kind() const = 0;
  // In English: "German"; "Unknown" when it's none that we know.
  virtual std::string SystemLanguage() const = 0;
  virtual MachineFacts Facts() const = 0;

  // Hands an address to whatever program is there for it. Only web pages, mails and the store are opened;
  // false when it's something else, or nobody takes it.
  virtual bool OpenAddress(const std::string& address) = 0;

  // Calls this, from any thread, each time the system runs out of memory.
  virtual void WhenMemoryIsLow(std::function<void()> call) = 0;
};

// A text as it may stand in an address, as the subject of a mail.
std::string EscapeForAddress(std::string_view text);

class Machine final : public IMachine {
 public:
  // Without a folder it's the one that the system gives to this application. In either it keeps to an
  // OwnFolder.
  explicit Machine(const std::string& application, const std::filesystem::path& dataFolder = {});
  Machine(const Machine&) = delete;
  Machine& operator=(const Machine&) = delete;
  ~Machine() override;

  std::filesystem::path DataFolder() const override { return _dataFolder; }
  std::string DeviceId() const override { return _deviceId; }
  MachineKind Kind() const override;
  std::string SystemLanguage() const override;
  MachineFacts Facts() const override;
  bool OpenAddress(const std::string& address) override;
  void WhenMemoryIsLow(std::function<void()> call) override;

 private:
  static int Watch(void* self, SDL_Event* event);

  std::filesystem::path _dataFolder;
  std::string _deviceId;
  std::function<void()> _whenMemoryIsLow;
};

}  // namespace kelpo
