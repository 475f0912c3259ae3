"""The skeletons that reveal a card (sample/art/storyboard.md), below Skeleton/Reveal.

A card is up to four of them, one before the other, which move alike. Their set-up pose is the one in which they rest.
"""

from dataclasses import dataclass
from typing import Iterator

from job import Job
from puppets import WHITE, WHOLE_SCREEN, Puppet, bone, centre, event, fade, slot

ART = "art/draw/{}".format
STAR = "uioTool/GachaEffect/star_img/parts_chara_star_{}".format
STARS, STAR_STEP = 7, 54
NIGHT, IVORY = "#0A1030", "#FFF6DC"
HIDDEN = "#FFFFFF00"
BREATH = 3.6


@dataclass(frozen=True)
class Card:
    name: str
    is_best: bool
    is_new: bool
    figure: float
    """When the figure steps forward, in seconds."""
    seconds: float

    def finish(self, puppet: Puppet, *keys: str, rest: tuple = ()) -> Puppet:
        for motion in ("spi_start", "spi_spine"):
            puppet.motion(motion, *([] if self.is_best else [TURN_OVER]), *keys, seconds=self.seconds)
        puppet.motion("spi_loop", *rest, seconds=BREATH)
        return puppet

    def entrance(self, name: str) -> list:
        if not self.is_best:
            return []
        start = self.figure
        return [bone(name, scale=f"0 0.94, {start} 0.94, {start + 0.4} 1 out-back")]

    def events(self) -> list:
        rarity = "spi_60-00-02_gacha_rarity" if self.is_new else "spi_31-02-04_kakusei_rarity"
        found = [event(self.figure + 0.3, rarity), event(self.figure + 0.45, "spi_31-02-04_kakusei_name")]
        if not self.is_new:
            found += [event(self.figure + 0.5, "star_start"), event(self.figure + 0.9, "spi_31-02-04_kakusei_star")]
        return found


TURN_OVER = bone("root", scale="0 0.02 0.8, 0.25 0.9 0.9 out, 0.45 1 1 out")
CARDS = (Card("N", False, True, 0.15, 1.3), Card("KakuseiN", False, False, 0.15, 1.4),
         Card("SSR", True, True, 1.0, 2.4), Card("KakuseiSSR", True, False, 0.5, 1.8))


def breathing(*names: str) -> tuple:
    return tuple(bone(name, at=f"0 0 0, {BREATH / 2} 0 -4, {BREATH} 0 0", ease="sine") for name in names)


def back(card: Card) -> Puppet:
    puppet = Puppet()
    if not card.is_best:
        puppet.place("putpos_BG")
        puppet.place("putpos_card_waku_xx")
        return card.finish(puppet)
    lit = card.figure
    puppet.place("putpos_still_bg")
    puppet.part("mount", ART("mount"), (1334, 750))
    puppet.part("dark", WHITE, WHOLE_SCREEN, color=HIDDEN)
    puppet.part("light", ART("halo"), (1200, 1200), blend="add", color=HIDDEN)
    puppet.joint("sign", at=centre(905, 64, 0, 0))
    puppet.part("glow", ART("halo"), (260, 260), "sign", blend="add", color="#FFC95C")
    puppet.part("fermata", ART("fermata"), (136, 85), "sign")
    return card.finish(
        puppet, slot("dark", color=fade(f"0 1, {lit * 0.3} 1, {lit} 0.2, {lit + 0.2} 0", NIGHT)),
        bone("sign", at=f"0 -238 -311, {lit * 0.3} -238 -311, {lit * 0.8} 0 0 in-out", scale=f"0 0, {lit * 0.25} 2 out-back, {lit * 0.8} 1"),
        bone("putpos_still_bg", scale=f"0 1.15, {lit} 1 out"),
        slot("light", color=fade(f"0 0, {lit * 0.6} 0, {lit} 1 in-quad, {lit + 0.7} 0", "#FFD98A")),
        rest=(bone("glow", scale=f"0 1, {BREATH / 2} 1.25, {BREATH} 1", ease="sine"),))


def main(card: Card) -> Puppet:
    puppet = Puppet()
    layers = ["putpos_still_chara", "putpos_still_chara_front", "putpos_card_eff"] if card.is_best else ["putpos_still"]
    keys = card.entrance(layers[0])
    for name in layers:
        puppet.place(name)
        if card.is_best:
            keys.append(slot(name, color=fade(f"0 0, {card.figure} 0, {card.figure + 0.05} 1")))
    return card.finish(puppet, *keys, *card.events(), rest=breathing(layers[0]))


