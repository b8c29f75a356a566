#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

#include "machine/MachineKind.h"

union SDL_Event;

namespace kelpo {

// Facts for the support team. What can't be found out is empty or 0.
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

  virtual std::filesystem::path DataFolder() const = 0;  // the game's own; kept between starts
  virtual std::string DeviceId() const = 0;              // also the player's login: never log it
  virtual MachineKind Kind() const = 0;
  // In English, such as "German"; "Unknown" for a language that isn't in the list.
  virtual std::string SystemLanguage() const = 0;
  virtual MachineFacts Facts() const = 0;

  // Opens an address in the program that the system has for it. Only web pages, mails and the store are
  // opened; returns false for anything else, or if there is no program for it.
  virtual bool OpenAddress(const std::string& address) = 0;

  // Sets the function to call when the system runs out of memory. It can be called on any thread.
  virtual void WhenMemoryIsLow(std::function<void()> call) = 0;
};

// Percent-encodes a text for use in an address, such as the subject of a mail.
std::string EscapeForAddress(std::string_view text);

class Machine final : public IMachine {
 public:
  // An empty folder means the one that the system provides for this application. In either, the data lies in
  // the folder that ChooseDataFolder returns.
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
