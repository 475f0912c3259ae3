"""The skeletons of the bus that brings the cards of a draw (sample/art/storyboard.md), below Skeleton/Draw.

It is seen in three shots: from the side through the towns, from the stop as it arrives, and close at its door. Every
motion says which shot is on, since a tap may lead from any moment of the drive to the door.
"""

import math
from dataclasses import dataclass
from typing import Iterator

from draw_pictures import ARRIVING_BUS, COAT, STOP, WIDE
from job import Job
from puppets import WHITE, WHOLE_SCREEN, Puppet, bone, centre, event, fade, slot

ART = "art/draw/{}".format
TOWN = 1334
ROAD = -270
"""Where the wheels stand."""
PULLED = 350
LEAP, BRAKE, DOOR = 0.5, 1.5, 0.9
"""Seconds."""
DOORS = ("spi_chara_one", "spi_chara_ten")
DOORSTEP = (0, -195)


@dataclass(frozen=True)
class Bus:
    towns: int
    first_town: int
    """The number of its slots."""
    drive: float
    windows: str
    light: str
    rays: str = None
    trails: int = 0


BUSES = (Bus(4, 0, 2.4, "plain", "#FFE2A8"),
         Bus(6, 0, 3.0, "amber", "#FFB44E", "rays-4"),
         Bus(9, 1, 3.8, "night", "#FFF0D0", "rays-8", 1),
         Bus(9, 1, 3.8, "night", "#FFC4EC", "rays-8", 3))


def shot(name: str) -> list:
    return [bone(one, scale="0 1" if one == name else "0 0") for one in ("side", "stop", "door")]


def staged() -> Puppet:
    puppet = Puppet()
    for name in ("side", "stop", "door"):
        puppet.joint(name)
    return puppet


def back(bus: Bus) -> Puppet:
    puppet = staged()
    puppet.joint("road", "side")
    dusk = {"color": "#9C9CDC"}
    puppet.place("putpos_livebg_sky_00_000_00_00", "road", color="#5A5CB0")
    puppet.place("putpos_livebg_top_01_016_00_00", "road", (0, 120), **dusk)
    # Long phones look out beyond it on the right.
    puppet.place("putpos_livebg_sky_00_000_00_00@R", "road", (TOWN, 0), color="#5A5CB0")
    puppet.place("putpos_livebg_top_01_016_00_00@R", "road", (TOWN, 120), **dusk)
    for side, x in (("L", 0), ("R", TOWN)):
        puppet.place(f"putpos_livebg_bot_002_00@{side}", "road", (x, -188), **dusk)
    towns = [(f"{bus.first_town + index:02}", -TOWN * (index + 1)) for index in range(bus.towns)]
    # It ends where the last town also fills the left of a long phone.
    end = TOWN * bus.towns + WIDE[0]
    seconds_a_pixel = (bus.drive - 0.6) / (end - 1400)
    appearing = []
    for index, (number, x) in enumerate(towns):
        places = [(f"putpos_livebg_sky_00_000_00_00@{number}", (x, 0), None),
                  (f"putpos_livebg_top_01_001_00_00@{number}", (x, 120), None),
                  (f"putpos_livebg_bot_000_00@L{number}", (x - TOWN / 4, -188), (0.501, 1)),
                  (f"putpos_livebg_bot_000_00@R{number}", (x + TOWN / 4, -188), (0.501, 1))]
        # Each town shows just before it is reached, so that their pictures do not all go to the graphics card at once.
        near = 0.4 + max(TOWN * index - 1400, 0) * seconds_a_pixel
        for name, at, scale in places:
            puppet.place(name, "road", at, scale, color="#FFFFFF00" if index else None)
            appearing += [slot(name, color=fade(f"0 0, {near:.2f} 1 hold"))] if index else []
    for number, x in towns:
        puppet.place(f"putpos_parts_tsunagi@{number}", "road", (x + TOWN / 2, 0))
    puppet.part("quay", ART("quay"), WIDE[2:], "stop")

    for name in ("spi_idle", "spi_pull_back"):
        puppet.motion(name, *shot("side"), seconds=1)
    puppet.motion("spi_pull", *shot("side"), bone("road", at=f"0 0 0, {LEAP} 300 0 in-quad"))
    puppet.motion("spi_start", *shot("side"), *appearing,
                  bone("road", at=f"0 300 0, 0.6 1400 0, {bus.drive} {end} 0"))
    puppet.motion("spi_end", *shot("stop"), bone("quay", scale=f"0 1.12, {BRAKE} 1 out"))
    for name in DOORS:
        puppet.motion(name, *shot("door"), seconds=DOOR)
    return puppet


