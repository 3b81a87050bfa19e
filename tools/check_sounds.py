#!/usr/bin/env python3
"""Names, with file and line, every sound and play list that code or a layout asks for and nobody has written."""
import pathlib
import re
import sys
import xml.etree.ElementTree as ElementTree

ROOT = pathlib.Path(__file__).resolve().parent.parent


def names(table, tag):
    return {entry.get("name") for entry in ElementTree.parse(ROOT / "data/sounds" / table).iter(tag)}


KNOWN = {"sound": names("sounds.xml", "Sound"), "play list": names("music.xml", "PlayList")}
ASKED = [("sound", r'(?:[sS]ounds?|getSoundManager\(\))(?:->|\.)play(?:IfEnabled)?\("(\w+)"'),
         ("sound", r'\bplaySoundIfEnabled\("(\w+)"'),
         ("sound", r'\bsound="([a-z]\w+)"'),
         ("sound", r'key="sfx_\w+">(\w+)<'),
         ("play list", r'\bsetPlayList\("(\w+)"'),
         ("play list", r'\bplay_list="(\w+)"')]

faults = 0
for path in sorted(ROOT.glob("[!.b]*/**/*")):    # neither build/ nor bench/
    if path.suffix not in (".cpp", ".xml") or path.name.endswith("Test.cpp"):
        continue
    for number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
        for kind, pattern in ASKED:
            for name in set(re.findall(pattern, line)) - KNOWN[kind]:
                print(f'{path.relative_to(ROOT)}:{number}: there is no {kind} "{name}" in data/sounds')
                faults += 1
sys.exit(faults > 0)
