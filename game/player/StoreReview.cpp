/*
 * Puts the store's review prompt behind an exchange with the server, whose shape depends on two
 * Tutorial switches. A failed call ends the request through the caller's callback, while a type
 * that is not due ends it silently.
 */
#include "game/player/StoreReview.h"

#include "game/player/ScreenCalls.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

using Util::StoreReviewType;

// The effect goes off before the result is read, so a failed call does not leave it on.
StepOf<bool> Connect(Step call) {
  ScreenCalls::Get().SetConnectingEffect(true);
  co_await std::move(call);
  ScreenCalls::Get().SetConnectingEffect(false);
  co_return DBConnect::Get()->IsCompleted();
}

Step SendTime(StoreReviewType type) {
  return DBConnect::Get()->SendReviewInfo(Util::SvrDate().GetUnixTime(), static_cast<int>(type));
}

}  // namespace

Step Util::RequestStoreReview(StoreReviewType type, SimpleFunc connectErrorFunc) {
  const auto fail = [connectErrorFunc] {
    if (connectErrorFunc) connectErrorFunc();
  };
  if (Tutorial::SealNewStoreReview()) {
    // An older server only keeps the time, or nothing.
    if (!Tutorial::SealSaveReviewDate() && !co_await Connect(SendTime(type))) co_return fail();
  } else if (type != StoreReviewType::NONE) {
    UserData* user = UserData::Get();
    // Asked before any call, so a type already used costs no connection.
    if (user->IsCalledStoreReviewType(type)) co_return;
    if (!co_await Connect(DBConnect::Get()->GetReviewInfo())) co_return fail();
    user->LoadStoreReviewInfoDB(DBConnect::Get()->m_ResponseJson);
    if (!user->IsCallableStoreReviewType(type)) co_return;
    // Marked only after the fresh server info has allowed this type.
    user->AddCalledStoreReviewType(type);
    if (!co_await Connect(SendTime(type))) co_return fail();
  }
  co_await ScreenCalls::Get().RequestReview();
}

}  // namespace game