def mask(card: Card) -> Puppet:
    """The figure as a shape of light, before it has colours."""
    name = "putpos_still_chara_w" if card.is_best else "putpos_still_w" if card.is_new else "card_0011000_chara_w"
    puppet = Puppet()
    puppet.place(name, color=HIDDEN)
    start = card.figure
    shine = f"0 0, {start * 0.6} 0, {start} 1 in-quad" if card.is_best else f"0 1, {start} 1"
    return card.finish(puppet, *card.entrance(name), slot(name, color=fade(f"{shine}, {start + 0.4} 0")))


def front(card: Card, has_events: bool = False) -> Puppet:
    """A picture of one layer has no main skeleton but this."""
    puppet = Puppet()
    start = card.figure
    puppet.part("sweep", ART("sweep"), (420, 1300), turn=-20, blend="add", color=HIDDEN)
    keys = [bone("sweep", at=f"0 -900 0, {start + 0.25} -900 0, {start + 0.8} 900 0"),
            slot("sweep", color=fade(f"0 0, {start + 0.25} 0, {start + 0.5} 0.45, {start + 0.8} 0", "#FFD9A0"))]
    if not card.is_best:
        return card.finish(puppet, *keys)
    puppet.part("shade", ART("foot"), (1334, 220), at=(0, -265), color=NIGHT)
    puppet.part("go-on", ART("go-on"), (160, 36), at=(545, -322), color=HIDDEN)
    puppet.part("burst", WHITE, WHOLE_SCREEN, color=HIDDEN)
    keys.append(slot("burst", color=fade(f"0 0, {start - 0.05} 0, {start + 0.03} 0.7, {start + 0.25} 0", IVORY)))
    hint = slot("go-on", color=fade(f"0 0.4, {BREATH / 2} 1, {BREATH} 0.4"), ease="sine")
    return card.finish(puppet, *keys, *(card.events() if has_events else []), rest=(hint,))


def rarity(is_new: bool) -> Puppet:
    ground, plate = (("putpos_parts_gacha_zokubg2", "parts_gacha_rea_ptn_ssr") if is_new
                     else ("putpos_parts_gacha_zokubg", "putpos_parts_gacha_rea_ptn"))
    puppet = Puppet()
    puppet.place(ground, blend="add", color=HIDDEN)
    puppet.place(plate, at=centre(150, 610, 470, 106))
    puppet.place("parts_gacha_rea", at=centre(36, 560, 176, 176))
    keys = [slot(ground, color=fade("0 0, 0.08 0.35, 0.5 0")), bone(ground, scale="0 1, 0.5 1.2"),
            bone(plate, at="0 -120 0, 0.25 0 0 out"), slot(plate, color=fade("0 0, 0.2 1")),
            bone("parts_gacha_rea", at="0 0 8, 0.2 0 0 out", scale="0 1.7, 0.2 1 out"),
            slot("parts_gacha_rea", color=fade("0 0, 0.1 1"))]
    if is_new:
        puppet.part("stamp", ART("stamp"), (104, 104), at=centre(676, 640, 0, 0), turn=12)
        keys += [bone("stamp", scale="0 1.6, 0.5 1.6, 0.7 1 in"), slot("stamp", color=fade("0 0, 0.5 0, 0.62 1")),
                 bone("root", at="0 0 0, 0.7 0 0, 0.74 0 -3, 0.8 0 0")]
    puppet.motion("spi_start", *keys)
    puppet.motion("spi_loop", seconds=1)
    return puppet


def name_plate() -> Puppet:
    puppet = Puppet()
    puppet.place("putpos_txt_charaname", at=centre(280, 690, 0, 0), scale=(0.6, 0.6))
    puppet.place("putpos_symbol_rei", at=centre(578 + 30, 663, 0, 0), scale=(0.45, 0.45))  # the game moves it left
    puppet.place("putpos_txt_cardname", at=centre(386, 646, 0, 0))
    names = ("putpos_txt_charaname", "putpos_symbol_rei", "putpos_txt_cardname")
    puppet.motion("spi_start", bone("root", at="0 -24 0, 0.3 0 0 out"), *[slot(name, color=fade("0 0, 0.25 1")) for name in names])
    puppet.motion("spi_loop", seconds=1)
    return puppet