def side_view(puppet: Puppet, bus: Bus) -> None:
    """The finger moves get_position_bus; motions move what hangs on it."""
    puppet.joint("get_position_bus", "side")
    puppet.joint("chassis", "get_position_bus", (-60, ROAD))
    puppet.part("shadow", ART("halo"), (1300, 90), "chassis", color="#050920E0")
    for index in range(bus.trails):
        puppet.part(f"trail{index}", ART("staff"), (900, 200), "chassis", (360, 130 + 60 * index), (450, 0),
                    turn=9 * index, blend="add", color="#FFFFFF00")
    puppet.part("body", ART("body"), (800, 380), "chassis", offset=(0, 190))
    if bus.windows != "plain":
        puppet.part("amber", ART("window-amber"), (88, 98), "body", (212, 205))
    if bus.windows == "night":
        puppet.part("night", ART("window-night"), (88, 98), "body", (16, 205))
    for name, x in (("tire_LL_F_02", -72), ("tire_RR_F_02", 264)):
        puppet.part(name, ART("wheel"), (104, 104), "chassis", (x, 50))
    lamp = {"parent": "body", "at": (-376, 94), "blend": "add"}
    puppet.part("beam", ART("beam"), (560, 240), offset=(-280, 0), color=bus.light + "40", **lamp)
    puppet.part("lamp", ART("halo"), (240, 240), color=bus.light, **lamp)
    puppet.part("glint", ART(bus.rays or "halo"), (300, 300) if bus.rays else (90, 90), color=bus.light, **lamp)


def stop_view(puppet: Puppet, bus: Bus) -> None:
    vanishing_point = (560, -150)
    puppet.joint("coming", "stop", vanishing_point)

    def seen(x: float, y: float) -> tuple:
        return x - vanishing_point[0], y - vanishing_point[1]

    puppet.part("arriving", ART(f"arriving-{bus.windows}"), ARRIVING_BUS[2:], "coming", seen(*centre(*ARRIVING_BUS)))
    for name, x, y, size in (("near", 560, 531, 1), ("far", 335, 524, 0.75)):
        lamp = {"parent": "coming", "at": seen(*centre(x, y, 0, 0)), "blend": "add", "color": bus.light}
        puppet.part(f"{name}-halo", ART("halo"), (340 * size, 340 * size), **lamp)
        if bus.rays:
            puppet.part(f"{name}-rays", ART(bus.rays), (520 * size, 520 * size), turn=8, **lamp)
    puppet.part("waiting", ART("waiting"), STOP[2:], "stop", centre(*STOP))


def door_view(puppet: Puppet) -> None:
    puppet.part("flank", ART("flank"), WIDE[2:], "door")
    for name, side in (("left", 1), ("right", -1)):
        puppet.part(name, ART("leaf"), (160, 474), "door", (-159 * side, 45), (80, 0), (side, 1))


