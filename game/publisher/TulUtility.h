// Who this device is for the publisher's services. What is kept in the device's store is enciphered, so that
// nobody edits it by hand; it protects no secret.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace game::publisher {

struct TulUtility {
  static std::string DeviceId();                      // the same as long as the game is installed
  static std::string DeviceName();                    // the model
  static bool SetLastLoginWay(std::string_view way);  // false when it could not be stored

  // DES in CBC mode, as Base64. None for what does not open.
  static std::string EncryptDES(std::string_view text);
  static std::optional<std::string> DecryptDES(std::string_view text);
};

struct StringHelper {
  static std::string GenerateRadomString(int count);  // capital letters; for any thread
  // The character of a byte in the code page of western Windows; "." for what cannot be seen.
  static std::string GetAsciiSymbol(int value);
};

}  // namespace game::publisher
