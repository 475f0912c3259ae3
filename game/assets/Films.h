// Films with a label of their own, which play from a temporary file: those of cards, draws and the menus of
// stories and quests. Every screen can do without, so nobody is told and nothing ends when one cannot be had.
//
//   if (!co_await FetchFilm(OwnLoader(), film)) ...show the still...
//   player->SetFile(Util::TempFilePath(film.name));
#pragma once

#include <memory>
#include <string>

#include "engine/base/Step.h"

namespace game {

class SvrAssetManager;
namespace ConstText {
struct DialogText;
}

struct FilmFile {
  std::string label, address;
  std::string name = address + ".mp4";
};

// From the server to the file; at once when it lies there. Who shows several films and has lost one already
// is no longer patient: a server that is silent for a moment is then given up.
engine::StepOf<bool> FetchFilm(std::shared_ptr<SvrAssetManager> loader, FilmFile film, bool isPatient = true);
ConstText::DialogText WhyMissing(const FilmFile& film);  // for a player who has to hear of it
// For a damaged one: the next fetch asks the server.
void DiscardFilm(SvrAssetManager& loader, const FilmFile& film);

// As loud as the player wants music.
float FilmVolume();

// Like ServerAssetManager::ShortLoad, but beside any other download, and without a word when it gives up.
// False: something is missing.
engine::StepOf<bool> QuietLoad(std::string label, bool isPatient = true);

}  // namespace game
