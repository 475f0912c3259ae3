/*
 * Carries out the queued requests, one address per file or many files in one reply. Each file goes
 * through Store, and a request leaves the queue only once its file is stored, so a failed run can
 * be started again with the rest. PackedFiles also keeps the beginning of a file that was cut off
 * and asks for the remainder next time. Both report their progress between frames.
 */
#include "engine/net/Http.h"
#include "game/assets/FileCache3.h"
#include "game/util/Checksums.h"

namespace game::FileCache3 {

using DownloadState = Workspace::DownloadState;

// --- One by one ---

StepOf<DownloadState> SingleFiles::Run() {
  // With those that came before an interruption.
  const auto all = static_cast<float>(m_FileCount) + static_cast<float>(m_Requests.size());
  while (!m_Requests.empty()) {
    // A copy, because a request that is added during the wait may move the elements of the vector.
    const Request request = m_Requests.front();
    const http::Transfer transfer = http::Get(nullptr, m_ServerUrl + request.path);
    while (!transfer.IsDone()) {
      // The divisor is at least 1, which covers files listed with a size of 0.
      m_Progress =
          static_cast<float>(transfer.ReceivedBytes()) / static_cast<float>(std::max(request.size, 1));
      // Two files done out of four and the third half way give (2 + 0.5) / 4 = 0.625.
      m_ProgressAll = (static_cast<float>(m_FileCount) + m_Progress) / all;
      co_await NextFrame();
    }
    if (!transfer.Result().IsSuccess()) co_return DownloadState::NetworkError;
    const DownloadState stored = Store(request.path, transfer.Result().body);
    if (stored != DownloadState::Success) co_return stored;
    DropRequests(1);
    if (m_Requests.empty()) break;
    ++m_FileCount;
    m_Progress = 1;
    m_ProgressAll = (all - static_cast<float>(m_Requests.size())) / all;
  }
  co_return DownloadState::Success;
}

// --- Many together ---

StepOf<DownloadState> PackedFiles::Run() {
  constexpr float RATE_OF_DOWNLOAD_PART = 0.99f;  // the rest is for storing the last ones
  // Keeps the number of requests from the start: 100 of 250 gives 0.99 * 100 / 250 = 0.396.
  const auto partUpTo = [all = m_Requests.size()](std::size_t count) {
    return RATE_OF_DOWNLOAD_PART * static_cast<float>(count) / static_cast<float>(all);
  };
  DownloadState state = DownloadState::Success;
  std::size_t next = 0;
  while (state == DownloadState::Success && next < m_Requests.size()) {
    // With a limit of 100, 250 requests go out as 100, 100 and 50.
    const std::size_t end = std::min(next + static_cast<std::size_t>(m_DownloadLimit), m_Requests.size());
    const std::string count = std::to_string(end - next);
    http::Pairs fields = {{"fnum", count}};
    std::string signedText = count;
    std::int64_t size = 0;
    for (std::size_t i = next; i < end; ++i) {
      const std::string& path = m_Requests[i].path;
      const std::string number = std::to_string(i - next);
      // Only the first request can have a beginning in memory, because DropRequests moves a file
      // that was cut off to the front.
      const std::string offset =
          std::to_string(i == 0 && path == m_Partial.path ? m_Partial.bytes.size() : 0);
      fields.emplace_back("fname" + number, path);
      fields.emplace_back("fofs" + number, offset);
      signedText += ":" + path + ":" + offset;
      size += m_Requests[i].size;
    }
    fields.emplace_back("mac", Md5::Compute(signedText + ":" + m_Key));

    const http::Transfer transfer = http::PostForm(nullptr, m_ServerUrl, fields);
    while (!transfer.IsDone()) {
      // The reply also carries the lengths, so it can be larger than the files together; the cap
      // keeps the bar inside this batch.
      const float part = std::min(1.0f, static_cast<float>(transfer.ReceivedBytes()) /
                                            static_cast<float>(std::max<std::int64_t>(size, 1)));
      // Moves between the shares before and after the batch. Half of the second hundred out of 250
      // gives 0.5 * 0.792 + 0.5 * 0.396 = 0.594.
      m_Progress = m_ProgressAll = part * partUpTo(end) + (1 - part) * partUpTo(next);
      co_await NextFrame();
    }
    m_Progress = m_ProgressAll = partUpTo(end);
    state =
        transfer.Result().IsSuccess() ? Unpack(transfer.Result().body, next) : DownloadState::NetworkError;
  }
  // Also reached after a failure. What was stored leaves the queue here and not earlier, since
  // `next` counts from its beginning.
  DropRequests(next);
  co_return state;
}

// Stores the reply's files, the first of them for the request `next`, which moves on with each.
DownloadState PackedFiles::Unpack(std::string_view reply, std::size_t& next) {
  constexpr std::size_t LENGTH_BYTES = 4;
  do {
    // An empty reply ends here too, as the loop runs at least once. The second test keeps a reply
    // with too many files from reading past the queue.
    if (reply.size() < LENGTH_BYTES || next == m_Requests.size()) return DownloadState::Interrupted;
    std::size_t length = 0;
    // The bytes 0, 0, 1, 2 give 258. The cast keeps bytes above 127 from turning negative.
    for (std::size_t i = 0; i < LENGTH_BYTES; ++i)
      length = length << 8 | static_cast<unsigned char>(reply[i]);
    reply.remove_prefix(LENGTH_BYTES);

    const std::string& path = m_Requests[next].path;
    const bool isRest = next == 0 && path == m_Partial.path;
    // Takes the beginning out of memory, so it is used once. The length in the reply counts only
    // the remainder that is put behind it.
    std::string file = isRest ? std::exchange(m_Partial, {}).bytes : "";
    file += reply.substr(0, length);
    // If 600 of 1000 bytes have come, they are kept and the next run asks for this file from byte
    // 600 on.
    if (reply.size() < length) {
      m_Partial = {path, std::move(file)};
      return DownloadState::Interrupted;
    }
    reply.remove_prefix(length);
    // `next` stays where it is, so the refused file remains queued and is fetched from its first
    // byte again.
    if (const DownloadState stored = Store(path, file); stored != DownloadState::Success) return stored;
    ++next;
    ++m_FileCount;
  } while (!reply.empty());
  // A reply may end after fewer files than were asked for: Run then asks again from `next` on.
  return DownloadState::Success;
}

}  // namespace game::FileCache3
