// The loader of one screen, dialog or lasting area. What it has asked for stays loaded until its Release, or
// until it goes.
//
//   m_SvrAssetMgr = std::make_shared<SvrAssetManager>();
//   m_SvrAssetMgr->LoadTexture(m_Reserve, Address::CardIcon(card_id, 1), m_Icon);
//
// The picture shows when it has arrived: in this call when this loader has delivered it before, else in a
// pass of the group, which a screen's frame ends with. A later load under the same key replaces the one that
// is still under way, and without a key the element is its own, so a recycled row never shows the icon of the
// item before. Nothing arrives for an element that has gone.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/audio/SoundClip.h"
#include "engine/render/Texture.h"
#include "engine/scene/Template.h"
#include "game/assets/ServerAssetManager.h"
#include "game/util/Callbacks.h"
#include "game/util/ReserveFuncGroup.h"

namespace engine {
class Image;
class RawImage;
class Sprite;
}  // namespace engine

namespace game {

struct SeverAsset {
  using Status = engine::assets::AssetStatus;  // NONE, REQUESTED, COMPLETE, FAILED, RELEASED
};

// The names of films' temporary files.
namespace TempFile {
std::string ProgressMovie(int movie_id);
}

class SvrAssetManager : public std::enable_shared_from_this<SvrAssetManager>, public IF_Downloader {
 public:
  using Step = engine::Step;
  using Status = SeverAsset::Status;
  using BytesPtr = std::shared_ptr<const std::string>;

  template <class Asset>
  using Loader = engine::Callable<void(const Asset& asset)>;
  using D_GameObjectLoader = Loader<engine::TemplatePtr>;
  using D_TextureLoader = Loader<engine::TexturePtr>;
  using D_SpriteLoader = Loader<engine::PicturePtr>;
  using D_BinaryLoader = Loader<std::string>;
  using D_AudioLoader = Loader<engine::SoundClipPtr>;

  SvrAssetManager();
  ~SvrAssetManager() override;
  SvrAssetManager(const SvrAssetManager&) = delete;
  SvrAssetManager& operator=(const SvrAssetManager&) = delete;

  void Release();  // it may be used again
  static void Release(std::shared_ptr<SvrAssetManager>& loader);
  void Unload(std::string_view address);

  // --- Asking, and looking again in later frames. None until it is COMPLETE. ---

  void RequestGameObject(std::string_view address);
  void RequestTexture(std::string_view address);
  void RequestSprite(std::string_view address);
  void RequestBinary(std::string_view address);
  void RequestAudio(std::string_view address);
  engine::TemplatePtr GetGameObject(std::string_view address) const;
  engine::TexturePtr GetTexture(std::string_view address) const;
  engine::PicturePtr GetSprite(std::string_view address) const;
  BytesPtr GetBinary(std::string_view address) const;
  engine::SoundClipPtr GetAudio(std::string_view address) const;
  Status GetGameObjectStatus(std::string_view address) const;
  Status GetTextureStatus(std::string_view address) const;
  Status GetSpriteStatus(std::string_view address) const;
  Status GetBinaryStatus(std::string_view address) const;
  Status GetAudioStatus(std::string_view address) const;

  // --- Asking, and being called ---
  // They give what a group has to ask until it is done. An empty one, which every group ignores, means that
  // `execute` has been called already.

  D_ReserveLoadFunc ReserveLoadGameObject(std::string_view address, D_GameObjectLoader execute);
  D_ReserveLoadFunc ReserveLoadTexture(std::string_view address, D_TextureLoader execute,
                                       SimpleFunc errorFunc = {});
  D_ReserveLoadFunc ReserveLoadSprite(std::string_view address, D_SpriteLoader execute,
                                      SimpleFunc errorFunc = {});
  D_ReserveLoadFunc ReserveLoadBinary(std::string_view address, D_BinaryLoader execute,
                                      SimpleFunc errorExecute = {});
  D_ReserveLoadFunc ReserveLoadAudio(std::string_view address, D_AudioLoader execute);
  // Into the temporary file of that name; IsExistMovie tells afterwards whether it is there.
  D_ReserveLoadFunc ReserveLoadMovie(std::string_view address, std::string filename);

