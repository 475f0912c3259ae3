/*
 * Asks whether all data should be downloaded now and, after a yes, runs the download and reports
 * how it ended. The answer and the outcome come back through lambdas that set local flags, read
 * after each awaited step.
 */
#include "game/title/StartDLCheck.h"

#include "game/frame/Root.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"

namespace game {

Step StartDLCheck::Drive() {
  bool accepted = false;
  const Lines lines = {STR_TABLE::DWNLD_TXT_ALL_LINE01(), STR_TABLE::DWNLD_TXT_ALL_LINE02(),
                       STR_TABLE::DWNLD_TXT_ALL_LINE03(), STR_TABLE::DWNLD_TXT_ALL_LINE04(),
                       STR_TABLE::DWNLD_TXT_ALL_LINE05()};
  co_await YesNoDialogStep(
      DialogText(STR_TABLE::DWNLD_HEADER_ALL(), lines), [&accepted] { accepted = true; },
      STR_TABLE::SYS_TXT_YES(), STR_TABLE::SYS_TXT_NO());
  if (!accepted) co_return;

  // With neither flag set the step ends without a message; `done` takes precedence over `nothing`.
  bool done = false, nothing = false;
  co_await DownloadAllAsset([&done] { done = true; }, [&nothing] { nothing = true; });
  if (done) {
    co_await Root::Get()->FadeIn();
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_SUCCESS(), STR_TABLE::TTLMENU_COMPLETE_DOWNLOAD());
  } else if (nothing) {
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::TTLMENU_CONTENT_DOWNLOAD());
  }
}

ENGINE_COMPONENT(StartDLCheck);

}  // namespace game
