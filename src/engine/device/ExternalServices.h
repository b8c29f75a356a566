#pragma once

#include <functional>
#include <map>
#include <string>
#include <variant>

namespace kelpo {

// Services of other companies. None of their clients is part of this program: the recorders stand in for them
// and write to the log what would be sent. Keys and tokens are never written.

using ServiceValue = std::variant<int, float, bool, std::string>;
using ServiceValues = std::map<std::string, ServiceValue>;

// Counts what players do.
class IAnalyticsClient {
 public:
  virtual ~IAnalyticsClient() = default;
  virtual void Initialize(const std::string& apiKey) = 0;
  virtual void SetLogging(bool isOn) = 0;  // of the client's own actions
  virtual void LogEvent(const std::string& name, const ServiceValues& properties) = 0;
  virtual void SetUserProperty(const std::string& name, const ServiceValue& value) = 0;
};

// Tells which advertisement brought the player.
class IAttributionClient {
 public:
  virtual ~IAttributionClient() = default;
  virtual void SetDebug(bool isOn) = 0;
  virtual void Initialize(const std::string& developerKey, const std::string& appId) = 0;
  virtual void Start() = 0;
};

// A social network that wants to know when the game is used.
class ISocialClient {
 public:
  virtual ~ISocialClient() = default;
  virtual bool IsInitialized() const = 0;
  virtual void Initialize(std::function<void()> completed) = 0;
  virtual void ActivateApp() = 0;
};

// Collects errors of all players.
class ICrashReportClient {
 public:
  virtual ~ICrashReportClient() = default;

  // Checks whether the device has all that the service needs. The callback may come on another thread; an
  // empty text means that nothing is missing.
  virtual void CheckDependencies(std::function<void(const std::string& problem)> completed) = 0;
  virtual std::string ProjectId() const = 0;
  virtual void SetVerbose(bool isOn) = 0;
  virtual void SetCollecting(bool isOn) = 0;
  virtual bool IsCollecting() const = 0;
  virtual void ReportException(const std::string& message) = 0;
};

// Signs the player in with the account of the device.
class ISignInClient {
 public:
  struct Account {
    std::string UserName;
    std::string UserId;
    std::string IdToken;  // a secret; empty where the device has none
  };

  virtual ~ISignInClient() = default;

  // Calls one of the two functions, now or later.
  virtual void SignIn(std::function<void(const Account&)> succeeded,
                      std::function<void(const std::string& error)> failed) = 0;
};

class AnalyticsRecorder final : public IAnalyticsClient {
 public:
  void Initialize(const std::string& apiKey) override;
  void SetLogging(bool isOn) override { _isLogging = isOn; }
  void LogEvent(const std::string& name, const ServiceValues& properties) override;
  void SetUserProperty(const std::string& name, const ServiceValue& value) override;

 private:
  bool _isLogging = false;
};

class AttributionRecorder final : public IAttributionClient {
 public:
  void SetDebug(bool) override {}
  void Initialize(const std::string&, const std::string&) override {}
  void Start() override;
};

class SocialRecorder final : public ISocialClient {
 public:
  bool IsInitialized() const override { return _isInitialized; }
  void Initialize(std::function<void()> completed) override;
  void ActivateApp() override;

 private:
  bool _isInitialized = false;
};

class CrashReportRecorder final : public ICrashReportClient {
 public:
  void CheckDependencies(std::function<void(const std::string&)> completed) override { completed(""); }
  std::string ProjectId() const override { return "log"; }
  void SetVerbose(bool) override {}
  void SetCollecting(bool isOn) override { _isCollecting = isOn; }
  bool IsCollecting() const override { return _isCollecting; }
  void ReportException(const std::string& message) override;

 private:
  bool _isCollecting = false;
};

// For devices without an account.
class NoSignIn final : public ISignInClient {
 public:
  void SignIn(std::function<void(const Account&)>, std::function<void(const std::string&)> failed) override {
    failed("This device has no account to sign in with.");
  }
};

}  // namespace kelpo
