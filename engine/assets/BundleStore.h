// The bundles on the device: a folder for each, in it one file a version, named by its hash.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/assets/Catalog.h"
#include "engine/net/Http.h"

namespace engine::assets {

std::string FileOf(const Bundle& bundle);
bool IsOnDevice(const Bundle& bundle);  // looks only at its size

// Whether the file still is what the catalog promises, compared once as long as that catalog is in use. A
// damaged one is removed, so that it is fetched again. From any thread.
bool IsWhole(const Bundle& bundle);

// A bundle on its way to the device. It goes on as long as somebody holds it.
class Fetch {
 public:
  ~Fetch();

  const Bundle& What() const { return m_Bundle; }
  AssetStatus Status() const { return m_Status; }
  std::int64_t ReceivedBytes() const;
  // Calls back when it has ended; the callback must not hold the fetch.
  void OnEnd(std::function<void()> callback) { m_OnEnd.push_back(std::move(callback)); }

 private:
  friend std::shared_ptr<Fetch> FetchBundle(const Bundle& bundle, const std::string& address);
  void Start(const std::string& address);
  void End(std::string_view error);

  Bundle m_Bundle;
  AssetStatus m_Status = AssetStatus::REQUESTED;
  std::string m_File;  // where it is gathered
  http::Transfer m_Transfer;
  std::vector<std::function<void()>> m_OnEnd;
  std::weak_ptr<Fetch> m_Self;
};

// Joins the fetch of this version that is already under way.
std::shared_ptr<Fetch> FetchBundle(const Bundle& bundle, const std::string& address);

}  // namespace engine::assets
