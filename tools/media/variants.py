"""Pictures that are another one in a different light: the variants of stills, and a card's second picture."""

from drawing import load, picture_job
from job import SOURCE

ART = SOURCE / "sample/art"
ASSETS = "sample/assets"
THUMBNAIL = (320, 180)

LIGHTS = {"evening": "1.05 0.12 0 0 0.04  0 0.82 0.04 0 0  0 0 0.66 0 0.02  0 0 0 1 0",
          "memory": "0.4 0.62 0.14 0 0.04  0.34 0.56 0.12 0 0.03  0.26 0.42 0.1 0 0.02  0 0 0 1 0"}
"""Colour matrices."""

STILLS = {1: ("evening", "memory")}
"""Still: the lights of its variants 1, 2 and so on."""

SECOND_PICTURES = {3093000: "evening"}
"""Cards of one layer."""


def in_light(picture: str, light: str) -> str:
    start, end = picture.index(">", picture.index("<svg")) + 1, picture.rindex("</svg>")
    lamp = ('<filter id="variant-light" color-interpolation-filters="sRGB">'
            f'<feColorMatrix values="{LIGHTS[light]}"/></filter>')
    return f'{picture[:start]}{lamp}<g filter="url(#variant-light)">{picture[start:end]}</g></svg>'


def jobs():
    for number, lights in STILLS.items():
        file = ART / f"still-{number}.svg"
        for variant, light in enumerate(lights, 1):
            address = f"bg_ev_{number * 100 + variant:09}"
            yield picture_job(f"{ASSETS}/{address}.png", in_light(load(file).picture(), light), file)
            yield picture_job(f"{ASSETS}/ms_{address}.png", in_light(load(file).picture(size=THUMBNAIL), light), file)
    for card, light in SECOND_PICTURES.items():
        file = ART / f"card-{card}.svg"
        yield picture_job(f"{ASSETS}/card_{card + 1:07}_bg.png", in_light(load(file).picture(), light), file)
