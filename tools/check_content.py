#!/usr/bin/env python3
"""Names what the data folder lacks, with file and line: texts, pictures, cards in the shop, ways to a screen.

    tools/check_content.py [FOLDER]

FOLDER is the finished data folder: with it, the pictures that data files name are looked up, too.
"""
import os.path
import pathlib
import random
import re
import sys
import xml.etree.ElementTree as ElementTree

from data_files import DATA, ROOT, exit_with_faults, fault, lines_of, read_tags, sources
from game_packages import read_packages, rows_of

PACKAGES = DATA / "data/quorvane.xml"
HIDDEN = DATA / "data/hog/hog.xml"
ACHIEVEMENTS = DATA / "data/achievements.xml"
ARTIFACTS = DATA / "data/artifacts.xml"
GOODS = DATA / "shop/commodities.xml"
SHELF = DATA / "aspect/any/shop/goods.xml"
LANGUAGE_BUTTONS = [DATA / "aspect/any/options/options.xml", DATA / "aspect/any/language/language.xml"]
WRITTEN_IN = {"EN", "DE"}    # the game itself; others are translations and may lack as much as they like

# What code looks for on a screen, and ours do without
SPARED = {"_mask", "animated_area", "back_main", "black", "border_disable", "border_enable", "button_bottom_desc",
          "content_widget", "controller", "count", "element", "facebook_button", "frame", "GlowTutorialTwoAHalf",
          "googleplus_button", "group", "group_frame", "icon_buy", "icon_off", "mana_amount_label", "mana_amount_tag", "name",
          "pay_by_sms", "pentagram_stat", "power", "promo_button", "share_container", "show_scene", "time", "twitter_button",
          "universe", "unloced_progress", "unloced_reset", "use_disable", "winshare_button"}
UNSOLD = {"key", "luck"}    # goods that only older saves hold


def read_texts(folder):
    """Key to text, file and line. Later files never replace a text."""
    texts = {}
    for path in sorted(folder.glob("*.xml")):
        root = ElementTree.parse(path).getroot()
        lines = lines_of(path, r'name="([^"]+)"')
        if root.tag == "Localization":
            for entry in root.iter("String"):
                if entry.get("name") in texts:
                    fault(path, lines[entry.get("name")], f"{entry.get('name')} already has a text")
                texts.setdefault(entry.get("name"), (entry.text or "", path, lines[entry.get("name")]))
    return texts


def read_languages():
    """Texts of the languages that the game is written in. Each other one gets a line of what is still to do."""
    languages = {folder.name: read_texts(folder) for folder in sorted((DATA / "localization").iterdir()) if folder.is_dir()}
    english = languages["EN"]
    for name in languages.keys() - WRITTEN_IN:
        texts = languages.pop(name)
        folder, done = DATA / "localization" / name, len(english.keys() & texts.keys())
        to_do = [f"{done:,} of {len(english):,} texts are translated"]
        to_do += [f"no {file}" for file in ("interface.xml", "knowledge.xml", "messages.txt", "quotes.txt")
                  if not (folder / file).exists()]
        to_do += [f"no button in {path.relative_to(ROOT)}" for path in LANGUAGE_BUTTONS
                  if f'<Button name="{name}"' not in path.read_text(encoding="utf-8")]
        print(f"{name}: {', '.join(to_do)}")
    return languages