  // --- Pictures into a group and onto an element ---

  using Group = ReserveFuncGroup;
  using Key = ReserveKey;
  void LoadTexture(Group& reserve, std::string_view address, D_TextureLoader execute, const Key& key = "");
  void LoadTexture(Group& reserve, std::string_view address, engine::RawImage* image, const Key& key = "");
  void LoadSprite(Group& reserve, std::string_view address, D_SpriteLoader execute, const Key& key = "");
  void LoadSprite(Group& reserve, std::string_view address, engine::Image* image, const Key& key = "");
  void LoadSprite(Group& reserve, std::string_view address, engine::Sprite* sprite, const Key& key = "");
  void LoadSpriteRaw(Group& reserve, std::string_view address, engine::RawImage* image, const Key& key = "");

  // --- What has failed ---

  void AddErrorAdress(std::string_view address, std::string_view reason);
  bool ErrorAny() const { return !m_ErrorAddress.empty(); }
  void ErrorAddressClear() { m_ErrorAddress.clear(); }

  // --- The same as of the service ---

  using RequestStatus = ServerAssetManager::RequestStatus;
  RequestStatus m_RequestStatus() const { return m_Mgr->m_RequestStatus; }
  Step CheckCatalog() { return m_Mgr->CheckCatalog(); }
  Step CheckDownload(std::string label) { return m_Mgr->CheckDownload({std::move(label)}); }
  Step CheckDownload(std::vector<std::string> labels) { return m_Mgr->CheckDownload(std::move(labels)); }
  Step Download() { return m_Mgr->Download(); }
  bool IsRunning() const { return m_Mgr->IsRunning(); }
  void RemoveCache(std::string_view label) { m_Mgr->RemoveCache(label); }
  bool IsExistMovie(std::string_view filename) const { return m_Mgr->IsExistMovie(filename); }
  void RemoveMovie(std::string_view filename) { m_Mgr->RemoveMovie(filename); }
  void RemoveAllMovie() { m_Mgr->RemoveAllMovie(); }
  int DLRequestCount() const override { return m_Mgr->DLRequestCount(); }
  int DLCompleteCount() const override { return m_Mgr->DLCompleteCount(); }
  std::int64_t DLRequestSize() const override { return m_Mgr->DLRequestSize(); }
  std::int64_t DLCompleteSize() const override { return m_Mgr->DLCompleteSize(); }
  float Progress() const override { return m_Mgr->Progress(); }
  static Step WaitDownloadWindow();  // shows the small window as long as something is under way

 private:
  friend class ServerAssetManager;  // its Reset

  template <class T>
  struct Held {
    engine::assets::Asset<T> asset;
    bool isDelivered = false;      // to a callback of this loader
    std::shared_ptr<void> notice;  // tells the sound player when the last holder lets go
  };
  template <class T>
  using Shelf = std::unordered_map<std::string, Held<T>, engine::TextHash, std::equal_to<>>;  // by address
  template <class T, class Execute>
  struct Reservation;

  static std::vector<SvrAssetManager*>& All();

  template <class T>
  Held<T>& Request(Shelf<T>& shelf, std::string_view address);
  template <class T>
  std::shared_ptr<T> Get(const Shelf<T>& shelf, std::string_view address) const;
  template <class T>
  Status StatusOf(const Shelf<T>& shelf, std::string_view address) const;
  template <class T, class Execute>
  D_ReserveLoadFunc Reserve(Shelf<T> SvrAssetManager::* shelf, std::string_view address, Execute execute,
                            SimpleFunc errorFunc);
  template <class T, class Execute>
  D_ReserveLoadFunc ReservePicture(Shelf<T> SvrAssetManager::* shelf, std::string_view address,
                                   Execute execute, SimpleFunc errorFunc);

  ServerAssetManager* m_Mgr;
  Shelf<const engine::Template> m_Templates;
  Shelf<engine::Texture> m_Textures;
  Shelf<const engine::Picture> m_Sprites;
  Shelf<const std::string> m_Binaries;
  Shelf<const engine::SoundClip> m_Sounds;
  std::vector<std::string> m_ErrorAddress;
};

}  // namespace game
