// Log lines that begin with their origin: "[WebConfigLoader.Load] ...", and reports of failures with their
// causes.
#pragma once

#include <exception>
#include <source_location>
#include <string>
#include <string_view>

#include "game/publisher/Event.h"
#include "game/publisher/Loggers.h"

namespace game::publisher {

struct LoggerExtension {
  using Origin = std::source_location;

  static void FuncDebug(const LoggerPtr& logger, std::string_view message) {}  // never written
  static void FuncInfo(const LoggerPtr& logger, std::string_view message,
                       const Origin& origin = Origin::current());
  static void FuncWarn(const LoggerPtr& logger, std::string_view message,
                       const Origin& origin = Origin::current());
  static void FuncError(const LoggerPtr& logger, std::string_view message,
                        const Origin& origin = Origin::current());
  static void FuncException(const LoggerPtr& logger, const std::exception& failure,
                            const Origin& origin = Origin::current());
  static void FuncException(const LoggerPtr& logger, std::string_view message, const std::exception& failure,
                            const Origin& origin = Origin::current());

  // The kind and message of a failure and of each that caused it, a line each.
  static void Exception(std::string& text, const std::exception& failure);

  // Every failure that was reported.
  static Event<const std::string&, const std::exception&>& OnException();
  // May add lines about kinds of failures that are not known here.
  static Event<std::string&, const std::exception&>& OnLogException();
};

struct LoggerHelper {
  static std::string_view GetFileNameWithoutExtension(std::string_view path);
  static std::string GetMethodName(std::string_view file, std::string_view method);  // "[File.Method]"
};

}  // namespace game::publisher
