/*
 * Writes the log lines for StateProcess::Drive, which reports a state's entry before OnEnter, then
 * either its exit code or the exception that ended it, each with the source location taken in
 * Start.
 */
#include "game/publisher/StateProcess.h"

#include "game/publisher/LoggerExtension.h"

namespace game::publisher {

void detail::LogStateEntered(const std::string& state, const Origin& origin) {
  LoggerExtension::FuncInfo(ShareLogger::Instance(), Format("Enter {0}.", state), origin);
}
void detail::LogStateLeft(const std::string& state, int statusCode, const Origin& origin) {
  LoggerExtension::FuncInfo(ShareLogger::Instance(), Format("Exit {0} StatusCode : {1}.", state, statusCode),
                            origin);
}
void detail::LogStateFailed(const std::string& state, const std::exception& failure, const Origin& origin) {
  LoggerExtension::FuncException(ShareLogger::Instance(), state, failure, origin);
}

}  // namespace game::publisher
