// Logs of the publisher's framework. Each call names its level, and a logger writes what its own level
// admits. Loggers can be added up and taken apart:
//
//   ShareLogger::SetInstance(console + file);
//   ShareLogger::Instance()->Info("{0} files", count);
//
// For any thread.
#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Date.h"
#include "engine/base/Format.h"

namespace game::publisher {

enum class LogLevel { Off = 0, Error = 1, Warn = 2, Info = 3, Debug = 4 };

class LoggerBase;
using LoggerPtr = std::shared_ptr<LoggerBase>;

class LoggerBase {
 public:
  virtual ~LoggerBase() = default;
  static const LoggerPtr& NullLogger();  // does nothing; stands for the absence of a logger

  virtual LogLevel Level() const { return m_Level; }
  virtual void SetLevel(LogLevel level);  // an unknown one counts as Off

  virtual void Dispose() {}  // after the last line; what comes later is dropped

  void Debug(std::string_view message) { Write(LogLevel::Debug, message); }
  void Info(std::string_view message) { Write(LogLevel::Info, message); }
  void Warn(std::string_view message) { Write(LogLevel::Warn, message); }
  void Error(std::string_view message) { Write(LogLevel::Error, message); }
  // With numbered places. Those of Debug are never written.
  template <class First, class... Rest>
  void Debug(std::string_view pattern, const First& first, const Rest&... rest) {}
  template <class First, class... Rest>
  void Info(std::string_view pattern, const First& first, const Rest&... rest) {
    Write(LogLevel::Info, engine::Format(pattern, first, rest...));
  }
  template <class First, class... Rest>
  void Warn(std::string_view pattern, const First& first, const Rest&... rest) {
    Write(LogLevel::Warn, engine::Format(pattern, first, rest...));
  }
  template <class First, class... Rest>
  void Error(std::string_view pattern, const First& first, const Rest&... rest) {
    Write(LogLevel::Error, engine::Format(pattern, first, rest...));
  }

  virtual void Write(LogLevel level, std::string_view message) {}

 protected:
  bool Admits(LogLevel level) const { return level != LogLevel::Off && Level() >= level; }

 private:
  std::atomic<LogLevel> m_Level = LogLevel::Info;
};

// Several loggers as one. Debug messages do not pass.
class LoggerContainer : public LoggerBase {
 public:
  explicit LoggerContainer(std::vector<LoggerPtr> loggers) : Loggers(std::move(loggers)) {}
  void SetLevel(LogLevel level) override;  // of each member, too
  void Write(LogLevel level, std::string_view message) override;
  void Dispose() override;

  const std::vector<LoggerPtr> Loggers;
};

// A front whose target can be exchanged. Debug messages do not pass.
class InternalLogger : public LoggerBase {
 public:
  explicit InternalLogger(LoggerPtr logger = NullLogger()) : m_Logger(std::move(logger)) {}
  LoggerPtr Logger() const;
  void SetLogger(LoggerPtr logger);

  LogLevel Level() const override { return Logger()->Level(); }
  void SetLevel(LogLevel level) override { Logger()->SetLevel(level); }
  void Write(LogLevel level, std::string_view message) override;

 private:
  mutable std::mutex m_Lock;
  LoggerPtr m_Logger;
};

// One logger that reaches both, each member once.
LoggerPtr operator+(const LoggerPtr& left, const LoggerPtr& right);
// The left one without the members of the right one. A plain logger stays as it is.
LoggerPtr operator-(const LoggerPtr& left, const LoggerPtr& right);

// The one front through which all code logs.
struct ShareLogger {
  static const std::shared_ptr<InternalLogger>& Instance();
  static void SetInstance(LoggerPtr logger);  // its target; none silences it
  static LoggerPtr Console();                 // reaches the console as well as the target
  static void SetConsole(LoggerPtr logger);
  // Puts "[name] " in front. The same object for the same name; the front itself for an empty one.
  static LoggerPtr NamedLogger(const std::string& name);
};

std::string_view TagOf(LogLevel level);             // "DBUG", "INFO", "WARN", "EROR"
std::string LogTime(const engine::DateTime& time);  // 2024-03-05 07:08:09.010
int ThreadNumber();                                 // of the calling thread, from 1 on

}  // namespace game::publisher
