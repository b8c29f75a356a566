#include "engine/device/ExternalServices.h"

#include <fmt/format.h>

#include "foundation/LogManager.h"

namespace kelpo {

namespace {

std::string TextOf(const ServiceValue& value) {
  return std::visit([](const auto& known) { return fmt::format("{}", known); }, value);
}

}  // namespace

void AnalyticsRecorder::Initialize(const std::string&) { Info(LogOf<AnalyticsRecorder>(), "Initialized."); }

void AnalyticsRecorder::LogEvent(const std::string& name, const ServiceValues& properties) {
  if (!_isLogging) return;
  std::string text = name;
  for (const auto& [key, value] : properties) text += fmt::format(", {}: {}", key, TextOf(value));
  Info(LogOf<AnalyticsRecorder>(), text);
}

void AnalyticsRecorder::SetUserProperty(const std::string& name, const ServiceValue& value) {
  if (_isLogging) Info(LogOf<AnalyticsRecorder>(), fmt::format("User property {}: {}", name, TextOf(value)));
}

void AttributionRecorder::Start() { Info(LogOf<AttributionRecorder>(), "Started."); }

void SocialRecorder::Initialize(std::function<void()> completed) {
  _isInitialized = true;
  completed();
}

void SocialRecorder::ActivateApp() { Info(LogOf<SocialRecorder>(), "The application is active."); }

void CrashReportRecorder::ReportException(const std::string& message) {
  if (_isCollecting) Error(LogOf<CrashReportRecorder>(), message);
}

}  // namespace kelpo
