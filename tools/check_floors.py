#!/usr/bin/env python3
"""Fails when a file includes a floor above its own. Prints file, line and the include."""
import pathlib
import re
import sys

FLOORS = ["core", "framework", "media", "platform", "ui", "goods", "game", "online", "progression", "shop",
          "playfield", "screens", "minigames", "hog", "planet", "product", "app"]
INCLUDE = re.compile(r'\s*#\s*include\s*"([^"/]+)/')

root = pathlib.Path(sys.argv[1] if len(sys.argv) > 1 else ".")
faults = 0
for level, floor in enumerate(FLOORS):
    for path in sorted((root / floor).rglob("*")):
        if path.suffix not in (".h", ".cpp"):
            continue
        for number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
            found = INCLUDE.match(line)
            if found and found[1] in FLOORS and FLOORS.index(found[1]) > level:
                print(f"{path.relative_to(root)}:{number}: {floor}/ must not include {found[1]}/: {line.strip()}")
                faults += 1
sys.exit(faults > 0)
