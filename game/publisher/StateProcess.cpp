#include "game/publisher/StateProcess.h"

#include "game/publisher/LoggerExtension.h"

namespace game::publisher {
namespace {

const std::string CALLER = LoggerHelper::GetMethodName("StateProcess", "Start");

}  // namespace

void detail::LogStateEntered(const std::string& state) {
  ShareLogger::Instance()->Info("{0} Enter {1}.", CALLER, state);
}
void detail::LogStateLeft(const std::string& state, int statusCode) {
  ShareLogger::Instance()->Info("{0} Exit {1} StatusCode : {2}.", CALLER, state, statusCode);
}
void detail::LogStateFailed(const std::string& state, const std::exception& failure) {
  LoggerExtension::FuncException(ShareLogger::Instance(), state, failure);
}

}  // namespace game::publisher
