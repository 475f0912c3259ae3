// The account file at rest:
//
//   "SEALED1\n" | start vector (16) | the bytes in AES-CBC, padded | HMAC-SHA-256 of all before it (32)
//
// The keys of both are made from the device's secret, a file of its owner's beside the folders of the game,
// so that a copy of these folders is worth nothing. It must stay in the player's folder: who changes
// computers copies that whole.

#include <filesystem>

#include "engine/base/Digest.h"
#include "engine/base/Random.h"
#include "engine/device/Files.h"
#include "game/util/GameFiles.h"
#include "game/util/Util.h"

namespace game::Util {
namespace {

constexpr std::string_view SEALED = "SEALED1\n";
constexpr std::size_t START = 16, MARK = 32, SECRET = 32;

std::string SecretFile() {
  return files::Home() + "device.key";
}

std::optional<std::string> DeviceSecret() {
  std::optional<std::string> secret = files::Read(SecretFile());
  return secret && secret->size() == SECRET ? secret : std::nullopt;
}

// What cannot be read now may still be somebody's account, and its key: new ones do not wipe them out.
void SetAside(const std::string& path) {
  const std::string kept = path + ".damaged";
  std::string free = kept;
  for (int copy = 2; std::filesystem::exists(free); ++copy) free = kept + std::to_string(copy);
  std::error_code ignored;
  std::filesystem::rename(path, free, ignored);
}

std::optional<std::string> MakeDeviceSecret() {
  if (IsExistFile(SecretFile())) SetAside(SecretFile());
  std::string secret = random::SecureBytes(SECRET);
  return files::Write(SecretFile(), secret) ? std::optional(std::move(secret)) : std::nullopt;
}

std::string KeyFor(std::string_view purpose, const std::string& secret) {
  return HmacSha256(secret, purpose);
}

std::string MarkOf(std::string_view bytes, const std::string& secret) {
  return HmacSha256(KeyFor("mark", secret), bytes);
}

}  // namespace

bool SavePersistentFile(std::string_view data) {
  const std::string path = PersistentPath(USER_REGIST_FILE);
  if (IsExistFile(path) && !LoadPersistentFile()) SetAside(path);
  std::optional<std::string> secret = DeviceSecret();
  if (!secret) secret = MakeDeviceSecret();
  if (!secret) return false;
  const std::string start = random::SecureBytes(START);
  const std::optional<std::string> hidden = Encrypt(Cipher::AES, KeyFor("cipher", *secret), start, data);
  if (!hidden) return false;
  std::string file = std::string(SEALED) + start + *hidden;
  file += MarkOf(file, *secret);
  return SaveFile(path, file);
}

std::optional<std::string> LoadPersistentFile(std::string_view name) {
  std::optional<std::string> file = LoadFile(PersistentPath(name));
  if (!file || !file->starts_with(SEALED)) return file;
  const std::optional<std::string> secret = DeviceSecret();
  if (secret && file->size() > SEALED.size() + START + MARK) {
    const std::string_view sealed = std::string_view(*file).substr(0, file->size() - MARK);
    if (MarkOf(sealed, *secret) == file->substr(sealed.size())) {
      return Decrypt(Cipher::AES, KeyFor("cipher", *secret), sealed.substr(SEALED.size(), START),
                     sealed.substr(SEALED.size() + START));
    }
  }
  Err("The account file does not belong to this device or is damaged");
  return std::nullopt;
}

void RemovePersistentFile() {
  RemoveFile(PersistentPath(USER_REGIST_FILE));
}

}  // namespace game::Util
