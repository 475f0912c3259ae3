/*
 * Shows a birthday greeting and fades the date in over it. SetDateImage has to come before
 * FadeInDate, as it picks the pictures and makes them transparent.
 */
#include "game/mission/login/BirthdayCard.h"

#include "engine/base/Clock.h"
#include "game/ui/ImageControl.h"

namespace game {
namespace {

// A full fade takes a third of a second.
constexpr float FADE_SPEED = 3;  // of the alpha, a second

void ShowUnseen(Image& image, int number) {
  // Months and days count from 1, the pictures from 0.
  image.GetNode()->Get<ImageControl>()->Change(number - 1);
  image.SetAlpha(0);
}

Step FadeIn(Ref<Image> image, BoolFunc isSkipped) {
  for (float alpha = 0; alpha < 1 && !isSkipped(); alpha += FADE_SPEED * clock::FrameSeconds()) {
    image->SetAlpha(alpha);
    co_await NextFrame();
  }
  // The loop can stop short of 1, by a skip or by the last frame's step, so the end is set
  // outright.
  image->SetAlpha(1);
}

}  // namespace

BirthdayCard::BirthdayCard(Node* pattern, Node* flags, Node* card)
    : m_Layers{pattern, flags, card},
      m_MonthImage(card->Need<Image>("month")),
      m_DayImage(card->Need<Image>("day")),
      m_Happy(card->Need<SkeletonGraphic>("Birthday")) {}

void BirthdayCard::SetActive(bool isActive) const {
  for (const Ref<Node>& layer : m_Layers) layer->SetActive(isActive);
}

void BirthdayCard::SetDateImage(int birthday) const {
  // 1225 gives month 12 and day 25.
  ShowUnseen(*m_MonthImage, birthday / 100);
  ShowUnseen(*m_DayImage, birthday % 100);
}

void BirthdayCard::Rewind() const {
  m_Happy->Set(0, "spi_start", false);
  m_Happy->SetTimeScale(0);
  m_Happy->Advance(0);
}

void BirthdayCard::Play() const {
  Rewind();
  m_Happy->SetTimeScale(1);
}

bool BirthdayCard::HasEnded() const {
  // With no greeting on the track there is nothing to wait for, so that counts as ended.
  const SkeletonEntryPtr greeting = m_Happy->Current(0);
  return !greeting || greeting->HasEnded();
}

Step BirthdayCard::FadeInDate(BoolFunc isSkipped) {
  co_await FadeIn(m_DayImage, isSkipped);
  co_await FadeIn(m_MonthImage, isSkipped);
}

}  // namespace game