def star_base() -> Puppet:
    """All stars; a number behind a motion's name says how many of them shine."""
    puppet = Puppet()
    puppet.part("ground", ART("halo"), (640, 150), at=(STAR_STEP * 3, 0), color=NIGHT)
    for index in range(STARS):
        for kind in (0, 1):
            puppet.part(f"star{index}-{kind}", STAR(kind), (52, 52), at=(STAR_STEP * index, 0))
    for count in range(STARS + 1):
        lit = [slot(f"star{index}-1", color=fade(f"0 {int(index < count)}")) for index in range(STARS)]
        puppet.motion(f"spi_start{count or ''}", *lit, bone("root", scale="0 1 0, 0.2 1 1 out-back"))
        puppet.motion(f"spi_loop{count or ''}", *lit, bone("root", scale="0 1"), seconds=1)
    return puppet


def star() -> Puppet:
    puppet = Puppet()
    puppet.part("glow", ART("halo"), (120, 120), blend="add", color="#FFC95C")
    puppet.part("star", STAR(1), (52, 52))
    puppet.part("glint", ART("rays-8"), (160, 160), blend="add", color=HIDDEN)
    puppet.motion("spi_start", bone("star", scale="0 3, 0.25 1 in", turn="0 90, 0.25 0"), bone("glow", scale="0 0, 0.25 0, 0.35 2 out, 0.6 1"),
                  slot("glint", color=fade("0 0, 0.22 0, 0.28 1, 0.6 0")), bone("glint", turn="0 0, 0.6 45"))
    puppet.motion("spi_loop", bone("glow", scale="0 1, 0.6 0.7, 1.2 1", ease="sine"))
    return puppet


def wipe() -> Puppet:
    """A ticket flies up and fills the screen. Before a film it is the night, which thins while the sentence stands."""
    puppet = Puppet()
    puppet.part("ticket", ART("ticket"), (400, 220), color=HIDDEN)
    puppet.part("cover", WHITE, WHOLE_SCREEN, color=HIDDEN)
    puppet.part("fermata", ART("fermata"), (96, 60), at=(0, 190), color=HIDDEN)
    flight = bone("ticket", at="0 0 -120, 0.25 0 40 out, 0.6 0 0", turn="0 -200, 0.3 -10 out, 0.6 0", scale="0 0.1, 0.25 0.6 out, 0.6 8 in")

    def veil(points: str, colour: str = NIGHT) -> str:
        return slot("cover", color=fade(points, colour))

    def sign(points: str) -> str:
        return slot("fermata", color=fade(points))

    gone = "0 1, 0.6 1, 0.62 0"
    puppet.motion("00_00_movie_start", flight, slot("ticket", color=fade(gone, "#8C86F0")), veil("0 0, 0.45 0, 0.6 1"),
                  sign("0 0, 0.6 0, 0.9 1"))
    puppet.motion("00_01_movie_loop", veil("0 0.62"), sign("0 1, 1.5 0.6, 3 1"))
    puppet.motion("00_02_movie", veil("0 0.62, 0.5 0.62, 1.5 0"), sign("0 1, 0.8 0"), seconds=2)
    puppet.motion("00_03_movie_end", veil("0 0.62, 0.6 1"), sign("0 1, 0.5 0"))
    puppet.motion("01_00_nomal_start", flight, slot("ticket", color=fade(gone)), veil("0 0, 0.45 0, 0.6 1", IVORY))
    puppet.motion("01_01_nomal_loop", veil("0 1", IVORY), seconds=1)
    return puppet


def jobs() -> Iterator[Job]:
    for card in CARDS:
        for layer, make in (("", main), ("Back", back), ("Front", front), ("Mask", mask)):
            yield make(card).job(f"Reveal/{card.name}{layer}")
        if card.is_best:
            yield front(card, has_events=True).job(f"Reveal/{card.name}One")
    for name, puppet in (("Rarity", rarity(True)), ("KakuseiRarity", rarity(False)), ("Name", name_plate()),
                         ("StarBase", star_base()), ("Star", star()), ("Wipe", wipe())):
        yield puppet.job(f"Reveal/{name}")
