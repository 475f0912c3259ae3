/*
 * Reads the options, finds the project's folder, guards the folder of saves and gives the device
 * an account from the world. Become joins two of the steps: it starts the world in a named state,
 * then GiveAccount writes that player's show_id, uuid and key to the device. SaveLock creates the
 * folder it locks, and TakeOverPlayers does nothing once that folder exists, so the taking over
 * has to come first.
 */
#include "sample/server/Launch.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "game/util/GameFiles.h"
#include "game/util/JSON2.h"
#include "sample/server/Calls.h"

namespace sample {

namespace fs = std::filesystem;
using namespace engine;

const char USAGE[] = R"(Usage: ./play [OPTION]...

  --start NAME  plays another player, anew each time and apart from your own save:
                  new     has never played
                  step-N  stands at step N of the first run: 0, 10, 100, 310, 320, 402, 501, 601, 710,
                          900, 950, 990, 1020, 1110, 1300, 1610, 1620, 1720, 1730, 1801, 1900 or 2000
                  done    has finished the first run
                  rich    owns every card and has cleared every quest
                  edge    has no LP, too few jewels and a full bag
  --testers     opens the debug tools
  --showroom    shows what the engine can do, instead of the game
  --help        prints this
)";

std::optional<Wishes> ReadWishes(std::span<const std::string_view> words) {
  Wishes wishes;
  for (std::size_t i = 0; i < words.size(); ++i) {
    // The next word is taken as the name whatever it looks like, even "--testers". Without a next
    // word, or with an empty one, the option counts as unknown.
    if (words[i] == "--start" && i + 1 < words.size() && !words[i + 1].empty()) {
      wishes.start = words[++i];
    } else if (words[i] == "--testers") {
      wishes.testers = true;
    } else if (words[i] == "--showroom") {
      wishes.showroom = true;
    } else if (words[i] == "--help" || words[i] == "-h") {
      wishes.help = true;
    } else {
      return std::nullopt;
    }
  }
  return wishes;
}

std::optional<std::string> FindProject() {
  std::error_code error;
  for (fs::path folder : {fs::read_symlink("/proc/self/exe", error).parent_path(), fs::current_path(error)}) {
    // Climbs from /a/b to /a and stops before the root, which is not searched. If the link cannot
    // be read, the path is empty and the search goes on from the current folder.
    for (; folder.has_relative_path(); folder = folder.parent_path()) {
      if (fs::is_directory(folder / "sample/tables", error)) return folder.string();
    }
  }
  return std::nullopt;
}

SaveLock::SaveLock(const std::string& folder) {
  std::error_code ignored;
  fs::create_directories(folder, ignored);
  // The lock belongs to the open file, so a child program that inherited it could hold the folder
  // after this one has ended; O_CLOEXEC prevents that.
  m_File = open((fs::path(folder) / "playing.lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
  // Only EWOULDBLOCK means that another holds the lock. Where locking fails for a different
  // reason, the folder does not count as taken.
  m_IsTaken = m_File >= 0 && flock(m_File, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
  m_CanSave = m_File >= 0 && access(folder.c_str(), W_OK | X_OK) == 0;
}

SaveLock::~SaveLock() {
  if (m_File >= 0) close(m_File);
}

void TakeOverPlayers(const std::string& former, const std::string& folder) {
  std::error_code error;
  if (fs::exists(folder, error) || !fs::is_directory(former, error)) return;
  // Under another name first: half a copy must not pass for the whole at the next start.
  const std::string beside = folder + ".new";
  // Clears what an interrupted copy may have left; the rename below then makes the complete folder
  // appear in one step.
  fs::remove_all(beside, error);
  fs::copy(former, beside, error);
  if (!error) fs::rename(beside, folder, error);
  if (error) LogError("The players in {0} could not be taken over: {1}", former, error.message());
}

void ResetDevice() {
  // Without this mark the game takes the downloads for those of an older one and throws them away.
  const std::optional<std::string> mark = game::Util::LoadGameFile(game::Util::CURRENT_BUILD_MARK);
  std::error_code ignored;
  const std::string home = files::Home();
  for (const std::string& name : files::FilesIn(home)) fs::remove(home + name, ignored);
  for (const std::string& name : files::FoldersIn(home)) {
    if (home + name + "/" != files::AssetFolder()) fs::remove_all(home + name, ignored);
  }
  if (mark) game::Util::SaveGameFile(game::Util::CURRENT_BUILD_MARK, *mark);
}

bool Become(World& world, const std::string& start) {
  return world.Start(start) && GiveAccount(world);
}

bool GiveAccount(World& world) {
  // After the start "new" there is no player, hence no account to write, and that counts as
  // success.
  if (world.AllPlayers().All().empty()) return true;
  const Player& player = *world.AllPlayers().All().begin()->second;
  game::JSON2Object account;
  account.putString("show_id", player.show_id);
  account.putString("uuid", player.uuid);
  account.putString("key", player.key);
  return game::Util::SavePersistentFile(account.ToString(game::JSON2Style::SERVER));
}

}  // namespace sample
