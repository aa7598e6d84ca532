#include "sdk/iap/iap_manager.h"

namespace KRMSDK {

#define SDK_CALL_OWNER IapManager
SDK_IAP_CALLS(SDK_DEFINE_CALL)

}  // namespace KRMSDK
