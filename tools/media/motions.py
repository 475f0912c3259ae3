"""How the small figures move: tables of poses, and the curves between them.

A pose is a row of angles in degrees from the rest pose, clockwise as one looks at a figure that faces right; a hanging limb
swings back with plus. A column that is left out rests, or stays as in the row above. sample/art/mini-recipe.md tells what
makes a good pose.
"""

import math
import re
from dataclasses import dataclass, field

from limbs import standing

BODY = (("torso", "head"), ("arm-upper-near", "arm-lower-near"), ("arm-upper-far", "arm-lower-far"))
COLUMNS = (*BODY, ("leg-upper-near", "leg-lower-near", "foot-near"), ("leg-upper-far", "leg-lower-far", "foot-far"))
STANDING = (*BODY, ("forward", "knees"), ("heel-near", "heel-far"))
"""Whoever "stands" keeps both feet on the ground: in place of the legs the table tells how far the hips go forward and down,
and how far each heel is lifted."""

# motion  seconds, "loop" for those that go round (the first pose is also the last), face, what else it does
#         ("hold" names the part that can be held as long as somebody wishes)
# at s    torso head | near arm | far arm | near leg | far leg
POSES = """
idle 4 loop stands
0    0 0  | -6 -6  | 8 -10 | -3 1
1    2 -3 | -2 -10 | 4 -14 | 0 0
2    0 1  | -6 -6  | 8 -10 | 4 1
3    -2 3 | -10 -3 | 12 -7 | 1 0

walk 0.64 loop
0    4 0  | 30 -24  | -36 -28 | -32 6 8   | 28 20 -20
0.16 2 -3 | 6 -20   | -8 -24  | 4 4 -8    | -16 58 -10
0.32 4 0  | -42 -22 | 28 -28  | 26 22 -20 | -34 6 10
0.48 2 -3 | -14 -20 | 4 -24   | -18 60 -8 | 2 4 -6

walk_girl 0.9 loop egao
0     1 0   | 16 -10  | -20 -30 | -22 6 4   | 18 18 -16
0.225 0 -3  | 2 -12   | -6 -28  | 2 4 -6    | -10 44 -8
0.45  1 0   | -22 -14 | 12 -26  | 18 20 -16 | -22 6 4
0.675 0 3   | -8 -12  | 2 -28   | -10 46 -8 | 0 4 -4

run 0.56 loop
0    12 -6 | 52 -78  | -56 -84 | -52 34 8   | 34 60 -10
0.14 10 -4 | 8 -84   | -14 -80 | 8 18 -26   | -30 96 -10
0.28 12 -6 | -58 -70 | 44 -86  | 34 60 -10  | -52 34 8
0.42 10 -4 | -20 -80 | 4 -84   | -30 96 -10 | 8 18 -26

start 1.6 hissatu own-face baton:65
0    6 4   | 10 -60  | -30 -60 | -16 26 -10 | 10 18 -28
0.3  -7 -5 | 146 -8  | -64 -18 | -24 8 16   | 20 6 -26
0.6  -1 -1 | 122 -22 | -52 -28 | -30 24 6   | 12 24 -34
0.9  -7 -5 | 148 -6  | -66 -16 | -24 8 16   | 20 6 -26
1.3  -5 -3 | 136 -10 | -58 -20 | -26 14 12  | 17 12 -28
1.6  0 0   | -6 -6   | 8 -10   | 0 0 0      | 0 0 0

happy_01 0.9 egao open-hands lift:0.2=46
0    8 6   | 20 -50  | -20 -50  | -22 44 -22 | -18 40 -22
0.2  -2 -8 | 152 -34 | -126 16  | -18 46 10  | 14 40 10
0.5  2 -4  | 140 -46 | -118 24  | -8 16 -8   | 4 8 -12
0.9  0 -4  | 144 -40 | -122 20  | 0 0 0      | 0 0 0

happy_02 0.8 loop stands egao free-hands
0    -4 -4 | -24 -96 | -30 -100 | 7 6  | 18 0
0.2  0 -5  | -42 -76 | -20 -90  | 0 0  | 8 8
0.4  4 4   | -24 -96 | -30 -100 | -7 6 | 0 18
0.6  0 -5  | -42 -76 | -20 -90  | 0 0  | 8 8

happy_girl 1.2 loop stands egao free-hands
0    -4 -6 | -34 -110 | -40 -112 | 9 4  | 18 0
0.3  0 1   | -31 -114 | -37 -116 | 0 0  | 6 6
0.6  4 6   | -30 -116 | -36 -118 | -9 4 | 0 18
0.9  0 -1  | -32 -113 | -38 -115 | 0 0  | 6 6

win 1.4 egao baton:50 lift:0.25=26
0    8 8   | 10 -70  | 0 -40   | -18 36 -18 | -14 32 -18
0.25 -4 -8 | 150 -20 | -50 -20 | -6 12 -6   | 8 16 -8
0.52 3 2   | 116 -36 | -28 -42 | -16 32 -16 | -13 28 -15
0.78 -5 -7 | 152 -10 | -52 -24 | 0 0 0      | 0 0 0
1.05 0 -1  | 130 -22 | -36 -34 | -8 16 -8   | -7 14 -7
1.4  -4 -5 | 146 -14 | -44 -28 | 0 0 0      | 0 0 0

win_girl 1.4 stands egao free-hands
0    3 5  | 0 -40   | 4 -30    | -2 10 | 0 0
0.25 -4 9 | 32 -130 | -68 -102 | 0 0   | 30 30
0.5  2 3  | 22 -116 | -58 -92  | 5 5   | 10 0
0.8  -4 8 | 30 -130 | -68 -106 | -6 2  | 0 18
1.1  1 4  | 25 -120 | -61 -98  | 5 3   | 14 0
1.4  -3 7 | 28 -126 | -64 -102 | 0 1   | 0 0

surpris_01 0.8 odoroki open-hands
0    0 0   | -6 -6  | 8 -10   | 0 0 0    | 0 0 0
0.15 -8 -5 | 52 112 | -64 -50 | -10 6 4  | 12 4 -16
0.8  -7 -4 | 48 108 | -60 -52 | -10 6 4  | 12 4 -16

surpris_02 0.8 odoroki
0    0 0   | -6 -6  | 8 -10   | 0 0 0   | 0 0 0
0.15 -6 -8 | 20 -60 | -40 -70 | -14 8 6 | 10 4 -14
0.8  -4 -5 | 16 -56 | -36 -72 | -14 8 6 | 10 4 -14

bow 1.6 tojime hold:0.4-1.1
0    0 0   | -6 -6   | 8 -10
0.4  34 14 | -40 -14 | -20 -20
1.1  34 14 | -40 -14 | -20 -20
1.6  0 0   | -6 -6   | 8 -10

bow_girl 1.6 tojime hold:0.45-1.1
0    0 0   | -6 -6   | 8 -10
0.45 26 12 | -48 -30 | -36 -34
1.1  26 12 | -48 -30 | -36 -34
1.6  0 0   | -6 -6   | 8 -10

sit 2.4 loop seat
0    2 2 | -42 -4 | -37 63 | -80 80 0 | -76 76 0
1.2  3 0 | -40 -6 | -36 60 | -80 80 0 | -76 76 0

talk_01 1.2 loop stands
0    1 0  | -20 -70 | 8 -12 | 3 1  | 0 0
0.3  2 4  | -34 -52 | 7 -13 | 0 2  | 0 0
0.6  1 -2 | -22 -74 | 6 -14 | -3 1 | 0 0
0.9  0 2  | -30 -60 | 8 -12 | 0 0  | 0 0

talk_02 1.6 loop stands free-hands
0    -1 -2 | -24 -60 | -26 -64 | 4 1  | 0 0
0.4  2 3   | -44 -40 | -20 -70 | 0 3  | 0 0
0.8  0 -2  | -22 -64 | -44 -44 | -4 1 | 0 0
1.2  1 2   | -30 -56 | -30 -60 | 0 2  | 0 0

talk_girl 1.6 loop stands free-hands
0    -1 4 | -16 -100 | -14 -100 | 5 1  | 10 0
0.4  1 0  | -19 -96  | -17 -96  | 0 1  | 0 0
0.8  2 -4 | -22 -92  | -20 -92  | -5 1 | 0 10
1.2  0 0  | -19 -96  | -17 -96  | 0 1  | 0 0

nod 0.8
0    0 0 | -6 -6 | 8 -10
0.2  1 14
0.4  0 -2
0.6  1 10
0.8  0 0

clap 0.4 loop egao free-hands stands
0    0 -3 | -14 -112 | 8 -114  | 0 0 | 4 4
0.2  3 2  | -42 -78  | 28 -132 | 0 4 | 0 0

sad 2.4 loop down
0    9 16  | 4 -4 | 2 -6
1.2  11 19 | 2 -4 | 0 -6

shy 1.6 loop tere free-hands
0    -2 8 | -14 -98  | -10 -104 | 0 0 0 | -4 10 -6
0.8  2 12 | -18 -102 | -14 -108 | 0 0 0 | -6 14 -8

dis_01 2 loop fuman free-hands
0    -3 -6 | 40 -104 | -56 84
1    -4 -9 | 42 -106 | -58 86

dis_02 0.8 loop fuman free-hands
0    -2 -8 | -24 -112 | -20 -116 | 0 0 0 | 0 0 0
0.2  -2 -8 | -24 -112 | -20 -116 | 0 0 0 | 0 0 -16
0.4  -2 -9 | -24 -111 | -20 -115 | 0 0 0 | 0 0 0

drink 2 loop tojime free-hands
0    0 0   | -34 -96  | 8 -10
0.5  -4 -14 | -62 -106 | 8 -10
1.4  -5 -16 | -64 -106 | 8 -10

eat 1 loop egao free-hands
0    1 2  | -52 -104 | -24 -70
0.3  2 5  | -48 -96  | -24 -70
0.6  1 1  | -54 -106 | -24 -70

closet_idle_01 3.2 loop free-hands
0    0 0  | -6 -6   | 8 -10
0.8  1 12 | -36 -76 | 6 -12
1.6  1 14 | -42 -70 | 6 -12
2.4  0 -2 | -8 -8   | 8 -10

closet_idle_02 3.2 loop egao free-hands
0    0 0  | 40 -104 | 10 -12
0.8  -3 6 | 42 -106 | -40 -20
1.6  -3 8 | 42 -106 | -44 -16
2.4  1 -3 | 40 -104 | 8 -12

closet_idle_03 2.4 loop egao free-hands
0    -2 -6 | 14 -10 | -20 -6 | 0 0 0 | 0 0 0
1.2  2 6   | 22 -6  | -12 -8 | 0 0 0 | -6 12 -6

jump_land 0.9 lift:0.2=60 squash:0.42=0.2
0    8 0   | 30 -40  | -10 -40  | -30 60 -30 | -26 56 -30
0.2  -2 -6 | 130 -20 | -110 10  | -20 50 10  | 16 40 10
0.4  6 2   | 40 -50  | -60 -60  | -34 64 -30 | -30 60 -30
0.6  0 -4  | -8 -10  | -128 -16 | 0 0 0      | 0 0 0
0.9  0 -3  | -6 -8   | -124 -20 | 0 0 0      | 0 0 0

rotate1 0.4 turns:1
0    0 0 | -6 -6  | 8 -10
0.2  0 0 | 40 -20 | -40 -20
0.4  0 0 | -6 -6  | 8 -10

rotate2 0.6 turns:1 egao
0    0 0  | -6 -6  | 8 -10
0.25 0 -4 | 50 -20 | -50 -20
0.6  0 -2 | -6 -8  | -120 -20

unique_307 2.4 tojime free-hands hold:0.8-1.7
0    0 0   | -6 -6    | 8 -10
0.8  -6 -8 | 150 -24  | -138 20
1.7  -7 -9 | 154 -28  | -142 24
2.4  0 0   | -6 -6    | 8 -10

unique_001 1.8 egao open-hands lift:0.2=30
0    -8 -5 | 52 112   | -64 -50   | -10 6 4   | 12 4 -16
0.4  6 8   | -30 -70  | -34 -74   | 0 0 0     | 0 0 0
0.9  0 -4  | -98 -118 | 8 -10
1.5  0 -2  | -98 -118 | 8 -10
1.8  0 0   | -6 -6    | 8 -10

unique_002 2 egao free-hands
0    0 0  | -6 -6   | 8 -10
0.4  4 6  | -40 -50 | -36 -54
0.8  -3 2 | -58 -50 | -54 -54
1.2  4 6  | -40 -50 | -36 -54
1.6  -3 -4 | -58 -50 | -54 -54
2    0 0  | -6 -6   | 8 -10

unique_003 1.5 egao free-hands lift:0.2=18
0    4 6  | -26 -88 | -30 -92
0.25 0 -4 | -38 -74 | -46 -76
0.5  4 6  | -26 -88 | -30 -92
0.75 0 -4 | -38 -74 | -46 -76
1    8 14 | -26 -88 | -30 -92
1.5  0 0  | -6 -6   | 8 -10

unique_004 1.2 hissatu
0    0 0  | -6 -6   | 8 -10
0.25 6 6  | 20 -110 | 10 -16
0.45 -4 -4 | -70 -96 | 14 -20
0.9  -4 -4 | -66 -100 | 14 -20
1.2  0 0  | -6 -6   | 8 -10

unique_005 2.4 odoroki free-hands
0    0 0  | -6 -6   | 8 -10
0.6  2 14 | -40 -84 | 8 -10
1.4  2 16 | -42 -82 | 8 -10
1.7  -5 -6 | -10 -20 | -30 -110
2.4  0 0  | -6 -6   | 8 -10

unique_006 1.4 hissatu free-hands lift:0.25=40
0    8 6  | 20 -60   | -20 -60  | -26 50 -24 | -22 46 -24
0.25 -4 -6 | 100 60  | -96 -70  | -20 30 10  | 18 20 0
0.6  0 0  | 84 92    | -84 -92  | -14 8 6    | 12 4 -16
1.1  0 0  | 80 98    | -80 -98  | -14 8 6    | 12 4 -16
1.4  0 0  | -6 -6    | 8 -10    | 0 0 0      | 0 0 0

unique_007 2 tojime free-hands
0    0 0  | -6 -6   | 8 -10
0.5  2 4  | -56 -112 | 8 -10
1.1  2 4  | -56 -112 | 8 -10
1.5  14 10 | -20 -40 | -10 -20
2    0 0  | -6 -6   | 8 -10

unique_008 1.6 free-hands
0    0 0  | -6 -6    | 8 -10
0.25 -3 -4 | -98 -118 | 4 -2
1.2  -3 -4 | -98 -118 | 4 -2
1.6  0 0  | -6 -6    | 8 -10

unique_009 2.4 egao open-hands
0    -6 -16 | -6 -6   | -90 -20
0.8  -8 -20 | 30 -20  | -118 -10
1.6  -8 -20 | 34 -18  | -122 -8
2.4  -6 -16 | -6 -6   | -90 -20

unique_010 0.9 egao turns:1
0    0 -2 | 30 -20 | -30 -20
0.4  0 -4 | 60 -10 | -60 -10
0.9  0 0  | -6 -6  | 8 -10

unique_011 2 tere free-hands
0    0 0  | -6 -6   | 8 -10
0.5  4 10 | -18 -112 | 8 -10
1.5  5 12 | -20 -110 | 8 -10
2    0 0  | -6 -6   | 8 -10

unique_012 0.8 loop egao open-hands
0    -3 -5 | 140 -50 | -112 20
0.4  3 3   | 156 -14 | -146 50

unique_013 2 loop down seat
0    26 -14 | -40 -50 | -34 -56 | -96 120 -24 | -92 116 -24
1    28 -12 | -40 -52 | -34 -58 | -96 120 -24 | -92 116 -24

unique_014 1.4 fuman free-hands
0    0 10 | 20 -10  | 14 -14 | 0 0 0    | 0 0 0
0.3  -2 12 | 24 -12 | 10 -14 | 28 30 0  | 0 0 0
0.5  -6 10 | 30 -10 | 6 -14  | -38 10 8 | 0 0 0
0.9  0 12 | 20 -10  | 14 -14 | 0 0 0    | 0 0 0
1.4  0 10

unique_015 2.4 hanme free-hands
0    4 10  | -6 -6   | 8 -10
0.7  -4 -12 | -62 -108 | -132 10
1.6  -5 -14 | -64 -108 | -136 14
2.4  4 10  | -6 -6   | 8 -10

unique_016 1.4 odoroki open-hands
0    4 0   | -6 -6  | 8 -10   | 0 0 0     | 0 0 0
0.2  22 -6 | 80 -10 | -90 -10 | -40 20 14 | 34 20 -10
0.5  -12 6 | 40 20  | -100 20 | -20 10 8  | 10 10 -10
0.9  6 -4  | 20 -20 | -40 -20 | -6 6 0    | 4 4 -4
1.4  0 0   | -6 -6  | 8 -10   | 0 0 0     | 0 0 0

unique_017 2.4 tojime open-hands
0    0 0  | -6 -6   | 8 -10
0.6  -6 -6 | 60 10  | -110 -20
1.2  4 6  | -50 -60 | -120 30
1.8  -2 -4 | -40 -90 | -70 -60
2.4  0 0  | -6 -6   | 8 -10

unique_018 0.8 loop hissatu
0    -2 -2 | 40 -40  | -44 -50 | 0 0 0      | -62 70 -6
0.4  -2 -2 | -50 -50 | 36 -40  | -62 70 -6  | 0 0 0

unique_019 1.6 fuman open-hands
0    0 0  | -6 -6  | 8 -10
0.3  -2 8 | 26 -80 | -44 -60
1.2  -2 9 | 28 -82 | -46 -62
1.6  0 0  | -6 -6  | 8 -10

unique_020 1.6 egao free-hands
0    0 0  | 36 -100 | 8 -10
0.3  4 2  | 36 -100 | -78 -6
0.7  2 4  | 36 -100 | -70 -24
1.1  4 2  | 36 -100 | -80 -6
1.6  0 0  | 36 -100 | 8 -10

unique_201 2 loop baton:40
0    0 0  | -70 -60 | -60 -60
0.5  2 3  | -34 -50 | -26 -56
1    0 -2 | -60 -30 | -20 -90
1.5  -2 2 | -30 -96 | -76 -20

unique_202 1.4 hissatu baton:60
0    8 6  | -20 -60 | -16 -60
0.4  -6 -8 | 144 -10 | -110 -10
1    -6 -8 | 144 -10 | -110 -10
1.4  0 0  | -6 -6   | 8 -10

unique_203 2.4 loop tojime baton:20
0    2 6  | -36 -30 | -40 -40
1.2  4 10 | -28 -44 | -26 -56

unique_204 1.4 tojime baton:30
0    -4 -6 | 130 -20 | -110 -10
0.3  6 8  | -60 -90  | -66 -84
0.9  6 10 | -60 -94  | -66 -88
1.4  0 0  | -6 -6    | 8 -10

unique_205 2 odoroki
0    0 0   | -6 -6 | 8 -10
0.6  -6 -18 | -2 -6 | 4 -10
1.5  -6 -20 | -2 -6 | 4 -10
2    0 0   | -6 -6 | 8 -10

unique_206 1.8 egao open-hands
0    0 0  | -6 -6  | 8 -10
0.5  8 2  | -6 -6  | -72 -8
1.3  8 4  | -6 -6  | -76 -6
1.8  0 0  | -6 -6  | 8 -10

unique_207 1.6 hissatu free-hands
0    0 0   | -6 -6    | 8 -10
0.4  -4 -8 | -62 -112 | 12 -40
0.6  4 4   | -62 -112 | 16 -50
1.2  4 4   | -62 -112 | 16 -50
1.6  0 0   | -6 -6    | 8 -10

unique_301 2 odoroki free-hands
0    0 0   | -6 -6  | 8 -10  | 0 0 0     | 0 0 0
0.5  22 -14 | 30 -30 | -40 -80 | 10 6 -10  | -16 10 6
1.5  24 -16 | 30 -30 | -40 -80 | 10 6 -10  | -16 10 6
2    0 0   | -6 -6  | 8 -10  | 0 0 0     | 0 0 0

unique_302 1.6 loop hanme free-hands
0    14 -6 | -40 -90 | -46 -90 | -24 20 30 | 20 20 30
0.4  10 -4 | -40 -96 | -46 -96 | -4 10 30  | -10 60 10
0.8  14 -6 | -40 -90 | -46 -90 | 20 20 30  | -24 20 30
1.2  10 -4 | -40 -96 | -46 -96 | -10 60 10 | -4 10 30

unique_303 0.8 loop egao open-hands
0    0 -4 | -6 -6 | -128 20
0.4  0 -2 | -6 -6 | -128 -30

unique_304 1.4 hissatu free-hands
0    0 0   | -6 -6  | 8 -10   | 0 0 0    | 0 0 0
0.25 -4 -4 | 40 -100 | -30 -90 | 0 0 0    | 0 0 0
0.45 8 -4  | 40 -100 | -94 0   | -16 10 6 | 12 4 -16
1.4  8 -4  | 40 -100 | -92 0   | -16 10 6 | 12 4 -16

unique_305 1.6 hissatu free-hands
0    0 0   | -6 -6    | 8 -10
0.3  -8 -10 | -58 -104 | -66 -104
0.5  8 -2  | -58 -104 | -66 -104
1.2  9 -3  | -58 -104 | -66 -104
1.6  0 0   | -6 -6    | 8 -10

unique_306 2.4 loop down open-hands
0    0 -12 | -6 -6 | -62 -26
1.2  -2 -16 | -6 -6 | -66 -20

unique_308 1.2 loop egao free-hands
0    -6 -4 | 40 -80 | -60 -80  | -10 16 -6 | 6 0 -6
0.3  0 4   | 10 -60 | -30 -60  | 0 4 -4    | 0 4 -4
0.6  6 -4  | 50 -70 | -80 -40  | 6 0 -6    | -10 16 -6
0.9  0 4   | 10 -60 | -30 -60  | 0 4 -4    | 0 4 -4

unique_309 3.2 loop tojime
0    4 16 | -2 -4 | 4 -4
1.6  8 24 | -4 -2 | 2 -4

unique_310 1.2 loop fuman free-hands
0    30 -14 | -86 -10 | -90 -8  | 30 14 -14 | -30 50 10
0.6  34 -16 | -90 -20 | -94 -18 | -30 50 10 | 30 14 -14

unique_311 0.9 loop free-hands
0     -8 -2 | -40 -70 | -44 -66 | -20 6 6   | 18 20 -18
0.225 -9 0  | -42 -70 | -46 -66 | 4 4 -8    | -10 44 -8
0.45  -8 -2 | -40 -70 | -44 -66 | 18 20 -18 | -20 6 6
0.675 -9 0  | -42 -70 | -46 -66 | -10 44 -8 | 4 4 -8

unique_312 1.4 egao open-hands lift:0.25=50
0    10 8  | 24 -60  | -24 -60  | -26 50 -24 | -22 46 -24
0.25 -4 -8 | 156 -10 | -150 12  | -10 40 14  | 18 30 6
0.6  0 -4  | 146 -30 | -140 34  | 0 0 0      | 0 0 0
1    0 -4  | 156 -16 | -150 20  | 0 0 0      | 0 0 0
1.4  0 0   | -6 -6   | 8 -10
"""

