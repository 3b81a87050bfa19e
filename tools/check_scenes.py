#!/usr/bin/env python3
"""Searches the pictures with hidden things as a player would, and names what can't be found there, with file and line.

    tools/check_scenes.py FOLDER      the finished data folder
"""
import pathlib
import struct
import sys
import xml.etree.ElementTree as ElementTree
import zlib

from data_files import DATA, ROOT, exit_with_faults, fault, lines_of
from game_packages import read_packages

GAMES = DATA / "data/hog/hog.xml"
SCENES = ROOT / "assets/pictures/scenes"
WIDTH, HEIGHT = 1366, 768
NARROW = range(171, 1195)    # what a narrow screen shows of it
COVERED = [(334, 612, 698, 156), (0, 692, 321, 76), (1036, 692, 330, 76),    # task and buttons of both screens
           (0, 0, 301, 58), (1069, 0, 297, 58)]                              # counters
LEAST_SIGHT, LEAST_PIXELS = .5, 200
WORDS, OUTLINES, RECIPES, ANY = 1, 2, 4, 7


def read_shape(path):
    """The solid pixels of a picture, a number for each row with a bit for each pixel."""
    data = path.read_bytes()
    width, height = struct.unpack(">II", data[16:24])
    if data[24:29] != b"\x08\x06\x00\x00\x00":
        return [(1 << width) - 1] * height    # it has no transparent ones
    packed, place = b"", 8
    while place < len(data):
        length, kind = struct.unpack(">I4s", data[place:place + 8])
        if kind == b"IDAT":
            packed += data[place + 8:place + 8 + length]
        place += length + 12
    raw, above, rows = zlib.decompress(packed), bytes(width + 1), []
    for y in range(height):
        start = y * (4 * width + 1)
        filter_type, row, bits = raw[start], bytearray(width + 1), 0
        for x, value in enumerate(raw[start + 4:start + 4 * width + 1:4], 1):    # alpha needs nothing but alpha
            left, up, corner = row[x - 1], above[x], above[x - 1]
            if filter_type == 1:
                value += left
            elif filter_type == 2:
                value += up
            elif filter_type == 3:
                value += (left + up) // 2
            elif filter_type == 4:
                guess = left + up - corner
                value += min((abs(guess - near), order, near) for order, near in enumerate((left, up, corner)))[2]
            row[x] = value & 255
            bits |= (row[x] > 127) << (x - 1)
        rows.append(bits)
        above = row
    return rows


def place_shape(rows, left, top):
    """On the whole screen."""
    screen = [0] * HEIGHT
    for y, bits in enumerate(rows, top):
        if 0 <= y < HEIGHT:
            screen[y] = (bits << left if left >= 0 else bits >> -left) & (1 << WIDTH) - 1
    return screen


def area(shape, cover=None):
    return sum((row & ~hidden).bit_count() for row, hidden in zip(shape, cover or [0] * HEIGHT))


def join(shape, other):
    return [a | b for a, b in zip(shape, other)]


def check_sight(scene, folder, lines):
    """From the front to the back, so that all that may hide a thing is known."""
    panels = [0] * HEIGHT
    for x, y, width, height in COVERED:
        panels = join(panels, place_shape([(1 << width) - 1] * height, x, y))
    outside = ((1 << WIDTH) - 1) & ~sum(1 << x for x in NARROW)
    seen_over, tapped_over = [row | outside for row in panels], panels
    things = {element.get("name") for element in read_all(folder / "logic.xml")}
    for layer in reversed(read_all(folder / "visual.xml")[1:]):
        name = layer.get("name")
        shape = place_shape(read_shape(folder / f"{layer.get('mask') or layer.get('path')}.png"),
                            int(layer.get("x")), int(layer.get("y")))
        if name in things:
            whole = area(shape)
            if area(shape, seen_over) < max(LEAST_SIGHT * whole, LEAST_PIXELS):
                fault(scene, lines[name], f"too little of {name} is in sight: {area(shape, seen_over)} of {whole} pixels")
            if area(shape, tapped_over) < max(LEAST_SIGHT * whole, LEAST_PIXELS):
                fault(scene, lines[name], f"{name} can't be tapped: others lie over it")
            tapped_over = join(tapped_over, shape)
        seen_over = join(seen_over, shape)


def read_all(path):
    """These files have no root."""
    return list(ElementTree.fromstring(f"<All>{path.read_text(encoding='utf-8')}</All>"))


def check_things(scene, things, lines, elements, reactions):
    """Recipes are those that every player has met, in the first part of the journey."""
    made = {result for results in reactions.values() for result in results}
    for thing in things:
        name, recipe = thing.get("name"), thing.findtext("Reaction")
        if name not in elements:
            fault(scene, lines[name], f"{name} is no element of the journey")
        if not recipe and name in made:
            fault(scene, lines[name], f"{name} has no recipe, though the first part of the journey has some")
        if not recipe:
            continue
        pair = tuple(sorted(recipe.split(",")[:2]))
        results = reactions.get(pair, [])
        if name not in results:
            fault(scene, lines[name], f"{' and '.join(pair)} don't make {name} in the first part of the journey")
        for other in things:
            if other is not thing and other.get("name") in results:
                fault(scene, lines[name], f"{' and '.join(pair)} also make {other.get('name')}, which lies there, too")


def check_game(path, game, things, elements):
    for element in (game.findtext("UnlockedElements") or "").replace(";", ",").split(","):
        if element.strip() and element.strip() not in elements:
            fault(path, 1, f"nobody finds {element.strip()} on the journey")
    askable = {WORDS: len(things), OUTLINES: sum(thing.find("Contours") is not None for thing in things),
               RECIPES: sum(thing.find("Reaction") is not None for thing in things)}
    askable[ANY] = min(askable.values())
    scenarios = game.findall("Scenario")
    if not scenarios:
        fault(path, 1, "it asks for nothing")
    names = {thing.get("name") for thing in things}
    for scenario in scenarios:
        line = lines_of(path, r'<Scenario id="([^"]*)"').get(scenario.get("id"), 1)
        mode, listed = int(scenario.get("mode", 0)), [entry.get("name") for entry in scenario.iterfind("Objects/Object")]
        if mode not in askable:
            fault(path, line, f"there is no mode {mode}")
        elif int(scenario.get("objects", 0)) > askable[mode]:
            fault(path, line, f"only {askable[mode]} things can be asked for in this way")
        for name in set(listed) - names:
            fault(path, line, f"there is no {name} in the picture")


def main():
    built = next(pathlib.Path(sys.argv[1]).glob("aspect/*/resolution/1x"))
    journey = [package for package in read_packages() if package.type == "main"]
    elements = {name for package in journey for name in package.elements}

    for entry, line in lines_of(GAMES, r"<Game>([^<]*)<").items():
        path = DATA / entry
        if not path.exists():
            fault(GAMES, line, f"there is no {entry}")
            continue
        game = ElementTree.parse(path).getroot()
        folder = built / pathlib.Path(game.find("Data").get("visual")).parent
        if not (folder / "visual.xml").exists():
            fault(path, 1, f"there is no picture {folder.name}")
            continue
        scene = SCENES / f"{folder.name}.txt"
        things, lines = read_all(folder / "logic.xml"), lines_of(scene, "^([^#=]+) = ")
        check_things(scene, things, lines, elements, journey[0].reactions)
        check_sight(scene, folder, lines)
        check_game(path, game, things, elements)
        print(f"{folder.name}: {len(things)} things to find")
    exit_with_faults()


if __name__ == "__main__":
    main()
