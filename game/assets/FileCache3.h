// Keeps copies of a server's files on the device, up to date with a listing of their sizes and checksums.
//
//   FileCache3::Packing.Init(key);
//   FileCache3::Packing.SetUrl(address);
//   FileCache3::Packing.RegisterDLs(listing);
//   co_await FileCache3::Packing.VerifyAllAsync(paths, CheckSumMethod::MD5, 4);  // what is missing or old
//   if (FileCache3::Packing.HasNeedToDownload())
//     co_await FileCache3::Packing.StartDownload(CheckSumMethod::MD5);
//
// The listing is a zip archive whose first file has a line for each path, with blanks or tabs between its
// fields:
//
//   path size md5 [fnv1]       bytes; 32 hexadecimal digits in lower case; a decimal number
//
// There are two ways to the files. CDN fetches each from its own address, below that of the server. Packing
// asks one address for up to a hundred at once, by a form:
//
//   fnum                the number of files
//   fname0, fname1 …    their paths
//   fofs0, fofs1 …      from which byte on each is wanted: a file that was cut off is taken up again
//   mac                 the MD5 digest of "fnum:fname0:fofs0:fname1:fofs1…:key"
//
// and gets them one after the other, each behind its length in four bytes, the highest first.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/base/Step.h"

namespace game::FileCache3 {

enum class FileState { Error = 0, Ignored = 1, NoExist = 2, OldExist = 3, Exist = 4 };
enum class CheckSumMethod { MD5 = 0, FNV1 = 1 };

struct FileInfo {
  int size = 0;
  std::string md5;
  std::uint32_t fnv1 = 0;
};

class Workspace {
 public:
  enum class DownloadState {
    Idle = 0,
    Running = 1,
    Success = 2,
    Error = 3,
    NetworkError = 4,
    StorageError = 5,
    Interrupted = 6,       // the reply was cut short: start again, what has come stays
    NeedUpdateDLList = 7,  // a file is not what the listing says
  };
  struct Request {
    std::string path;
    int size;
  };

  explicit Workspace(std::string folder) : m_Folder(std::move(folder)) {}
  virtual ~Workspace() = default;

  void Init(std::string key);
  void Dispose();
  void ClearMemory();
  void SetUrl(std::string url) { m_ServerUrl = std::move(url); }
  std::string CachePath(std::string_view path) const;
  void ClearCache();  // deletes its folder

  void RegisterDLs(std::string_view zip);  // a damaged one leaves the old listing in force
  bool IsRegisteredDLs() const { return m_IsRegistered; }
  int TellFileSize(std::string_view path) const;  // -1 when it is not listed

  // Whether the copy on the device is up to date. One that is not is asked for.
  FileState Verify(std::string_view path, CheckSumMethod checksum);
  engine::Step VerifyAllAsync(std::vector<std::string> paths, CheckSumMethod checksum, int threadCount);
  const std::string& GetLastFile() const { return m_LastFile; }  // the bytes of the last one verified

  void RequestLatestFile(std::string_view path, const FileInfo* info = nullptr);  // as listed without one
  bool HasNeedToDownload() const { return !m_Requests.empty(); }
  const std::vector<Request>& RequestFiles() const { return m_Requests; }

  engine::Step StartDownload(CheckSumMethod checksum);
  // From 0 to 1: of the present file, or of everything where files come together; of everything.
  DownloadState GetDownloadState(float& progress, float& progressAll, int& fileCount) const;

 protected:
  virtual engine::StepOf<DownloadState> Run() = 0;
  DownloadState Store(const std::string& path, std::string_view bytes) const;  // a success, or why not
  void DropRequests(std::size_t count);

  // A file of which only the beginning has come.
  struct Partial {
    std::string path;
    std::string bytes;
  };

  std::string m_ServerUrl, m_Key;
  std::vector<Request> m_Requests;
  Partial m_Partial;
  float m_Progress = 0, m_ProgressAll = 0;
  int m_FileCount = 0;

 private:
  std::string m_Folder;
  bool m_IsRegistered = false;
  engine::OrderedMap<std::string, FileInfo> m_Listing;
  std::unordered_set<std::string> m_Requested;  // the paths of the requests
  std::string m_LastFile;
  DownloadState m_State = DownloadState::Idle;
  CheckSumMethod m_CheckSum = CheckSumMethod::MD5;
};

class SingleFiles : public Workspace {
 public:
  SingleFiles() : Workspace("cdn/") {}

 private:
  engine::StepOf<DownloadState> Run() override;
};

class PackedFiles : public Workspace {
 public:
  PackedFiles() : Workspace("") {}
  void SetDownloadLimit(int count) { m_DownloadLimit = count > 1 ? count : 1; }

 private:
  engine::StepOf<DownloadState> Run() override;
  DownloadState Unpack(std::string_view reply, std::size_t& next);

  int m_DownloadLimit = 100;
};

inline SingleFiles CDN;
inline PackedFiles Packing;

}  // namespace game::FileCache3
