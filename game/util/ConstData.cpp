/*
 * Keeps apiServer in step with webServer, whose address must end in a slash.
 */
#include "game/util/ConstData.h"

namespace game::ConstData {

void SetServer(std::string_view address) {
  webServer = address;
  apiServer = webServer + "php/";
}

void SetServer() {
  m_ServerHost = "sample";
}

}  // namespace game::ConstData