def driving_keys(bus: Bus) -> list:
    bumps = ", ".join(f"{index * 0.1:.1f} 0 {4 * (index % 2)}" for index in range(int(bus.drive * 10)))
    end = bus.drive
    keys = [bone("body", at=bumps),
            bone("chassis", at=f"0 -120 0, {end / 2} 150 0 sine, {end - 0.5} 60 0 sine, {end} -900 0 in",
                 turn=f"0 -2, 0.4 0, {end - 0.5} 0, {end} -2"),
            slot("beam", color=fade("0 0.7", bus.light)), bone("glint", turn=f"0 0, {end} 180")]
    keys += [bone(tire, turn=f"0 500, {end} {500 + end * 1250}") for tire in ("tire_LL_F_02", "tire_RR_F_02")]
    keys += [slot(f"trail{index}", color=fade("0 0, 0.6 1")) for index in range(bus.trails)]
    return keys


def body(bus: Bus) -> Puppet:
    puppet = staged()
    above = "root"
    for name in ("camera", "M", "putpos_spi_gacya_01", "BUS_TOP"):
        puppet.joint(name, above)
        above = name
    # The game moves the second one to the right, onto the near lamp.
    for name, at in (("022", (-700, 60)), ("023", (-317, -156)), ("024", (0, 40))):
        puppet.joint(f"putpos_ef_sy_{name}", above, at)
    side_view(puppet, bus)
    stop_view(puppet, bus)
    door_view(puppet)

    puppet.motion("spi_idle", *shot("side"), bone("body", at="0 0 0, 0.2 0 2, 0.4 0 0", scale="0 1", ease="sine"),
                  bone("lamp", scale="0 0.8, 0.2 0.86, 0.4 0.8"), slot("beam", color=fade("0 0.25", bus.light)))
    puppet.motion("spi_pull_back", *shot("side"), bone("body", at="0 0 -5, 0.07 1 -8, 0.14 0 -5", scale="0 1.01 0.96"),
                  bone("lamp", scale="0 1.4, 0.07 1.6, 0.14 1.4"), slot("beam", color=fade("0 0.6", bus.light)))
    puppet.motion("spi_pull", *shot("side"),
                  bone("chassis", at=f"0 {PULLED} 0, 0.25 40 26, {LEAP} -120 0 out", turn=f"0 0, 0.15 -6 out, {LEAP} -2"),
                  bone("body", scale="0 1.01 0.96, 0.2 1 out-back"), bone("lamp", scale=f"0 1.6, 0.1 4 out, {LEAP} 1"),
                  *[bone(tire, turn=f"0 0, {LEAP} 500") for tire in ("tire_LL_F_02", "tire_RR_F_02")])
    puppet.motion("spi_start", *shot("side"), *driving_keys(bus), event(0.05, "on_bus_speed_effect"),
                  event(0.3, "on_ef_sy_022"),
                  event(0.65, "off_bus_charge_effect"),  # not before: it would cut off the sound of the start
                  event(bus.drive - 0.3, "off_bus_speed_effect"))
    puppet.motion("spi_end", *shot("stop"),
                  bone("coming", scale="0 0.25, 0.7 1 out", turn="0 0, 0.55 0, 0.75 2 out, 1.1 0 out-back"),
                  bone("waiting", at="0 -120 0, 0.6 0 0 out"), event(0.02, "off_putpos_ef_sy_022"),
                  event(0.5, "on_bus_run_end_anim"), event(0.55, "off_bus_run_end_anim"),
                  event(0.6, "on_putpos_ef_sy_023"), seconds=BRAKE)
    for name in DOORS:
        puppet.motion(name, *shot("door"), bone("flank", scale="0 1"),
                      *[bone(leaf, scale="0 1 1, 0.15 1 1, 0.25 0.96 1, 0.55 0.2 1 in, 0.6 0 1") for leaf in ("left", "right")],
                      event(0.5, "on_putpos_ef_sy_024"), event(0.6, "getoff"), seconds=DOOR)
    return puppet


