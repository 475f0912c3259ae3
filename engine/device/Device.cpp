/*
 * Facts about the machine are read from system files at the first call of Facts and kept for the
 * run, where callers may change them through the reference. Clipboard and addresses go through
 * SDL, unless video is not started, when a string serves as clipboard, or a taker is set, which
 * then gets the addresses.
 */
#include "engine/device/Device.h"

#include <SDL.h>
#include <sys/utsname.h>

#include <algorithm>

#include "engine/base/Digest.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/device/Files.h"

namespace engine::device {
namespace {

Callable<bool(const std::string&)> addressTaker;
std::string copied;  // without a window there is no clipboard but this

std::string FirstLine(const char* path) {
  // Files of the system report no true size, so they are read as a stream.
  SDL_RWops* file = SDL_RWFromFile(path, "rb");
  if (!file) return {};
  char line[256];
  // With items of one byte the result is the number of bytes, 0 on failure, which gives an empty
  // line. A line beyond 256 bytes is cut.
  const std::size_t count = SDL_RWread(file, line, 1, sizeof line);
  SDL_RWclose(file);
  const std::string_view text(line, count);
  return CleanText(TrimBlanks(text.substr(0, text.find('\n'))));
}

DeviceFacts ReadFacts() {
  DeviceFacts facts;
  facts.model = FirstLine("/sys/class/dmi/id/product_name");
  if (facts.model.empty()) facts.model = "Desktop";
  // The system's own id is confidential: what leaves this function cannot be turned back into it.
  const std::string machine = FirstLine("/etc/machine-id");
  // The hashed word is constant, so a machine keeps its id from run to run. The 32 digits are the
  // first half of the digest's 64.
  facts.uniqueId = machine.empty() ? "n/a" : ToHex(HmacSha256(machine, "device")).substr(0, 32);
  utsname system{};
  uname(&system);
  facts.system = Format("{0} {1} / API-33 ({2})", system.sysname, system.release, system.machine);
  return facts;
}

}  // namespace

DeviceFacts& Facts() {
  static DeviceFacts facts = ReadFacts();
  return facts;
}

void SetClipboard(const std::string& text) {
  copied = text;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

std::string Clipboard() {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return copied;
  char* text = SDL_GetClipboardText();
  std::string result = CleanText(text ? text : "");
  SDL_free(text);
  return result;
}

bool OpenAddress(const std::string& address) {
  const std::string lower = LowerAscii(address.substr(0, 8));
  const bool known =
      lower.starts_with("http://") || lower.starts_with("https://") || lower.starts_with("mailto:");
  const bool plain = std::none_of(address.begin(), address.end(), [](char c) { return c >= 0 && c <= ' '; });
  if (!known || !plain) {
    LogWarning("refused to open the address \"{0}\"", address);
    return false;
  }
  return addressTaker ? addressTaker(address) : SDL_OpenURL(address.c_str()) == 0;
}

void TakeAddresses(Callable<bool(const std::string&)> taker) {
  addressTaker = std::move(taker);
}

}  // namespace engine::device
