#!/usr/bin/env python3
"""Names each attribute and setting of the data files that the game would misread, with file and line.

A mistyped number counts as 0 there and an unknown name as nothing, without a word.
"""
import json
import re

from data_files import DATA, ROOT, exit_with_faults, fault, lines_of, read_tags, sources

# What the attributes are. One that is not listed is a name or a text, and code reads it by its name.
KINDS = {
    "number": "x y z scale center_x center_y rotation amp amp_x amp_y speed_x speed_y by original offset offset_y",
    "range": "from to from_x from_y to_x to_y speed",    # one number or two
    "length": "width height item_width base_dist icon_height lineHeight size space",
    "time": "duration delay time delayShow drop_time stage_time period",
    "count": "chance count day objects openedNumber percents qty quantity repeat volume",
    "switch": "additive_blending adult alone animationComplete autoPlay canopened clip consumable flip_x flip_y hoverable "
              "intermediate localpos quest random remember replaceable show_name two unlocked visible",
    "colour": "color c_cursor c_select c_select_txt",
    "place": "align anchor screen_align",
    "easing": "modifier",
    "good": "commodity rewards",
    "price": "price",
    "element": "e0 e1 e2 r0 r1 r2",
    "condition": "create_if show_if start_if",
}
KIND_OF = {name: kind for kind, names in KINDS.items() for name in names.split()}
JSON_PROPERTIES = {"unlock_params"}
SOURCES = {"good": DATA / "shop/commodities.xml", "price": DATA / "data/config.txt", "easing": ROOT / "ui/animation/Effector.cpp"}

COMPARISON = r'!?\(*\$?[\w.]+ ?(?:[=<>~]|[=!<>]=|!~) ?(?:[\w.]+|"[^"]*")\)*'
NUMBER = r"-?(?:\d+\.?\d*|\.\d+)"
PATTERNS = {
    "number": NUMBER,
    "range": rf"{NUMBER}(?: {NUMBER})?",
    "length": r"\d+(?:\.\d+)?",
    "time": r"\d+(?:\.\d+)?(?: \d+(?:\.\d+)?)?",
    "count": r"\d+(?:\.\d+)?",
    "switch": "0|1|true|false",
    "colour": "[0-9A-Fa-f]{6}|[0-9A-Fa-f]{8}",
    "condition": rf"{COMPARISON}(?: ?[|*] ?{COMPARISON})*",
    "place": "(?:[NS]?[WE]|[NSC]|CH|CV)s?",
}


def names_in(path, pattern):
    return set(lines_of(path, pattern))


def check_json(path, line, text):
    try:
        json.loads(text)
    except ValueError as error:
        fault(path, line, f"this is no JSON: {error}")


def check_layouts_and_lists(known):
    code = set()
    for path in sources(".cpp", ".h"):
        code |= names_in(path, r'"(\w+)"')
    for path in sorted(DATA.rglob("*.xml")):
        if "localization" in path.parts:
            continue
        for line, depth, tag, attributes in read_tags(path):
            if depth == 0 and tag != "MessageBox" and "anchor" in attributes:
                fault(path, line, "an anchor counts only where this file is included")
            for name, value in attributes.items():
                kind = KIND_OF.get(name)
                if not kind and name not in code:
                    fault(path, line, f"nothing reads {name}")
                elif kind in known and value not in known[kind]:
                    fault(path, line, f'{name}="{value}" is no {kind} in {SOURCES[kind].relative_to(ROOT)}')
                elif kind in PATTERNS and not re.fullmatch(PATTERNS[kind], value):
                    fault(path, line, f'{name}="{value}" is no {kind}')
            if tag == "Commodity" and attributes.get("name") not in known["good"]:
                fault(path, line, f"there is no good {attributes.get('name')}")
        for text, line in texts_with_json(path):
            check_json(path, line, text)


def texts_with_json(path):
    """Properties that hold JSON, and what events carry along."""
    for number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
        for key, text in re.findall(r'<(?:Property key|Event id|EfxSendEvent event)="(\w+)"[^>]*>([^<]+)<', line):
            if key in JSON_PROPERTIES or text.startswith("{") and text != "{name}":
                yield text, number


def check_settings():
    path = DATA / "data/config.txt"
    for number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
        key, _, value = line.partition(" ")
        if value.startswith(("{", "[")):
            check_json(path, number, value)
        elif key.startswith("price_") and not re.fullmatch(r"[1-9]\d*", value):
            fault(path, number, f"{key} is no price")


def check_places():
    """Of the elements on the planet: an angle and a distance from its centre."""
    path = ROOT / "assets/pictures/planet/places.txt"
    for number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
        place = re.match(r"[^#=]+= *at (\S+) (\S+) ", line)
        if "=" in line and not line.startswith("#") and not place:
            fault(path, number, "a place begins with an angle and a distance: at 20 955")
        elif place and not (0 <= float(place[1]) < 360 and 0 <= float(place[2]) <= 1000):
            fault(path, number, f"at {place[1]} {place[2]} is not on the planet")


def main():
    known = {
        "good": {good.get("name") for _, depth, tag, good in read_tags(SOURCES["good"]) if (depth, tag) == (1, "Commodity")},
        "price": names_in(SOURCES["price"], r"^(price_\w+) "),
        "easing": names_in(SOURCES["easing"], r'\{"(\w+)", ease'),
    }
    check_layouts_and_lists(known)
    check_settings()
    check_places()
    exit_with_faults()


if __name__ == "__main__":
    main()
