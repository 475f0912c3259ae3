// Writes to the engine's log. From Initialize on, everything that the framework and the game's own helpers
// (Util::Err and its like) log goes there.
#pragma once

#include "engine/scene/Node.h"
#include "game/publisher/Event.h"
#include "game/publisher/Loggers.h"

namespace game::publisher {

struct EngineLogger {
  class DebugLogger : public LoggerBase {
   public:
    void Write(LogLevel level, std::string_view message) override;
  };

  static void Initialize();
  // A callback or routine of the game failed: the message, and where it happened.
  static Event<const std::string&, const std::string&>& OnException();

  // About an object of the scene, which the line names. Gated by the shared front's level.
  static void Debug(const engine::Node* context, std::string_view message);
  static void Info(const engine::Node* context, std::string_view message);
  static void Warn(const engine::Node* context, std::string_view message);
  static void Error(const engine::Node* context, std::string_view message);
};

}  // namespace game::publisher
