/*
 * Sends the framework's log lines to the engine's log and ties two other sources to it. Initialize
 * makes the debug logger the shared one; from then on lines from Util pass through the shared
 * logger, and failures the engine reports are raised to the listeners of OnException. Lines about
 * a scene object go to the engine's log directly, but the shared level still decides whether they
 * appear.
 */
#include "game/publisher/EngineLogger.h"

#include "engine/base/Failures.h"
#include "game/publisher/TimeX.h"
#include "game/util/Util.h"

namespace game::publisher {
namespace {

engine::LogLevel EngineLevel(LogLevel level) {
  if (level == LogLevel::Error) return engine::LogLevel::ERROR;
  // Debug and Info both go out as INFO; the tag inside the line still tells them apart.
  return level == LogLevel::Warn ? engine::LogLevel::WARNING : engine::LogLevel::INFO;
}

std::string Line(LogLevel level, std::string_view message) {
  return Format("[{0}] [{1}] - {2}", LogTime(TimeX::Now()), TagOf(level), message);
}

void WriteAbout(const Node* context, LogLevel level, std::string_view message) {
  if (ShareLogger::Instance()->Level() < level) return;
  // A null context is allowed and just leaves out the path.
  LogLine(engine::LogLevel::INFO, Line(level, message) + (context ? " (" + context->Path() + ")" : ""));
}

const std::shared_ptr<EngineLogger::DebugLogger>& TheDebugLogger() {
  // Never destroyed, so it can still be used while other statics are being torn down.
  static const auto& logger = *new std::shared_ptr(std::make_shared<EngineLogger::DebugLogger>());
  return logger;
}

}  // namespace

void EngineLogger::DebugLogger::Write(LogLevel level, std::string_view message) {
  if (Admits(level)) LogLine(EngineLevel(level), Line(level, message));
}

void EngineLogger::Initialize() {
  LogInfo("Initialize DebugLogger");
  ShareLogger::SetInstance(TheDebugLogger());
#ifndef NDEBUG
  ShareLogger::Instance()->SetLevel(LogLevel::Debug);
#endif
  ListenToFailures([](std::string_view message, std::string_view origin) {
    OnException().Raise(std::string(message), std::string(origin));
  });
  Util::SetLogger([](engine::LogLevel level, std::string_view line) {
    // Asked for with each line instead of being kept from the time of Initialize.
    const LoggerPtr& logger = ShareLogger::Instance();
    if (level == engine::LogLevel::ERROR) {
      logger->Error(line);
    } else if (level == engine::LogLevel::WARNING) {
      logger->Warn(line);
    } else {
      logger->Info(line);
    }
  });
}

Event<const std::string&, const std::string&>& EngineLogger::OnException() {
  static auto& event = *new Event<const std::string&, const std::string&>;
  return event;
}

void EngineLogger::Debug(const Node* context, std::string_view message) {
  WriteAbout(context, LogLevel::Debug, message);
}
void EngineLogger::Info(const Node* context, std::string_view message) {
  WriteAbout(context, LogLevel::Info, message);
}
void EngineLogger::Warn(const Node* context, std::string_view message) {
  WriteAbout(context, LogLevel::Warn, message);
}
void EngineLogger::Error(const Node* context, std::string_view message) {
  WriteAbout(context, LogLevel::Error, message);
}

}  // namespace game::publisher
