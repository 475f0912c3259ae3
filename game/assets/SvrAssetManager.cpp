/*
 * Keeps what one loader has asked for on a shelf per kind of asset, found by address, and calls
 * back when it arrives. Request starts a load for an address that is new or has failed, while Get
 * and StatusOf only look. Reserve turns a request and its callback into a poll, which a group asks
 * until it returns true; the Load methods file such polls under a key, so that a newer picture
 * replaces an older one. Sounds also carry a notice shared between loaders, through which the
 * player drops a clip once nobody holds it.
 */
#include "game/assets/SvrAssetManager.h"

#include "engine/render/Renderable.h"
#include "engine/ui/Image.h"
#include "game/assets/DownloadScreens.h"
#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/util/GameFiles.h"
#include "game/util/Util.h"

namespace game {
namespace {

// Shared by all loaders that hold a sound. The player keeps what it has played until then.
struct SoundNotice {
  std::string address;
  ~SoundNotice() {
    // The player may have gone before the last loader does.
    if (Sound* sound = Sound::Get()) sound->ReleaseAddress(address);
  }
};

// Gives every loader that holds an address the same notice. The map keeps only weak pointers, so
// it never holds a sound itself: with two loaders on one address, the first to let go changes
// nothing, and the second destroys the notice and thereby calls ReleaseAddress. Asked for again
// after that, the address gets a new notice.
std::shared_ptr<void> HoldSound(std::string_view address) {
  static std::unordered_map<std::string, std::weak_ptr<SoundNotice>> notices;
  std::weak_ptr<SoundNotice>& known = notices[std::string(address)];
  std::shared_ptr<SoundNotice> notice = known.lock();
  if (!notice) known = notice = std::make_shared<SoundNotice>(std::string(address));
  return notice;
}

}  // namespace

std::string TempFile::ProgressMovie(int movie_id) {
  return Format("prog_mov_{0}.mp4", movie_id);
}

// Every living loader is listed here, from its constructor to its destructor. The list is made on
// first use, so it exists before any loader enters it.
std::vector<SvrAssetManager*>& SvrAssetManager::All() {
  static std::vector<SvrAssetManager*> loaders;
  return loaders;
}

SvrAssetManager::SvrAssetManager() : m_Mgr(ServerAssetManager::Get()) {
  All().push_back(this);
}

SvrAssetManager::~SvrAssetManager() {
  std::erase(All(), this);
}

// Clearing m_Sounds drops the notices, so the player loses the clips that no other loader holds.
// Polls still waiting find their entry gone, report RELEASED and end without calling back.
void SvrAssetManager::Release() {
  m_Templates.clear();
  m_Textures.clear();
  m_Sprites.clear();
  m_Binaries.clear();
  m_Sounds.clear();
  m_ErrorAddress.clear();
}

// Empties the shelves at once, even if others share the loader, and then clears the caller's
// pointer. A null pointer is fine.
void SvrAssetManager::Release(std::shared_ptr<SvrAssetManager>& loader) {
  if (loader) loader->Release();
  loader = nullptr;
}

void SvrAssetManager::Unload(std::string_view address) {
  // The lookups take a view, but erase needs the key type before C++23. An address may lie on
  // several shelves, so each is asked.
  const std::string name(address);
  m_Templates.erase(name);
  m_Textures.erase(name);
  m_Sprites.erase(name);
  m_Binaries.erase(name);
  m_Sounds.erase(name);
}

// --- Asking ---

template <class T>
SvrAssetManager::Held<T>& SvrAssetManager::Request(Shelf<T>& shelf, std::string_view address) {
  auto place = shelf.find(address);
  // A string is made only for an address that is new. References to entries outlast the growth of
  // the map, so the result is good until the entry is erased.
  if (place == shelf.end()) place = shelf.try_emplace(std::string(address)).first;
  Held<T>& held = place->second;
  // A fresh entry has status NONE and starts its first load here; a failed one is tried again on
  // every request. Asking while it is under way or complete starts nothing.
  if (const Status status = held.asset.Status(); status == Status::NONE || status == Status::FAILED) {
    held.asset = assets::Load<T>(address);
    // Only sounds need this, since the player keeps clips of its own. On a retry the entry still
    // holds its old notice, so HoldSound returns the same one and nothing is released in between.
    if constexpr (std::is_same_v<T, const SoundClip>) held.notice = HoldSound(address);
  }
  return held;
}

template <class T>
std::shared_ptr<T> SvrAssetManager::Get(const Shelf<T>& shelf, std::string_view address) const {
  const auto place = shelf.find(address);
  // An unknown address gives null, the same as an asset that has not arrived, and is not requested
  // by looking.
  return place == shelf.end() ? nullptr : place->second.asset.Get();
}

template <class T>
SvrAssetManager::Status SvrAssetManager::StatusOf(const Shelf<T>& shelf, std::string_view address) const {
  const auto place = shelf.find(address);
  return place == shelf.end() ? Status::NONE : place->second.asset.Status();
}

// clang-format off
void SvrAssetManager::RequestGameObject(std::string_view address) { Request(m_Templates, address); }
void SvrAssetManager::RequestTexture(std::string_view address) { Request(m_Textures, address); }
void SvrAssetManager::RequestSprite(std::string_view address) { Request(m_Sprites, address); }
void SvrAssetManager::RequestBinary(std::string_view address) { Request(m_Binaries, address); }
void SvrAssetManager::RequestAudio(std::string_view address) { Request(m_Sounds, address); }
TemplatePtr SvrAssetManager::GetGameObject(std::string_view address) const { return Get(m_Templates, address); }
TexturePtr SvrAssetManager::GetTexture(std::string_view address) const { return Get(m_Textures, address); }
PicturePtr SvrAssetManager::GetSprite(std::string_view address) const { return Get(m_Sprites, address); }
SvrAssetManager::BytesPtr SvrAssetManager::GetBinary(std::string_view address) const { return Get(m_Binaries, address); }
SoundClipPtr SvrAssetManager::GetAudio(std::string_view address) const { return Get(m_Sounds, address); }
SeverAsset::Status SvrAssetManager::GetGameObjectStatus(std::string_view address) const { return StatusOf(m_Templates, address); }
SeverAsset::Status SvrAssetManager::GetTextureStatus(std::string_view address) const { return StatusOf(m_Textures, address); }
SeverAsset::Status SvrAssetManager::GetSpriteStatus(std::string_view address) const { return StatusOf(m_Sprites, address); }
SeverAsset::Status SvrAssetManager::GetBinaryStatus(std::string_view address) const { return StatusOf(m_Binaries, address); }
SeverAsset::Status SvrAssetManager::GetAudioStatus(std::string_view address) const { return StatusOf(m_Sounds, address); }
// clang-format on

// --- Asking, and being called ---

template <class T, class Execute>
struct SvrAssetManager::Reservation {
  // Weak, so that a poll left in a group does not keep its loader, and all it holds, alive.
  std::weak_ptr<SvrAssetManager> owner;
  Shelf<T> SvrAssetManager::* shelf;
  std::string address;
  Execute execute;
  SimpleFunc errorFunc;