HAIR_LATER = 0.1
"""Seconds after which the hair follows the head."""

STEP = 1 / 30
"""Curves that no easing describes are followed in steps of this many seconds, then thinned out."""


@dataclass
class Motion:
    name: str
    seconds: float
    loops: bool = False
    face: str = "default"
    traits: dict = field(default_factory=dict)
    rows: list = field(default_factory=list)
    """Pairs of a time and the angles by column."""

    def curved(self) -> bool:
        """A round through more than two poses passes through them without a stop."""
        return self.loops and len(self.rows) > 2

    def at(self, column: str, seconds: float) -> float:
        times = [time for time, _ in self.rows]
        values = [angles.get(column, 0.0) for _, angles in self.rows]
        if self.loops:
            seconds = round(seconds, 6) % self.seconds
            times = [*(time - self.seconds for time in times[-2:]), *times, *(time + self.seconds for time in times[:2])]
            values = [*values[-2:], *values, *values[:2]]
        seconds = max(seconds, times[0])
        if seconds >= times[-1]:
            return values[-1]
        here = max(index for index, time in enumerate(times) if time <= seconds + 1e-9)
        length = times[here + 1] - times[here]
        part = (seconds - times[here]) / length
        start, end = values[here], values[here + 1]
        if not self.curved():
            return start + (end - start) * (0.5 - 0.5 * math.cos(math.pi * part))
        leave, arrive = (pace(times, values, key) * length for key in (here, here + 1))
        square, cube = part * part, part * part * part
        return (start * (2 * cube - 3 * square + 1) + leave * (cube - 2 * square + part)
                + end * (3 * square - 2 * cube) + arrive * (cube - square))

    def steps(self) -> list:
        count = max(1, round(self.seconds / STEP))
        return [self.seconds * step / count for step in range(count + 1)]


