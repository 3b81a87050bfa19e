#!/usr/bin/env python3
"""Fails when a file includes a floor above its own. Prints file, line and the include.

    tools/check_floors.py FOLDER FLOOR...      the floors from the ground up, as CMakeLists.txt lists them
"""
import pathlib
import re
import sys

INCLUDE = re.compile(r'\s*#\s*include\s*"([^"/]+)/')

root, floors = pathlib.Path(sys.argv[1]), sys.argv[2:]
faults = 0
for level, floor in enumerate(floors):
    for path in sorted((root / floor).rglob("*")):
        if path.suffix not in (".h", ".cpp"):
            continue
        for number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
            found = INCLUDE.match(line)
            if found and found[1] in floors[level + 1:]:
                print(f"{path.relative_to(root)}:{number}: {floor}/ must not include {found[1]}/: {line.strip()}")
                faults += 1
sys.exit(faults > 0)