  bool IsDone() const {
    // Held until the end of the poll, so the loader stays even if a callback drops its last other
    // owner.
    const std::shared_ptr<SvrAssetManager> loader = owner.lock();
    if (!loader) return true;
    // Looked up afresh by address in each poll, as the entry may have been erased since. If it was
    // erased and requested again in between, the poll simply waits for the new one.
    const auto place = (loader.get()->*shelf).find(address);
    if (place == (loader.get()->*shelf).end()) {
      loader->AddErrorAdress(address, "RELEASED");
      return true;
    }
    Held<T>& held = place->second;
    const Status status = held.asset.Status();
    if (status == Status::REQUESTED) return false;
    // Whatever is neither under way nor complete counts as failed. Only this way out calls
    // errorFunc; a loader or an entry that has gone does not.
    if (status != Status::COMPLETE) {
      loader->AddErrorAdress(address, "FAILED");
      errorFunc();
      return true;
    }
    // Set before the callback, which may erase the entry and leave `held` dangling. From now on
    // ReservePicture can hand out this picture within the call.
    held.isDelivered = true;
    const std::shared_ptr<T> asset = held.asset.Get();  // the callback may release everything
    if constexpr (std::is_same_v<T, const std::string>) {
      // Bytes are passed by reference and last only for the call unless copied; other assets come
      // as a shared pointer that the callback may keep.
      execute(*asset);
    } else {
      execute(asset);
    }
    return true;
  }
};

template <class T, class Execute>
D_ReserveLoadFunc SvrAssetManager::Reserve(Shelf<T> SvrAssetManager::* shelf, std::string_view address,
                                           Execute execute, SimpleFunc errorFunc) {
  // The entry must exist before the first poll, which would otherwise take it for released.
  Request(this->*shelf, address);
  using Waiting = Reservation<T, Execute>;
  // The loader has to be owned by a shared_ptr: if it is not, weak_from_this is empty and the
  // first poll ends without calling back. Copies of the returned function share this one
  // reservation.
  std::shared_ptr<const Waiting> waiting(
      new Waiting{weak_from_this(), shelf, std::string(address), std::move(execute), std::move(errorFunc)});
  return [waiting] { return waiting->IsDone(); };
}

D_ReserveLoadFunc SvrAssetManager::ReserveLoadGameObject(std::string_view address,
                                                         D_GameObjectLoader execute) {
  return Reserve(&SvrAssetManager::m_Templates, address, std::move(execute), {});
}

D_ReserveLoadFunc SvrAssetManager::ReserveLoadTexture(std::string_view address, D_TextureLoader execute,
                                                      SimpleFunc errorFunc) {
  return ReservePicture(&SvrAssetManager::m_Textures, address, std::move(execute), std::move(errorFunc));
}

D_ReserveLoadFunc SvrAssetManager::ReserveLoadSprite(std::string_view address, D_SpriteLoader execute,
                                                     SimpleFunc errorFunc) {
  return ReservePicture(&SvrAssetManager::m_Sprites, address, std::move(execute), std::move(errorFunc));
}

D_ReserveLoadFunc SvrAssetManager::ReserveLoadBinary(std::string_view address, D_BinaryLoader execute,
                                                     SimpleFunc errorExecute) {
  return Reserve(&SvrAssetManager::m_Binaries, address, std::move(execute), std::move(errorExecute));
}

D_ReserveLoadFunc SvrAssetManager::ReserveLoadAudio(std::string_view address, D_AudioLoader execute) {
  return Reserve(&SvrAssetManager::m_Sounds, address, std::move(execute), {});
}

D_ReserveLoadFunc SvrAssetManager::ReserveLoadMovie(std::string_view address, std::string filename) {
  // A film that is there already needs no load, and its poll is done the first time it is asked.
  if (m_Mgr->IsExistMovie(filename)) return [] { return true; };
  return ReserveLoadBinary(address,
                           [service = m_Mgr, filename = std::move(filename)](const std::string& film) {
                             const Root* root = Root::Get();
                             if (root && root->m_AllDLMovieErrorFlag) return;
                             // The service is told of the film only once its file has been
                             // written. The poll is done either way, which is why the caller
                             // checks IsExistMovie. The bytes stay on the shelf until Unload or
                             // Release.
                             if (Util::SaveTempFile(filename, film)) service->SaveMovie(filename);
                           });
}

// --- Pictures ---

template <class T, class Execute>
D_ReserveLoadFunc SvrAssetManager::ReservePicture(Shelf<T> SvrAssetManager::* shelf, std::string_view address,
                                                  Execute execute, SimpleFunc errorFunc) {
  const Held<T>& held = Request(this->*shelf, address);
  // The first delivery always waits for a poll, even when the picture is complete. Later ones run
  // `execute` right here, so a row that is filled again shows its icon without a gap.
  if (!held.isDelivered || held.asset.Status() != Status::COMPLETE)
    return Reserve(shelf, address, std::move(execute), std::move(errorFunc));
  execute(held.asset.Get());
  // An empty function tells the group that there is nothing left to ask.
  return {};
}

// The old poll is removed even when the new one is empty. Say a row waits for A and then asks for
// B, which was delivered before: B shows at once, and A, if left in the group, would arrive later
// and cover it. Without a key, loads run side by side.
static void Replace(ReserveFuncGroup& reserve, const ReserveKey& key, D_ReserveLoadFunc poll) {
  if (key.m_Key.empty()) {
    reserve.Add(std::move(poll));
  } else {
    reserve.RemoveKey(key);
    reserve.Add(key, std::move(poll));
  }
}

// A key given by the caller comes first, so loads onto one element under different keys do not
// replace each other.
static ReserveKey KeyFor(const void* element, const ReserveKey& key) {
  return key.m_Key.empty() ? ReserveKey::Of(element) : key;
}

void SvrAssetManager::LoadTexture(Group& reserve, std::string_view address, D_TextureLoader execute,
                                  const Key& key) {
  Replace(reserve, key, ReserveLoadTexture(address, std::move(execute)));
}

void SvrAssetManager::LoadTexture(Group& reserve, std::string_view address, RawImage* image, const Key& key) {
  // A Ref turns null when the element goes, so a late picture is dropped instead of reaching a
  // dead pointer.
  const auto show = [image = Ref<RawImage>(image)](const TexturePtr& texture) {
    if (image) image->SetTexture(texture);
  };
  LoadTexture(reserve, address, show, KeyFor(image, key));
}

void SvrAssetManager::LoadSprite(Group& reserve, std::string_view address, D_SpriteLoader execute,
                                 const Key& key) {
  Replace(reserve, key, ReserveLoadSprite(address, std::move(execute)));
}

void SvrAssetManager::LoadSprite(Group& reserve, std::string_view address, Image* image, const Key& key) {
  const auto show = [image = Ref<Image>(image)](const PicturePtr& picture) {
    if (image) image->SetPicture(picture);
  };
  LoadSprite(reserve, address, show, KeyFor(image, key));
}

void SvrAssetManager::LoadSprite(Group& reserve, std::string_view address, Sprite* sprite, const Key& key) {
  const auto show = [sprite = Ref<Sprite>(sprite)](const PicturePtr& picture) {
    if (sprite) sprite->SetPicture(picture);
  };
  LoadSprite(reserve, address, show, KeyFor(sprite, key));
}

void SvrAssetManager::LoadSpriteRaw(Group& reserve, std::string_view address, RawImage* image,
                                    const Key& key) {
  // A RawImage takes a texture, so only that part of the picture is handed on. The asset still
  // lies on the sprite shelf: GetSprite finds it, GetTexture does not.
  const auto show = [image = Ref<RawImage>(image)](const PicturePtr& picture) {
    if (image) image->SetTexture(picture->texture);
  };
  LoadSprite(reserve, address, show, KeyFor(image, key));
}

// --- What has failed; the download window ---

void SvrAssetManager::AddErrorAdress(std::string_view address, std::string_view reason) {
  // Lists ask for what is missing in every frame.
  if (std::ranges::find(m_ErrorAddress, address) != m_ErrorAddress.end()) return;
  Util::Err(Format("{0} : {1}", address, reason));
  // The entry stays until ErrorAddressClear or Release, even if a retry succeeds. Until then
  // ErrorAny is true and further failures of this address are not logged.
  m_ErrorAddress.emplace_back(address);
}

Step SvrAssetManager::WaitDownloadWindow() {
  const ServerAssetManager& service = *ServerAssetManager::Get();
  const DownloadWindow window;
  for (bool isRunning = true; isRunning;) {
    // Read before showing, so the window is drawn once more after the work has ended and can show
    // the final state for a frame. With nothing under way it still appears for that one frame.
    isRunning = service.IsRunning();
    window.Show(service);
    co_await NextFrame();
  }
}

}  // namespace game