def pace(times: list, values: list, key: int) -> float:
    """The speed at a key. Where a curve turns back it rests, so that it turns on the beat."""
    before, here, after = values[key - 1:key + 2]
    return (after - before) / (times[key + 1] - times[key - 1]) if (here - before) * (after - here) > 0 else 0


def angles_of(text: str, columns: tuple, above: dict) -> dict:
    """A row stands in groups, which may be left out from the end."""
    return above | {column: float(value) for names, group in zip(columns, text.split("|"))
                    for column, value in zip(names, group.split())}


def stance(motion: Motion, seconds: float) -> tuple:
    """The way of the hips, and the turns of torso, head, legs, and of what hangs on them."""
    forward, knees, *heels = (motion.at(column, seconds) for column in ("forward", "knees", "heel-near", "heel-far"))
    hip, turns = standing(forward, knees, heels)
    turns |= {bone: motion.at(bone, seconds) for bone in ("torso", "head")}
    turns["tails"] = 0.5 * turns["torso"]
    turns["skirt"] = 0.4 * (turns["leg-upper-near"] + turns["leg-upper-far"])
    turns["hair-back"] = -0.3 * sum(motion.at(bone, seconds - HAIR_LATER) for bone in ("torso", "head"))
    return {"hip": hip}, turns