def check_texts(packages, elements):
    languages = read_languages()
    placeholders = lambda text: re.findall(r"%[a-z0-9]+", text)

    wanted = {}    # key to where it is asked for
    for package in packages:
        for name, element in package.elements.items():
            wanted.setdefault(name, (package.elements_path, package.element_lines[name]))
            wanted.setdefault(element["group"], (package.elements_path, package.element_lines[name]))
        keys = [package.properties.get(key) for key in
                ("gameName", "winMsg", "unlockNotificationMsg", "wayOnTitle", "wayOnStays", "wayOnHiding",
                 "wayOnFinished")]
        for key in keys + [parameter for command, parameter in package.commands if command == "set_status"]:
            if key:
                wanted.setdefault(key, (package.path, package.line(key)))
    for key, line in lines_of(ARTIFACTS, r"<(?:Name|Enigma|Desc)>([^<]*)<").items():
        wanted.setdefault(key, (ARTIFACTS, line))
    for path in DATA.glob("data/hog/*.xml"):
        for key, line in lines_of(path, r'(?:<(?:Name|Desc|Msg)>|"unlockMsg": ")(\w+)').items():
            wanted.setdefault(key, (path, line))
    for path in sorted(DATA.rglob("*.xml")):
        if "localization" not in path.parts:
            for key, line in lines_of(path, r'\b(?:text|alias|format|title|header|short_desc|long_desc)="([A-Z][A-Z0-9_]+)"').items():
                wanted.setdefault(key, (path, line))
    for key, line in lines_of(ACHIEVEMENTS, r'\b(?:name|desc)="([^"]+)"').items():
        wanted.setdefault(key, (ACHIEVEMENTS, line))
    filled = {}    # code puts something in
    for path in sources():
        for key, line in lines_of(path, r'\b(?:localizedText|showMessageBox(?:OfType)?)\([^;]*?"([A-Z][A-Z0-9_]+)"').items():
            wanted.setdefault(key, (path, line))
        for key, line in lines_of(path, r'"(MESSAGEBOX_[A-Z_]+)"').items():
            wanted.setdefault(key, (path, line))
        filled |= lines_of(path, r'formatString\(localizedText\("(\w+)"')

    for language, texts in languages.items():
        for key, place in wanted.items():
            if not texts.get(key, [""])[0]:
                fault(*place, f"{key} has no text in {language}")
        names = {}
        for key in elements:
            name = texts.get(key, [key])[0].replace("|", "")
            if name in names:
                fault(*texts[key][1:], f"{key} and {names[name]} are both called {name}")
            names[name] = key
        for key, (text, path, line) in texts.items():
            for other, others in languages.items():
                if key not in others:
                    fault(path, line, f"{key} is missing in {other}")
                elif placeholders(text) != placeholders(others[key][0]):
                    fault(path, line, f"the placeholders differ from those in {other}")
            if key in filled and not placeholders(text):
                fault(path, line, f"{key} needs a place for what the game puts in")

    pairs = {pair for package in packages for pair in package.reactions}
    for folder in (DATA / "localization" / language for language in languages):
        links = lines_of(folder / "knowledge.xml", r'name="([^"]+)"')
        for name in (elements | lines_of(ARTIFACTS, r'id="([^"]+)"').keys()) - links.keys():
            fault(folder / "knowledge.xml", 1, f"{name} has no link to the encyclopedia")
        for number, row in rows_of(folder / "quotes.txt"):
            if len(row) > 1 and row[0] not in elements or len(row) > 3:
                fault(folder / "quotes.txt", number, f"{row[0]} is no element" if len(row) < 4 else "a comma outside quotes")
        for number, row in rows_of(folder / "messages.txt"):
            if len(row) > 2 and tuple(sorted(row[:2])) not in pairs:
                fault(folder / "messages.txt", number, f"{row[0]} and {row[1]} react nowhere")


def check_pictures(packages, elements):
    icons = ROOT / "assets/pictures/icons"
    drawn = lambda pattern: {name for path in icons.glob(pattern) for name in lines_of(path, r"^([^#=]+?) *=")}
    settled = lines_of(ROOT / "assets/pictures/planet/places.txt", r"^([^#=]+?) *=").keys()
    ways = {path.stem for path in (ROOT / "assets/pictures/parts/episodes").glob("*.svg")}
    for package in packages:
        for name in package.elements.keys() - drawn("elements*.txt"):
            fault(package.elements_path, package.element_lines[name], f"{name} has no picture in assets/pictures/icons/")
        for name in package.elements.keys() - settled if package.type == "main" else ():
            fault(package.elements_path, package.element_lines[name], f"{name} has no place in assets/pictures/planet/places.txt")
        if package.type in ("main", "quest") and f"episodes/{package.name}" not in drawn("pictures_episodes.txt"):
            fault(package.path, 1, f"{package.name} has no picture in assets/pictures/icons/pictures_episodes.txt")
        if package.type == "main" and package.following and f"on_from_{package.name}" not in ways:
            fault(package.path, 1, f"the way on from {package.name} has no picture in assets/pictures/parts/episodes/")
        for group in {element["group"] for element in package.elements.values()} - drawn("groups*.txt"):
            fault(package.elements_path, lines_of(package.elements_path, r'group="([^"]+)"')[group], f"{group} has no picture")

    goods, looks = ROOT / "assets/pictures/recipes/goods.txt", {}
    for picture, line in lines_of(goods, r"^([^#=]+=.+)").items():
        name, look = map(str.strip, picture.split("="))
        if looks.setdefault(look, name) != name:
            fault(goods, line, f"{name} looks like {looks[look]}")


