"""The skeleton of the cats and 瓦瓦: four legs, a tail in two parts, one texture sheet."""

from figures import ANIMAL_ROWS, SHEET
from skeleton_xml import GROUND, MIDDLE, SHADOW, bone_tree, cells, element, region, shadow_slot, sheet_element

BONES = {
    "root": (None, MIDDLE, GROUND), "00_ALL": ("root", MIDDLE, GROUND), "shadow": ("00_ALL", 246, 602),
    "body": ("00_ALL", 196, 540), "tail": ("body", 180, 522), "tail-tip": ("tail", 128, 480), "prop": ("tail-tip", 128, 410),
    "head": ("body", 306, 508),
    "leg-back-near": ("body", 198, 541), "leg-back-far": ("body", 224, 541),
    "leg-front-near": ("body", 284, 541), "leg-front-far": ("body", 308, 541),
}
SLOTS = ("prop", "tail-tip", "tail", "leg-back-far", "leg-front-far", "body", "leg-back-near", "leg-front-near", "head")

MOTIONS = """
<motion name="012_common_tail" ease="sine">
  <bone name="tail" turn="0 0, 0.8 14, 1.6 0"/><bone name="tail-tip" turn="0 -6, 0.9 22, 1.6 -6"/>
  <bone name="head" turn="0 0, 0.8 2, 1.6 0"/><bone name="body" scale="0 1, 0.8 1 1.02, 1.6 1"/>
</motion>
<motion name="012_common_walk" ease="sine">
  <bone name="body" at="0 0 0, 0.12 0 5, 0.24 0 0, 0.36 0 5, 0.48 0 0"/>
  <bone name="leg-front-near" turn="0 32, 0.24 -32, 0.48 32"/><bone name="leg-front-far" turn="0 -32, 0.24 32, 0.48 -32"/>
  <bone name="leg-back-near" turn="0 -30, 0.24 30, 0.48 -30"/><bone name="leg-back-far" turn="0 30, 0.24 -30, 0.48 30"/>
  <bone name="tail" turn="0 4, 0.24 -6, 0.48 4"/><bone name="tail-tip" turn="0 -2, 0.08 -8, 0.32 10, 0.48 -2"/>
  <bone name="head" turn="0 2, 0.12 -2, 0.24 2, 0.36 -2, 0.48 2"/>
</motion>
<motion name="012_common_sit" ease="sine">
  <bone name="body" at="0 0 -22" turn="0 25"/><bone name="head" turn="0 -25, 1 -22, 2 -25"/>
  <bone name="leg-front-near" turn="0 -25" scale="0 1 1.3"/><bone name="leg-front-far" turn="0 -25" scale="0 1 1.3"/>
  <bone name="leg-back-near" turn="0 -25" scale="0 1 0.65"/><bone name="leg-back-far" turn="0 -25" scale="0 1 0.65"/>
  <bone name="tail" turn="0 -10, 1 2, 2 -10"/><bone name="tail-tip" turn="0 -4, 1.1 14, 2 -4"/>
</motion>
<motion name="011_common_mepachi" ease="hold" seconds="0.2"><slot name="eyes" region="0 eyes-shut, 0.12 eyes-open"/></motion>
<motion name="011_common_mouth" ease="hold" seconds="0.4"><slot name="mouth" region="0 mouth-open, 0.2 mouth-shut"/></motion>
"""