def effect(bus: Bus) -> Puppet:
    """Light over everything: it hides the cuts between the shots."""
    puppet = Puppet()
    hidden = {"color": "#FFFFFF00"}
    puppet.part("rays", "art/scene/draw-2-rays", (1334, 750), blend="add", **hidden)
    puppet.part("flash", WHITE, WHOLE_SCREEN, **hidden)

    def flash(points: str) -> str:
        return slot("flash", color=fade(points, "#FFF6DC"))

    for name in ("spi_idle", "spi_pull_back"):
        puppet.motion(name, seconds=1)
    puppet.motion("spi_pull", seconds=LEAP)
    puppet.motion("spi_start", flash(f"0 0, {bus.drive - 0.2} 0, {bus.drive} 1 in"))
    puppet.motion("spi_end", flash(f"0 1, 0.25 0 out, {BRAKE - 0.15} 0, {BRAKE} 1 in"))
    for name in DOORS:
        puppet.motion(name, flash("0 1, 0.2 0 out"),
                      slot("rays", color=fade(f"0 0, 0.25 0, 0.6 0.8 in, {DOOR} 0.35")))
    return puppet


def seat(index: int, seats: int) -> tuple:
    """From the door outwards, left and right in turn; thirty stand in three rows."""
    row, place = divmod(index, 10)
    step = place // 2
    x = (65 + 128 * step + (32, -24, 8)[row] * (seats > 10)) * (1 if place % 2 else -1)
    return x, (-245 - 24 * step) if seats == 10 else (-200 - 76 * row - 4 * step)


def silhouette(seats: int) -> Puppet:
    """Bones without pictures, which carry the passengers from the door to their places."""
    apart, flight, rest = (0.1 if seats == 10 else 0.05), 0.4, 0.7
    puppet = Puppet()
    jumps = []
    for index in range(seats):
        row = "root" if seats == 10 else f"chara{index // 10 + 1:02}"
        if row not in puppet.bones:
            puppet.joint(row)
        name = f"01_chara{index + 1}"
        puppet.joint(name, row, DOORSTEP)
        x, y = (end - start for end, start in zip(seat(index, seats), DOORSTEP))
        arc = [(0.1 + index * apart + flight * part / 8, x * part / 8, y * part / 8 + 110 * math.sin(math.pi * part / 8))
               for part in range(9)]
        jumps.append(bone(name, at=", ".join(f"{time:.3f} {x:.0f} {y:.0f}" for time, x, y in arc)))
    puppet.motion("01_chara", *jumps, seconds=seats * apart + flight + rest)
    puppet.motion("02_chara_loop", seconds=1)
    return puppet


def passenger() -> Puppet:
    left, top, width, height = COAT
    puppet = Puppet()
    puppet.part("coat", ART("coat-1"), (width, height), offset=(left + width / 2, -top - height / 2))
    puppet.motion("012_common_idle", bone("coat", scale="0 1 1, 0.4 1.02 0.97, 0.8 1 1", ease="sine"))
    puppet.motion("012_common_jump_land", bone("coat", scale="0 0.6 0.7, 0.2 0.92 1.1, 0.4 1 1, 0.47 1.16 0.82, 0.62 1 1 out-back"))
    puppet.motion("012_common_rotate1", bone("coat", at="0 0 0, 0.5 0 70 out", scale="0 1 1, 0.17 -1 1, 0.34 1 1, 0.5 0.05 1.2"))
    puppet.motion("012_common_rotate2", bone("coat", at="0 0 70, 0.3 0 80, 0.5 0 0 in",
                                             scale="0 0.05 1.2, 0.14 -1.3 1.3, 0.3 1.35 1.35, 0.5 1 1, 0.57 1.14 0.86, 0.7 1 1"), seconds=1.2)
    return puppet


def jobs() -> Iterator[Job]:
    for number, bus in enumerate(BUSES):
        for name, make in (("Back", back), ("Bus", body), ("Effect", effect)):
            yield make(bus).job(f"Draw/{name}{number:02}")
    for seats in (10, 30):
        yield silhouette(seats).job(f"Draw/Silhouette{seats}")
    yield passenger().job("Draw/Passenger")
