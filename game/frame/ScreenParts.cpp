/*
 * Wraps server calls in awaitable steps for screens and plays their effects, which are silently
 * dropped when there is no Sound.
 */
#include "game/frame/ScreenParts.h"

#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/server/DBConnect.h"

namespace game {

StepOf<JSON2Object> Checked(Step call) {
  co_await std::move(call);
  DBConnect* connect = DBConnect::Get();
  // Checked after the wait, because result and reply live in the shared DBConnect.
  if (!connect->IsCompleted()) co_await SceneBase::m_CurrentScene->ConnectErrorDialogStep(connect);
  co_return connect->m_ResponseJson;
}

Step Connecting(Step call) {
  Root::Get()->SetConnectingEffect(true);
  co_await std::move(call);
  Root::Get()->SetConnectingEffect(false);
}

void PlaySe(std::string_view effect) {
  if (Sound* sound = Sound::Get()) sound->PlaySe(effect);
}

}  // namespace game
