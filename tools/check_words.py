#!/usr/bin/env python3
"""Names words in the data files that the game doesn't know, with file and line.

A misspelled tag, attribute, class, command, handler or event does nothing, and the game can't tell: it never asks for
it. What it asks for stands in its code, as a text.
"""
import difflib
import re

from data_files import DATA, ROOT, exit_with_faults, fault, lines_of, read_tags, sources

NAMES = {"class": "class", "cmd": "command", "events": "event", "event": "event", "font": "font", "handler": "handler",
         "preload": "screen"}
COUNTED = re.compile(r"_[xy]$|\d+$")    # from_x and from_y, e0, e1...
KEYS = DATA / "data/layouts_dictionary.xml"    # its tags are names of our own


def read_vocabulary():
    text, letter = r'"((?:[^"\\]|\\.)*)"', r"'(\w)'"
    return {word for path in sources(".cpp", ".h") for word in lines_of(path, text) | lines_of(path, letter)}


def main():
    files = {path: read_tags(path) for path in sorted(DATA.rglob("*.xml")) if "localization" not in path.parts}
    known = read_vocabulary()
    handlers = {element["handler"] for tags in files.values() for *_, element in tags
                if "handler" in element and "cmd" not in element}
    screens = {element["name"] for path, tags in files.items() if path.name == "layouts.xml"
               for _, _, tag, element in tags if tag == "Layout"}
    fonts = lines_of(ROOT / "assets/pictures/fontconfig.xml", r'<Font name="(\w+)"').keys()
    sent = {element["id"] if tag == "Event" else element["send"] for tags in files.values() for _, _, tag, element in tags
            if "send" in element or tag == "Event"}
    names_of = {"handler": known | handlers, "event": known | sent, "screen": screens, "font": fonts,
                "question for the device": lines_of(ROOT / "core/Device.cpp", r"QUERY\((\w+)\);")}

    def check(path, line, kind, word):
        names = names_of.get(kind, known)
        if word in names or COUNTED.sub("", word) in names:
            return
        alike = difflib.get_close_matches(word, names)
        alike.sort(key=lambda other: sorted(other) != sorted(word))    # letters that have changed places come first
        fault(path, line, f'there is no {kind} "{word}"' + (f', only "{alike[0]}"' if alike else ""))

    for path, tags in files.items():
        for line, depth, tag, attributes in tags:
            if depth > 0 and path != KEYS:
                check(path, line, "tag", tag)
            for name, value in attributes.items():
                check(path, line, "attribute", name)
                for word in re.findall(r"\$device\.(\w+)", value):
                    check(path, line, "question for the device", word)
                for word in re.split("[ ,;]+", value) if name in NAMES else []:
                    check(path, line, NAMES[name], word)
    exit_with_faults()


if __name__ == "__main__":
    main()
