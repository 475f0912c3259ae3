/*
 * Gives the device a lasting identity and keeps small values enciphered in the device's store.
 * DeviceId prefers the stored id, then the platform's own, then one made from the time and random
 * letters, and stores what it newly chose. Key and initial vector both come from ProjectConfig's
 * CipherText, so a value opens only under the text it was written with.
 */
#include "game/publisher/TulUtility.h"

#include <random>

#include "engine/base/Digest.h"
#include "engine/device/Device.h"
#include "engine/device/Store.h"
#include "game/publisher/Concurrency.h"
#include "game/publisher/TimeX.h"
#include "game/publisher/WebConfig.h"

namespace game::publisher {
namespace {

constexpr char DEVICE_ID[] = "DeviceId", LAST_LOGIN_WAY[] = "LastLoginWay";
constexpr char NO_ID[] = "n/a";
constexpr int RANDOM_LETTERS = 16;

std::string CipherText() {
  const ProjectConfig* config = ProjectConfig::Instance();
  return config ? config->CipherText : "";
}

// Triple DES with one key three times is DES.
std::string DesKey() {
  const std::string text = CipherText();
  return text + text + text;
}

bool Keep(const char* key, std::string_view value) {
  store::SetText(key, TulUtility::EncryptDES(value));
  return store::Save();
}

// A plain mt19937 starts from the same fixed seed each time, so all threads would draw the same
// letters.
struct RandomNumbers : std::mt19937 {
  RandomNumbers() : std::mt19937(std::random_device{}()) {}
};

}  // namespace

std::string TulUtility::DeviceId() {
  // One that does not open was changed from outside, and a new one takes its place.
  const std::optional<std::string> kept = DecryptDES(store::Text(DEVICE_ID));
  if (kept && !kept->empty()) return *kept;
  std::string id = device::Facts().uniqueId;
  // A made id is the 18 digits of the time, a dot and 16 letters.
  if (id.empty() || id == NO_ID) {
    id = Format("{0}.{1}", DateTimeExtension::ToNumber(TimeX::Now()),
                StringHelper::GenerateRadomString(RANDOM_LETTERS));
  }
  Keep(DEVICE_ID, id);
  return id;
}

std::string TulUtility::DeviceName() {
  return device::Facts().model;
}

bool TulUtility::SetLastLoginWay(std::string_view way) {
  return Keep(LAST_LOGIN_WAY, way);
}

std::string TulUtility::EncryptDES(std::string_view text) {
  // A failed encryption becomes an empty text, which DecryptDES answers with none.
  return ToBase64(Encrypt(Cipher::TRIPLE_DES, DesKey(), CipherText(), text).value_or(""));
}

std::optional<std::string> TulUtility::DecryptDES(std::string_view text) {
  const std::optional<std::string> bytes = FromBase64(text);
  return bytes && !bytes->empty() ? Decrypt(Cipher::TRIPLE_DES, DesKey(), CipherText(), *bytes)
                                  : std::nullopt;
}

std::string StringHelper::GenerateRadomString(int count) {
  // One generator for each thread, so no lock is needed.
  std::mt19937& generator = ThreadSingletonBase<RandomNumbers>::Instance();
  std::uniform_int_distribution<int> letters('A', 'Z');
  std::string text;
  for (int i = 0; i < count; ++i) text += GetAsciiSymbol(letters(generator));
  return text;
}

std::string StringHelper::GetAsciiSymbol(int value) {
  // From 128 on, where this code page parts from Latin-1.
  static constexpr char32_t SYMBOLS[] = U"€.‚ƒ„…†‡ˆ‰Š‹Œ.Ž..‘’“”•–—˜™š›œ.žŸ";
  constexpr int FIRST = 128, LAST = 159, SOFT_HYPHEN = 173;
  // Only the low eight bits count: 321 gives 65, "A", and -1 gives 255.
  const int byte = value & 0xFF;
  char32_t symbol = '.';
  if (byte >= FIRST && byte <= LAST) {
    symbol = SYMBOLS[byte - FIRST];
  } else if (byte >= ' ' && byte != 127 && byte != SOFT_HYPHEN) {
    // Outside 128 to 159 the byte equals its Unicode number, so 233 is "é" without a table.
    symbol = static_cast<char32_t>(byte);
  }
  std::string text;
  AppendCharacter(text, symbol);
  return text;
}

}  // namespace game::publisher