def motions(table: str = POSES) -> list:
    found = []
    for block in re.split(r"\n\s*\n", table.strip()):
        head, *rows = block.splitlines()
        name, seconds, *words = head.split()
        motion = Motion(name, float(seconds))
        for word in words:
            trait, _, value = word.partition(":")
            if word == "loop":
                motion.loops = True
            elif value or word in ("own-face", "open-hands", "free-hands", "seat", "stands"):
                motion.traits[trait] = value
            else:
                motion.face = word
        angles = {}
        for row in rows:
            time, rest = row.split(maxsplit=1)
            angles = angles_of(rest, STANDING if "stands" in motion.traits else COLUMNS, angles)
            motion.rows.append((float(time), angles))
        found.append(motion)
    return found


def thinned(curve: list, close: float) -> list:
    """The points (time, values) of a curve that straight lines need to stay this close to it."""
    if len(curve) < 3:
        return curve
    (start, first), (end, last) = curve[0], curve[-1]

    def away(point: tuple) -> float:
        time, values = point
        part = (time - start) / (end - start)
        return max(abs(value - a - (b - a) * part) for value, a, b in zip(values, first, last))

    farthest = max(range(1, len(curve) - 1), key=lambda index: away(curve[index]))
    if away(curve[farthest]) <= close:
        return [curve[0], curve[-1]]
    return thinned(curve[:farthest + 1], close)[:-1] + thinned(curve[farthest:], close)