def check_ways(packages):
    """Whatever there is to play is listed, and opens from the start or by playing. The way on is told."""
    listed = {package.path for package in packages}
    given = lines_of(PACKAGES, r'<Package name="(\w+)"[^>]* unlocked="1"')
    opened = {parameter for package in packages for command, parameter in package.commands if command == "unlock"}
    logged = lines_of(ACHIEVEMENTS, r'openfeintid="go_to_(\w+)"')
    for path in set(DATA.glob("data/*/episode.xml")) - listed:
        fault(path, 1, f"{PACKAGES.relative_to(ROOT)} doesn't list it")
    for package in packages:
        if package.name not in given.keys() | opened:
            fault(package.path, 1, f"nothing unlocks {package.name}")
        if package.type != "main" or not package.following:
            continue
        for text in {"wayOnTitle", "wayOnStays", "wayOnHiding"} - package.properties.keys():
            fault(package.path, 1, f"it has no {text}, though the journey goes on")
        if package.following not in logged:
            fault(ACHIEVEMENTS, 1, f"the log doesn't tell of the way to {package.following}")
    hidden = {DATA / file for file in lines_of(HIDDEN, r"<Game>([^<]+)<")}
    for path in set(HIDDEN.parent.glob("*.xml")) - hidden - {HIDDEN}:
        fault(path, 1, f"{HIDDEN.relative_to(ROOT)} doesn't list it")


def check_achievements(pictures):
    """Each can be earned, and has a picture and a card on the screen of every shape."""
    rules = "".join((ROOT / path).read_text(encoding="utf-8") for path in
                    ("product/AchievementsCheckerQuorvane.cpp", "progression/achievements/AchievementsMng.cpp"))
    achievements = lines_of(ACHIEVEMENTS, r'openfeintid="([^"]*)"')
    for name, line in achievements.items():
        constant = re.search(rf'(\w+) = "{name}"', rules)
        if f'"{name}"' not in rules or constant and not re.search(rf"\b{constant[1]}\b(?! =)", rules):
            fault(ACHIEVEMENTS, line, f"nothing that the player does gives {name}")
    for path in DATA.glob("aspect/*/achievements/list.xml"):
        cards = lines_of(path, r'name="a(\w+)"')
        for name in achievements.keys() - cards.keys():
            if not name.startswith("go_to_"):    # told in the log alone
                fault(path, 1, f"{name} has no card")
        for name in cards.keys() - achievements.keys():
            fault(path, cards[name], f"there is no achievement {name}")
    for file, line in lines_of(ACHIEVEMENTS, r'image="([^"]*)"').items():
        if pictures is not None and file not in pictures:
            fault(ACHIEVEMENTS, line, f"there is no {file}")


def check_goods(pictures):
    """An entry says all that the game needs to know, and whatever has a price can be bought."""
    known = lines_of(ROOT / "goods/RegisterGoods.cpp", r'registerFactory<\w+>\("(\w+)"')
    cards = lines_of(SHELF, r'commodity="(\w+)"')
    for line, depth, tag, good in read_tags(GOODS):
        if (depth, tag) != (1, "Commodity"):
            continue
        name = good.get("name")
        missing = [attribute for attribute in ("name", "icon", "icon_big", "title", "short_desc", "long_desc", "amount")
                   if not good.get(attribute)]
        if missing:
            fault(GOODS, line, f"{name} has no {', '.join(missing)}")
        if name not in known:
            fault(GOODS, line, f"{name} has no line in goods/RegisterGoods.cpp")
        if "price" in good and name not in cards.keys() | UNSOLD:
            fault(GOODS, line, f"{name} has a price, but no card in {SHELF.relative_to(ROOT)}")
        for file in {good.get("icon"), good.get("icon_big")} - {None}:
            if pictures is not None and file not in pictures:
                fault(GOODS, line, f"{name} has no picture {file}")


def check_artifacts(packages, pictures):
    """They are made of what is found on the journey, in children's mode, too."""
    found = set()
    for package in packages:
        if package.type == "main":
            found |= package.play(random.Random(0), package.adult())[0]
    lines = lines_of(ARTIFACTS, r'id="([^"]+)"')
    for menu in DATA.glob("aspect/*/artifacts_menu/artifacts_menu.xml"):
        places = sum(tag == "Button" for path in menu.parent.glob("slots_*.xml") for _, _, tag, _ in read_tags(path))
        if places < len(lines):
            fault(menu, 1, f"{len(lines)} artifacts have {places} places")
    for artifact in ElementTree.parse(ARTIFACTS).getroot():
        name = artifact.get("id")
        for element in (artifact.findtext("Elements") or "nothing").split(","):
            if element.strip() not in found:
                fault(ARTIFACTS, lines[name], f"{name} needs {element.strip()}, which nobody finds on the journey")
        for form in ("CloseImg", "OpenImg"):
            if pictures is not None and artifact.findtext(form) not in pictures:
                fault(ARTIFACTS, lines[name], f"{name} has no picture {artifact.findtext(form)}")


