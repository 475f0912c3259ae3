"""Writes skeletons whose parts are whole pictures (docs/skeletons.md). Places count from the middle of the screen, y up.

    lamp = Puppet()
    lamp.part("halo", "art/draw/halo", (256, 256), at=(40, 0), blend="add")
    lamp.motion("flare", bone("halo", scale="0 1, 0.2 2"), slot("halo", color=fade("0 1, 0.2 0")))
"""

from job import Job, text_job
from skeleton_xml import element, number

WHITE = "Default/white"
WHOLE_SCREEN = (2600, 1500)
"""Covers screens of every shape."""


def pair(values) -> str:
    return None if values is None else " ".join(map(number, values))


def centre(left: float, top: float, width: float, height: float) -> tuple:
    """The place of a picture that is given as on the drawings."""
    return left + width / 2 - 667, 375 - top - height / 2


def fade(points: str, colour: str = "#FFFFFF") -> str:
    """Colour keys from keys of opacity: "0 0, 0.2 1 out"."""
    keys = [point.split() for point in points.split(",")]
    return ", ".join(" ".join([time, f"{colour}{round(float(alpha) * 255):02X}", *ease]) for time, alpha, *ease in keys)


def bone(name: str, **keys) -> str:
    return element("bone", name=name, **keys)


def slot(name: str, **keys) -> str:
    return element("slot", name=name, **keys)


def event(time: float, name: str) -> str:
    return element("event", time=number(time), name=name, text=name)


class Puppet:
    def __init__(self):
        self.bones = {"root": (None, {})}
        self.sheets = {}
        self.slots = []
        self.motions = []

    def joint(self, name: str, parent: str = "root", at: tuple = None, scale: tuple = None, turn: float = None) -> None:
        self.bones[name] = (parent, {"at": pair(at), "scale": pair(scale), "turn": turn})

    def part(self, name: str, picture: str, size: tuple, parent: str = "root", at: tuple = None, offset: tuple = None,
             scale: tuple = None, turn: float = None, **looks) -> None:
        """A picture on a bone of the same name; `offset` is its middle, from that bone."""
        self.joint(name, parent, at, scale, turn)
        sheet = self.sheets.setdefault(picture, picture.rpartition("/")[2])
        shown = element("region", name=name, sheet=sheet, area="0 0 1 1", size=pair(size), at=pair(offset))
        self.slots.append(element("slot", [shown], name=name, bone=name, **looks))

    def place(self, name: str, parent: str = "root", at: tuple = None, scale: tuple = None, **looks) -> None:
        """A slot into which the game puts a picture."""
        self.joint(name, parent, at, scale)
        self.slots.append(element("slot", name=name, bone=name, **looks))

    def motion(self, name: str, *keys: str, seconds: float = None) -> None:
        self.motions.append(element("motion", list(keys), name=name, seconds=seconds and number(seconds)))

    def branch(self, name: str) -> str:
        below = [self.branch(child) for child, (parent, _) in self.bones.items() if parent == name]
        return element("bone", below or None, name=name, **self.bones[name][1])

    def job(self, path: str) -> Job:
        sheets = [element("sheet", name=name, picture=picture, size="1 1") for picture, name in self.sheets.items()]
        text = element("skeleton", [*sheets, self.branch("root"), *self.slots, *self.motions]) + "\n"
        return text_job(f"content/Skeleton/{path}.skeleton.xml", text)