LISTENING = """
<motion name="012_common_idle" ease="sine">
  <bone name="body" at="0 7 -1, 0.5 0 2, 1 -7 -1, 1.5 0 2, 2 7 -1"/>
  <bone name="leg-back-near" turn="0 -7, 0.5 0, 1 7, 1.5 0, 2 -7"/><bone name="leg-back-far" turn="0 -7, 0.5 0, 1 7, 1.5 0, 2 -7"/>
  <bone name="leg-front-near" turn="0 -7, 0.5 26, 1 7, 2 -7" at="0 0 0, 0.5 0 7, 1 0 0"/>
  <bone name="leg-front-far" turn="0 -7, 1 7, 1.5 26, 2 -7" at="1 0 0, 1.5 0 7, 2 0 0"/>
  <bone name="head" turn="0 -7, 0.5 3, 1 7, 1.5 -3, 2 -7"/>
  <bone name="tail" turn="0 16, 0.5 -8, 1 16, 1.5 -8, 2 16"/><bone name="tail-tip" turn="0 10, 0.15 24, 0.65 -20, 1.15 24, 1.65 -20, 2 10"/>
</motion>
<motion name="012_rhythm_b" ease="sine">
  <bone name="body" at="0 0 -22" turn="0 25"/><bone name="head" turn="0 -37, 1 -13, 2 -37"/>
  <bone name="leg-front-near" turn="0 -25" scale="0 1 1.3"/><bone name="leg-front-far" turn="0 -25" scale="0 1 1.3"/>
  <bone name="leg-back-near" turn="0 -25" scale="0 1 0.65"/><bone name="leg-back-far" turn="0 -25" scale="0 1 0.65"/>
  <bone name="tail" turn="0 -22, 1 12, 2 -22"/><bone name="tail-tip" turn="0 26, 1 -14, 2 26"/>
</motion>
<motion name="012_rhythm_c" ease="sine">
  <bone name="body" at="0 0 -4, 0.25 0 3, 0.5 0 -4, 0.75 0 3, 1 0 -4" scale="0 1 0.95, 0.25 1 1.03, 0.5 1 0.95, 0.75 1 1.03, 1 1 0.95"/>
  <bone name="leg-front-near" turn="0 0, 0.25 34, 0.5 0" at="0 0 0, 0.25 0 10, 0.5 0 0"/>
  <bone name="leg-front-far" turn="0.5 0, 0.75 34, 1 0" at="0.5 0 0, 0.75 0 10, 1 0 0"/>
  <bone name="head" turn="0 -6, 0.25 4, 0.5 -6, 0.75 4, 1 -6"/>
  <bone name="tail" turn="0 20, 0.25 -10, 0.5 20, 0.75 -10, 1 20"/><bone name="tail-tip" turn="0 -14, 0.25 18, 0.5 -14, 0.75 18, 1 -14"/>
</motion>
<motion name="012_harmony_c" ease="sine">
  <bone name="body" at="0 0 -2, 0.22 0 40 out-quad, 0.44 0 0 in-quad, 0.52 0 -4, 0.6 0 -2" turn="0 0, 0.14 9, 0.44 0"
        scale="0 1 0.97, 0.1 1 1.04, 0.44 1 1, 0.52 1 0.92, 0.6 1 0.97"/>
  <bone name="leg-front-near" turn="0 0, 0.22 40, 0.44 0, 0.6 0"/><bone name="leg-front-far" turn="0 0, 0.22 28, 0.44 0, 0.6 0"/>
  <bone name="leg-back-near" turn="0 0, 0.22 -34, 0.44 0, 0.6 0"/><bone name="leg-back-far" turn="0 0, 0.22 -24, 0.44 0, 0.6 0"/>
  <bone name="head" turn="0 -4, 0.22 8, 0.44 -6, 0.6 -4"/>
  <bone name="tail" turn="0 20, 0.22 -24, 0.6 20"/><bone name="tail-tip" turn="0 -10, 0.3 24, 0.6 -10"/>
</motion>
"""
"""How they listen in battles."""


def skeleton() -> str:
    parts = cells(ANIMAL_ROWS)
    content = [sheet_element("item_Material", "item", SHEET), sheet_element("shadow", "shadow", SHADOW[2:]),
               bone_tree(BONES, "root"), shadow_slot("shadow")]
    content += [element("slot", [region(name, "item_Material", parts[name], BONES[name][1:])], name=name, bone=name)
                for name in SLOTS]
    content += [element("slot", [region(f"{name}-{state}", "item_Material", parts[f"{name}-{state}"],
                                        BONES["head"][1:]) for state in states], name=name, bone="head")
                for name, states in (("eyes", ("open", "shut")), ("mouth", ("shut", "open")))]
    return element("skeleton", content + [MOTIONS.strip()]) + "\n"