def check_teasers(packages):
    """A scene is there, knows its parts, and leads on; its lines are looked up with all other texts."""
    scenes = {}
    for listing in DATA.glob("aspect/any/**/layouts.xml"):
        for line, _, _, entry in read_tags(listing):
            if entry.get("class") == "Teaser":
                scenes[entry["name"]] = (listing, line, listing.parent / entry["xml"])
    shown = {}
    for package in packages:
        for command, name in package.commands:
            if command == "show_teaser":
                shown[name] = package
                if name not in scenes:
                    fault(package.path, package.line(name), f"there is no scene {name}")
    tracks = lines_of(DATA / "sounds/music.xml", r'<Track name="(\w+)"')
    sounds = lines_of(DATA / "sounds/sounds.xml", r'<Sound name="(\w+)"')
    for name, (listing, line, path) in scenes.items():
        if name not in shown:
            fault(listing, line, f"no episode shows {name}")
        tags = read_tags(path)
        parts = {tag[3].get("name") for tag in tags if tag[2] != "Action"}
        last = tags[-1][0]
        for line, depth, tag, attributes in tags:
            item = attributes.get("item")
            if item and item not in parts:
                fault(path, line, f"there is no {item} in this scene")
            if attributes.get("name") == "voice" and attributes.get("id") not in sounds:
                fault(path, line, f"there is no voice called {attributes.get('id')}")
            if depth == 0 and attributes.get("music") not in tracks:
                fault(path, line, f"there is no music called {attributes.get('music')}")
        ends = [attributes for _, _, tag, attributes in tags if tag in ("Stage", "Action")]
        if not ends or ends[-1].get("name") != "command":
            fault(path, last, "nothing leads on from here")


def find_pictures(built):
    return {str(path.relative_to(folder)) for folder in built.glob("aspect/*/resolution/*") for path in folder.rglob("*.png")}


def find_called():
    """The layout files that code and other data files name, and the beginnings of names that code completes."""
    code, data = list(sources(".cpp", ".h")), (path for path in DATA.rglob("*.xml") if "aspect" not in path.parts)
    called = {file.lstrip("/") for path in code for file in lines_of(path, r'"([^"%]+\.xml)"')}
    called |= {file.lstrip("/") for path in data for file in lines_of(path, r'[">]([\w/]+\.xml)[<"]')}
    return called, tuple({start for path in code for start in lines_of(path, r'"/?([a-z]\w*/\w*)(?:%|" \+)')})


def find_used(layouts, called, begun):
    """The layout files that the list of screens, code and data lead to, directly or by others."""
    used, ahead = set(), ["layouts.xml", *(name for name in layouts
                                           if called & {name, name.partition("/")[2]} or name.startswith(begun))]
    while ahead:
        name = ahead.pop()
        if name in used or name not in layouts:
            continue
        used.add(name)
        for file in lines_of(layouts[name], r'="([^"%{}]+\.xml)"'):
            ahead += [file.lstrip("/"), os.path.normpath(os.path.join(os.path.dirname(name), file))]
    return used


