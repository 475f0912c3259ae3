/*
 * Begins log lines with the calling file and method, and turns an exception and its nested causes
 * into text. FuncException joins both: it lets Exception append the chain, logs the result and
 * then raises OnException. Exception calls itself for each cause and asks the OnLogException
 * handlers about an innermost one that is no system error.
 */
#include "game/publisher/LoggerExtension.h"

#include <system_error>

#include "engine/base/Living.h"

namespace game::publisher {
namespace {

constexpr std::string_view SOURCE_ENDINGS[] = {".cpp", ".h"};

// The compiler gives the whole signature.
std::string_view MethodOf(std::string_view signature) {
  // From "void game::Foo::Bar(int)" the cut at the parenthesis leaves "void game::Foo::Bar", and
  // the last separator leaves "Bar". A parenthesis that opens "(anonymous namespace)" is part of
  // the path and is passed over. Without a parenthesis or separator the text stays whole, as npos
  // + 1 is 0.
  std::size_t end = signature.find('(');
  while (end < signature.size() && signature.substr(end).starts_with("(anonymous")) {
    end = signature.find('(', end + 1);
  }
  signature = signature.substr(0, end);
  return signature.substr(signature.find_last_of(" :*&") + 1);
}

std::string Prefixed(const LoggerExtension::Origin& origin, std::string_view message) {
  return Format("{0} {1}", LoggerHelper::GetMethodName(origin.file_name(), MethodOf(origin.function_name())),
                message);
}

}  // namespace

void LoggerExtension::FuncInfo(const LoggerPtr& logger, std::string_view message, const Origin& origin) {
  logger->Info(Prefixed(origin, message));
}
void LoggerExtension::FuncWarn(const LoggerPtr& logger, std::string_view message, const Origin& origin) {
  logger->Warn(Prefixed(origin, message));
}
void LoggerExtension::FuncError(const LoggerPtr& logger, std::string_view message, const Origin& origin) {
  logger->Error(Prefixed(origin, message));
}

void LoggerExtension::FuncException(const LoggerPtr& logger, const std::exception& failure,
                                    const Origin& origin) {
  FuncException(logger, "", failure, origin);
}

void LoggerExtension::FuncException(const LoggerPtr& logger, std::string_view message,
                                    const std::exception& failure, const Origin& origin) {
  std::string text = Prefixed(origin, message) + " An exception occurs\n";
  Exception(text, failure);
  logger->Error(text);
  try {
    OnException().Raise(std::string(message), failure);
  } catch (const std::exception& another) {
    // A failing handler is reported as a plain error; FuncException would raise the event again
    // and could go round without end.
    FuncError(logger, another.what());
  }
}

void LoggerExtension::Exception(std::string& text, const std::exception& failure) {
  text += Format("{0}, {1}", engine::detail::ReadableName(typeid(failure)), failure.what());
  try {
    // Returns only when nothing is nested, so the code after the handlers sees the innermost cause
    // alone. A cause that is no std::exception ends the chain without a line.
    std::rethrow_if_nested(failure);
  } catch (const std::exception& cause) {
    text += '\n';
    Exception(text, cause);
    return;
  } catch (...) {
    return;
  }
  if (const auto* system = dynamic_cast<const std::system_error*>(&failure)) {
    text += Format("\nErrorCode : {0} {1}", system->code().category().name(), system->code().value());
  } else {
    try {
      // The handlers get the whole text so far by reference and can append to it.
      OnLogException().Raise(text, failure);
    } catch (const std::exception& another) {
      text += Format("\n{0}", another.what());
    }
  }
}

Event<const std::string&, const std::exception&>& LoggerExtension::OnException() {
  static auto& event = *new Event<const std::string&, const std::exception&>;
  return event;
}
Event<std::string&, const std::exception&>& LoggerExtension::OnLogException() {
  static auto& event = *new Event<std::string&, const std::exception&>;
  return event;
}

std::string_view LoggerHelper::GetFileNameWithoutExtension(std::string_view path) {
  // A path without a separator is kept whole. "src/Loggers.cpp" gives "Loggers", but "a.hpp" keeps
  // its ending, which is not in the list.
  const std::string_view name = path.substr(path.find_last_of("/\\:") + 1);
  for (const std::string_view ending : SOURCE_ENDINGS) {
    if (name.ends_with(ending)) return name.substr(0, name.size() - ending.size());
  }
  return name;
}

std::string LoggerHelper::GetMethodName(std::string_view file, std::string_view method) {
  return Format("[{0}.{1}]", GetFileNameWithoutExtension(file), method);
}

}  // namespace game::publisher
