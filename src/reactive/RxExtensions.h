#pragma once

namespace kelpo {

class RxFacade;

// Gives access to the operators of reactive streams. Start-up installs them right after the log; whoever
// wants to watch a property earlier gets an error.
class RxExtensions {
 public:
  // The facade stays the caller's. A second call replaces it.
  static void Initialize(const RxFacade& rx) { _rx = &rx; }
  static bool IsInitialized() { return _rx != nullptr; }

  // Both are an error before Initialize.
  static const RxFacade& Rx();
  static void Check() { Rx(); }

 private:
  static inline const RxFacade* _rx = nullptr;
};

}  // namespace kelpo