def check_layouts(packages, pictures):
    """Every shape of screen has its own layouts and shares those in any/. Each game has its tile there."""
    aspects, parts = DATA / "aspect", ROOT / "assets/pictures/parts"
    particles = {str(path.relative_to(parts)) for path in parts.rglob("*.xml")}
    called, begun = find_called()
    coded = {name for path in sources() for name in lines_of(path, r'changeLayout\("(\w+)"')}
    screens, ways, idle = {}, {}, set(aspects.rglob("*.xml"))
    for shape in sorted(path.name for path in aspects.iterdir() if path.name != "any"):
        layouts = {str(path.relative_to(folder)): path for folder in (aspects / "any", aspects / shape)
                   for path in folder.rglob("*.xml")}
        for name, path in sorted(layouts.items()):
            for file, line in lines_of(path, r'="([^"%{}]+\.(?:xml|png))"').items():
                there = layouts.keys() | particles if file.endswith(".xml") else pictures
                places = {file.lstrip("/"), os.path.normpath(os.path.join(os.path.dirname(name), file))}
                if there is not None and not places & there:
                    fault(path, line, f"there is no {file} for {shape}")
        used = [layouts[name] for name in find_used(layouts, called, begun)]
        idle.difference_update(used)
        screens[shape] = {name for path in used for name in lines_of(path, r'<Layout name="(\w+)"')}
        ways[shape] = {name: (path, line) for path in used
                       for name, line in lines_of(path, r'cmd="(?:layout|on_right|main_game)" param="(\w+)"').items()}
        tiles = {name for path in used for name in lines_of(path, r'<EpisodeButton name="(\w+)"')}
        restarted = {name for path in used for name in lines_of(path, r'<Victim [^>]*name_episode="(\w+)"')}
        cards = {name for path in used for name in lines_of(path, r'<HOGEpisodeControl [^>]*name="(\w+)"')}
        for path in HIDDEN.parent.glob("*.xml"):
            for name in lines_of(path, r'<Game id="(\w+)"').keys() - cards:
                fault(path, 1, f"{name} has no card in the menu of {shape}")
        for package in packages:
            if package.type in ("main", "quest", "puzzle") and package.name not in tiles:
                fault(package.path, 1, f"{package.name} has no tile in the menus of {shape}")
            if package.type in ("main", "quest") and package.name not in restarted:
                fault(package.path, 1, f"{package.name} has no Victim in the menus of {shape}: nobody can start it over")
            if package.type == "quest" and f"{package.name}_progress" not in screens[shape]:
                fault(package.path, 1, f"{package.name} has no picture of its progress for {shape}")
        for name, place in ways[shape].items():
            if name not in screens[shape] | {"back"}:
                fault(*place, f"{shape} has no screen {name}")
    for shape in screens:
        for screen in screens[shape] & set().union(*ways.values()) - ways[shape].keys() - coded:
            fault(aspects / shape, 1, f"nothing leads to {screen}")
    for path in idle:
        fault(path, 1, "nothing leads to this file")


def check_calls():
    """What code and data files call by name: screens and their parts, sounds, play lists."""
    data, layouts = sorted(DATA.rglob("*.xml")), list((DATA / "aspect").rglob("*.xml"))
    named = lambda pattern, paths: {name for path in paths for name in lines_of(path, pattern)}
    sounds = named(r'<Sound name="(\w+)"', data)
    calls = [
        ("screen", r'(?:changeLayout\(|cmd="(?:show_)?layout" param=)"(\w+)"',
         named(r'<Layout name="(\w+)"', layouts) | {"back"}),
        ("part of a screen", r'\b(?:findChild\w*(?:<\w+>)?\(|setChildVisible\(|setChild(?:Text|Image)\([^,]+, )"(\w+)"[,)]',
         named(r'\bname="([^"]+)"', layouts) | named(r'Widget>?\("(\w+)"', sources(".cpp", ".h")) | SPARED),
        ("sound", r'(?:[pP]lay(?:Sound)?(?:IfEnabled)?>?\(|\bsound=)"((?!sfx_)[a-z]\w+)"', sounds),
        ("sound", r'key="sfx_\w+">(\w+)<', sounds),
        ("play list", r'\b(?:setPlayList\(|play_list=)"(\w+)"', named(r'<PlayList name="(\w+)"', data)),
    ]
    for path in [*data, *sources()]:
        for kind, pattern, known in calls:
            for name, line in lines_of(path, pattern).items():
                if name not in known:
                    fault(path, line, f"there is no {kind} called {name}")

    listings = [path for path in layouts if path.name == "layouts.xml"]
    callers = [*sources(), *DATA.glob("data/*.xml"), *DATA.glob("data/*/episode.xml"),
               *(path for path in layouts if path not in listings)]
    called = named(r'[">](\w+)["<]', callers)
    for path in listings:
        for name, line in lines_of(path, r'<Layout name="(\w+)"').items():
            if name not in called:
                fault(path, line, f"nothing leads to {name}")
        listed = set()
        for line, _, tag, attributes in read_tags(path):
            name = attributes.get("name")
            if tag == "Layout" and name in listed:
                fault(path, line, f"there is a screen {name} already")
            listed.add(name)


def main():
    packages = read_packages()
    elements = {name for package in packages for name in package.elements}
    check_texts(packages, elements)
    check_pictures(packages, elements)
    check_calls()
    pictures = find_pictures(pathlib.Path(sys.argv[1])) if len(sys.argv) > 1 else None
    check_achievements(pictures)
    check_goods(pictures)
    check_artifacts(packages, pictures)
    check_layouts(packages, pictures)
    check_ways(packages)
    check_teasers(packages)
    exit_with_faults()
    print(f"Nothing is missing for {len(packages)} packages with {len(elements)} elements.")


if __name__ == "__main__":
    main()
