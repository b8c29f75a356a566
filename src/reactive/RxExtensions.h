#pragma once

namespace kelpo {

class RxFacade;

// Gives access to the operators of reactive streams. Start-up installs them right after the log; watching a
// property throws before that.
class RxExtensions {
 public:
  // The caller owns the facade, which must outlive its use. A second call replaces it.
  static void Initialize(const RxFacade& rx) { _rx = &rx; }
  static bool IsInitialized() { return _rx != nullptr; }

  // Both throw before Initialize.
  static const RxFacade& Rx();
  static void Check() { Rx(); }

 private:
  static inline const RxFacade* _rx = nullptr;
};

}  // namespace kelpo
