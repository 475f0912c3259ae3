/*
 * Takes two kinds of file cache, one fed by packed replies and one by single addresses, through
 * list, check and download. A test registers a zipped list of paths, sizes and MD5 sums, and
 * Verify notes what is absent. Each Download then runs one round and gives its state. The wire
 * server answers a GET from files and anything else from replies in their order, so a test decides
 * byte by byte what the cache receives.
 */
#include "game/assets/FileCache3.h"

#include <gmock/gmock.h>

#include "engine/base/Digest.h"
#include "game/util/Checksums.h"
#include "tests/engine/net/WireServer.h"
#include "tests/game/assets/Publisher.h"

namespace game {
namespace {

using FileCache3::CheckSumMethod;
using FileCache3::FileState;
using State = FileCache3::Workspace::DownloadState;

// The number 5 becomes 00 00 00 05 with the high byte first and 05 00 00 00 the other way round.
std::string Bytes4(std::size_t number, bool isHighFirst) {
  std::string bytes;
  for (int i = 0; i < 4; ++i) bytes += static_cast<char>(number >> 8 * (isHighFirst ? 3 - i : i));
  return bytes;
}

// An archive of one plain file.
std::string Zipped(const std::string& text) {
  const std::string size = Bytes4(text.size(), false);
  // The text is stored unpacked, so both sizes are the same. The strings with zeros are given
  // their lengths, because one made from the bare literal would end at its first zero byte.
  return "PK\3\4" + std::string("\x14\0\0\0\0\0\0\0\0\0", 10) + Bytes4(engine::Crc32(text), false) + size +
         size + std::string("\1\0\0\0", 4) + "l" + text;
}

class FileCacheTest : public PublisherTest {
 protected:
  std::string Listing() const {
    // Paths that lead out of the cache's folder come first; they have to be passed over without
    // harm to the rows below.
    std::string text = "../outside 3 x\n/root 3 x\nC:x 3 x\r\n";
    for (const auto& [path, bytes] : files)
      text += Format("{0} {1} {2}\n", path, bytes.size(), Md5::Compute(bytes));
    return Zipped(text);
  }
  State Download(FileCache3::Workspace& cache) {
    Run(cache.StartDownload(CheckSumMethod::MD5));
    return cache.GetDownloadState(progress, progressAll, fileCount);
  }

  std::map<std::string, std::string> files = {{"a", "apple"}, {"b", "banana"}, {"c/d", "cherries"}};
  std::deque<std::string> replies;
  // Declared after files and replies, which its function uses, so it is destroyed before them.
  WireServer wire{[this](const std::string& request) {
    std::string body;
    if (request.starts_with("GET")) {
      // "GET /" is five characters long, so "GET /c/d HTTP/1.1" gives c/d. An unknown path gives
      // an empty body and is added to files.
      body = files[request.substr(5, request.find(' ', 5) - 5)];
    } else {
      // The queue must not be empty here: a test has to prepare one reply for each request that is
      // not a GET.
      body = replies.front();
      replies.pop_front();
    }
    return HttpAnswer("200 OK", body);
  }};
  float progress = 0, progressAll = 0;
  int fileCount = 0;
};

TEST_F(FileCacheTest, APackedFileIsTakenUpWhereItWasCutOff) {
  FileCache3::PackedFiles cache;
  cache.Init("secret");
  cache.SetUrl(wire.Address());
  cache.RegisterDLs(Listing());
  // A list that cannot be read leaves the one before it in force.
  cache.RegisterDLs("damaged");
  EXPECT_EQ(cache.TellFileSize("../outside"), -1);
  EXPECT_EQ(cache.Verify("/root", CheckSumMethod::MD5), FileState::Ignored);
  Run(cache.VerifyAllAsync({"a", "b", "c/d", "unknown"}, CheckSumMethod::MD5, 2));
  EXPECT_EQ(cache.RequestFiles().size(), 3u);

  const auto packed = [](const std::string& bytes) { return Bytes4(bytes.size(), true) + bytes; };
  // The first reply brings apple, banana and "che", the second "rr", the third nothing. That makes
  // five of the eight bytes of cherries, so the fourth request asks from offset 5 and "ies"
  // completes it.
  replies = {packed("apple") + packed("banana") + packed("cherries").substr(0, 7),  // "che"
             packed("rries").substr(0, 6),                                          // "rr"
             "", packed("ies")};
  for (int i = 0; i < 3; ++i) EXPECT_EQ(Download(cache), State::Interrupted);
  ASSERT_EQ(cache.RequestFiles().size(), 1u);
  EXPECT_EQ(Download(cache), State::Success);
  EXPECT_EQ(progressAll, 1);

  const std::vector<std::string> requests = wire.Requests();
  const auto bodyOf = [&](int i) { return requests[i].substr(requests[i].find("\r\n\r\n") + 4); };
  // The path is escaped in the form, c%2Fd, but goes into the digest as it is.
  EXPECT_EQ(bodyOf(0), "fnum=3&fname0=a&fofs0=0&fname1=b&fofs1=0&fname2=c%2Fd&fofs2=0&mac=" +
                           Md5::Compute("3:a:0:b:0:c/d:0:secret"));
  EXPECT_EQ(bodyOf(3), "fnum=1&fname0=c%2Fd&fofs0=5&mac=" + Md5::Compute("1:c/d:5:secret"));
  for (const auto& [path, bytes] : files) {
    EXPECT_EQ(cache.Verify(path, CheckSumMethod::MD5), FileState::Exist);
    EXPECT_EQ(cache.GetLastFile(), bytes);
  }

  Run(cache.VerifyAllAsync({"a", "b", "c/d"}, CheckSumMethod::MD5, 2));
  EXPECT_TRUE(cache.RequestFiles().empty()) << "they are all there";

  // A length that promises more than there is.
  cache.ClearCache();
  EXPECT_EQ(cache.Verify("a", CheckSumMethod::MD5), FileState::NoExist);
  // "ap" is kept and "xxx" joined to it: apxxx has the five bytes of apple but another MD5. The
  // literal is split because the a would otherwise be read as one more digit of the last byte.
  replies = {
      "\xFF\xFF\xFF\xFF"
      "ap",
      packed("xxx")};
  EXPECT_EQ(Download(cache), State::Interrupted);
  EXPECT_EQ(Download(cache), State::NeedUpdateDLList) << "joined, it is not the file that is listed";
}

TEST_F(FileCacheTest, SingleFilesComeFromAddressesOfTheirOwn) {
  FileCache3::SingleFiles cache;
  cache.SetUrl(wire.Address());
  cache.RegisterDLs(Listing());
  for (const auto& [path, bytes] : files)
    EXPECT_EQ(cache.Verify(path, CheckSumMethod::MD5), FileState::NoExist);
  // Asked for twice, this file still counts once: the shares below are out of three.
  EXPECT_EQ(cache.Verify("a", CheckSumMethod::MD5), FileState::NoExist);
  // Eight bytes like cherries, so the size agrees and the checksum alone gives it away.
  files["c/d"] = "changed!";
  EXPECT_EQ(Download(cache), State::NeedUpdateDLList);
  EXPECT_EQ(fileCount, 2);
  EXPECT_GE(progressAll, 2 / 3.0f);  // and what had come of the third
  files["c/d"] = "cherries";
  EXPECT_EQ(Download(cache), State::Success);
  EXPECT_EQ(cache.Verify("c/d", CheckSumMethod::MD5), FileState::Exist);
  EXPECT_EQ(Download(cache), State::Success) << "nothing to do";
}

}  // namespace
}  // namespace game
