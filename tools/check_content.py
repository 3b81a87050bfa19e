#!/usr/bin/env python3
"""Plays every package of the data folder from its start and names what a player would stumble over, with file and line.

    tools/check_content.py [FOLDER]

It also prints how much lies in reach after every tenth discovery. FOLDER is the finished data folder: with it, the pictures that
layouts name are looked up, too.
"""
import collections
import csv
import os.path
import pathlib
import random
import re
import sys
import xml.etree.ElementTree as ElementTree

from data_files import DATA, ROOT, exit_with_faults, fault, lines_of, read_tags, sources

ACHIEVEMENTS = DATA / "data/achievements.xml"
ARTIFACTS = DATA / "data/artifacts.xml"
GOODS = DATA / "shop/commodities.xml"
SHELF = DATA / "aspect/any/shop/goods.xml"
LANGUAGE_BUTTONS = [DATA / "aspect/any/options/options.xml", DATA / "aspect/any/language/language.xml"]
WRITTEN_IN = {"EN", "DE"}    # the game itself; others are translations and may lack as much as they like

GROUP_SIZE = 10    # a pane has ten slots, and a group of a puzzle holds ten units
RESERVED = {"game", "groups", "elements", "group", "empty"}    # the screens look up their own parts by these names
GIVEN = {"Void"}    # the match games hand it out
# What code looks for on a screen, and ours do without
SPARED = {"_mask", "animated_area", "back_main", "black", "border_disable", "border_enable", "content_widget", "controller",
          "count", "element", "facebook_button", "frame", "GlowTutorialTwoAHalf", "googleplus_button", "group", "group_frame",
          "icon_buy", "icon_off", "mana_amount_label", "mana_amount_tag", "name", "pentagram_stat", "power", "promo_button",
          "share_container", "show_scene", "time", "twitter_button", "universe", "unloced_progress", "unloced_reset",
          "use_disable", "winshare_button"}
COUNTERS = "initgame_params_"    # the game server leaves such settings to the player
UNSOLD = {"key", "luck"}    # goods that only older saves hold
PLAYERS = 20    # how many play each package, each in an order of their own
PATIENCE = 20    # tries, one after the other, without anything new
WHIM = 0.05    # how readily a curious one tries what makes no sense; a careful one never does
BORED = 0.1    # of them may lose patience
WHISPERS = (10, 16)    # tries in vain after which the last finds of the journey hint at themselves; see playfield/Whisper.cpp
NEAR_LAST = 0.8    # of all finds; from then on they do
LISTENS = 0.8    # how readily a player follows such a hint
STUCK = 2    # with fewer new things in reach a player is stuck, unless the end is near
NEAR_END = 8

def rows_of(path):
    """Line number and fields of every row as the game reads them."""
    lines = path.read_text(encoding="utf-8").splitlines()
    for number, row in enumerate(csv.reader(lines, skipinitialspace=True), 1):
        yield number, [field.strip() for field in row]


class Package:
    def __init__(self, name, path):
        self.name, self.path = name, path
        episode = ElementTree.parse(path).getroot()
        missing = [part for part in ("GameType", "Save", "Elements", "Reactions", "Start") if episode.find(part) is None]
        if missing:
            fault(path, 1, f"an episode needs {', '.join(f'<{part}>' for part in missing)}")
            exit_with_faults()
        self.type = episode.findtext("GameType")
        self.save = episode.findtext("Save")
        self.properties = {p.get("key"): p.text for p in episode.iterfind("Properties/Property")}
        self.commands = [(action.get("cmd"), action.get("param")) for action in episode.iter("Action")]
        self.conditions = list(episode.iterfind("Actions/Condition"))
        self.start = {e.text: int(e.get("count", 1)) for e in episode.iterfind("Start/Element")}
        self.read_elements(path.parent / episode.findtext("Elements"))
        self.read_reactions(path.parent / episode.findtext("Reactions"))
        for name in self.start.keys() - self.elements.keys():
            fault(path, self.line(name), f"the player starts with {name}, which is no element here")

    def line(self, text):
        return lines_of(self.path, r'[>"]([^<>"]+)[<"]').get(text, 1)

    def read_elements(self, path):
        self.elements_path, self.elements = path, {}
        self.element_lines = lines_of(path, r">([^<]+)</Element>")
        group_lines = lines_of(path, r'group="([^"]+)"')
        for element in ElementTree.parse(path).getroot():
            if element.text in self.elements:
                fault(path, self.element_lines[element.text], f"{element.text} is listed twice")
            if "group" not in element.keys():
                fault(path, self.element_lines[element.text], f"{element.text} has no group")
            self.elements[element.text] = {"group": "", **element.attrib}
        for group, size in collections.Counter(e["group"] for e in self.elements.values()).items():
            if size > GROUP_SIZE:
                fault(path, group_lines[group], f"{group} has {size} elements, {GROUP_SIZE} fit")
            if group in RESERVED:
                fault(path, group_lines[group], f"no group can be called {group}")

    def read_reactions(self, path):
        if path.suffix == ".csv":
            rows = [(number, row) for number, row in rows_of(path) if any(row) and not row[0].startswith("#")]
            for number, row in rows:
                if len(row) < 3 or "" in row:
                    fault(path, number, "a reaction is two elements and what comes of them, with commas between")
            rows = [(number, row) for number, row in rows if len(row) > 2]
        else:
            numbers = [n for n, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1) if "<Reaction " in line]
            rows = [(n, [r.attrib[key] for key in sorted(r.keys())]) for n, r in zip(numbers, ElementTree.parse(path).getroot())]
        self.reactions, known = {}, {}
        for number, row in rows:
            for name in row:
                if name not in self.elements:
                    fault(path, number, f"{name} is no element here")
            pair = tuple(sorted(row[:2]))
            if known.setdefault(pair, number) != number:
                fault(path, number, f"{pair[0]} and {pair[1]} already react in line {known[pair]}")
            self.reactions[pair] = row[2:]

    def adult(self):
        return {name for name, element in self.elements.items() if element.get("adult") == "1"}

    def new_pairs(self, known, hidden=frozenset()):
        return [pair for pair, results in self.reactions.items()
                if known.issuperset(pair) and not hidden.intersection(results) and not known.issuperset(results)]

    def play(self, order, hidden=frozenset()):
        """Makes one new thing after the other. Gives all that is known in the end and, for each step, how many pairs gave
        something new."""
        known, road = set(self.start), []
        while True:
            new = self.new_pairs(known, hidden)
            if not new:
                return known, road
            road.append(len(new))
            known.update(self.reactions[order.choice(new)])

    def tell_story(self, order, hidden):
        """Plays a quest until it is complete. Gives the lines that it shows on the way, or None when there is no end."""
        known, lines, ahead = set(self.start), [], list(self.conditions)
        wanted = {name for name, element in self.elements.items() if element.get("quest") == "1"}

        def holds(condition):
            elements = set(condition.get("elements", "").split(","))
            return {"initial": True, "any_element": bool(elements & known), "check_elements": elements - hidden <= known,
                    "quest_elements": wanted - hidden <= known}[condition.get("class")]

        while True:
            for condition in filter(holds, list(ahead)):
                ahead.remove(condition)
                lines += [action.get("param") for action in condition if action.get("cmd") == "set_status"]
                if any(action.get("cmd") == "complete" for action in condition):
                    return lines
            new = self.new_pairs(known, hidden)
            if not new:
                return None
            known.update(self.reactions[order.choice(new)])

    def try_out(self, order, sensible, whim):
        """Plays as people do to the last find: picks up something, newer things more often, and looks for what may go with it.
        Never the same pair twice. Only on a `whim` a pair that makes no sense, or one whose result is plain to see since either
        of them has made it before, or since its group has no gaps. Gives the runs of tries without a find."""
        goal = self.play(random.Random(0))[0]
        wanted = {name for name in goal if self.elements[name].get("quest") == "1"} or goal
        gaps = collections.Counter(self.elements[name]["group"] for name in goal - self.start.keys())
        known, tried, seen, runs, whisper = list(self.start), set(), set(), [0], None
        while not wanted.issubset(known):
            near_last = len(known) - len(self.start) >= NEAR_LAST * (len(goal) - len(self.start))
            if self.type == "main" and near_last and runs[-1] == WHISPERS[0] and not whisper:
                whisper = order.choice(self.new_pairs(set(known)))
            age = min(int(order.expovariate(4 / len(known))), len(known) - 1)
            listens = whisper and order.random() < LISTENS
            pair = tuple(sorted((whisper[0] if listens else known[-1 - age], order.choice(known))))
            if listens and runs[-1] >= WHISPERS[1]:
                pair = whisper
            results = self.reactions.get(pair, [])
            is_plain = results and all(
                name in known and (not gaps[self.elements[name]["group"]] or seen.intersection((source, name) for source in pair))
                for name in results)
            if pair in tried or (is_plain or pair not in sensible) and order.random() >= whim:
                continue
            tried.add(pair)
            seen.update((name, result) for name in pair for result in results)
            new = [name for name in results if name not in known]
            gaps.subtract(self.elements[name]["group"] for name in new)
            known += new
            runs[-1] += 1
            if new:
                runs.append(0)
                whisper = None
        return runs

    def solve(self):
        """The least number of reactions that lead to the target of a puzzle, or None."""
        start = tuple(sorted(self.start.items()))
        queue, seen = collections.deque([(start, 0)]), {start}
        while queue:
            state, depth = queue.popleft()
            stock = collections.Counter(dict(state))
            if stock[self.properties["targetElement"]]:
                return depth
            for pair, results in self.reactions.items():
                sources = collections.Counter(pair)
                if sources - stock:
                    continue
                after = stock - sources + collections.Counter(results)
                groups = collections.Counter()
                for name, count in after.items():
                    groups[self.elements[name]["group"]] += count
                state = tuple(sorted(after.items()))
                if state not in seen and max(groups.values()) <= GROUP_SIZE:
                    seen.add(state)
                    queue.append((state, depth + 1))
        return None


def check_play(package):
    if package.type == "puzzle":
        least = package.solve()
        if str(least) != package.properties["minimumReactions"]:
            fault(package.path, package.line("minimumReactions"),
                  f"the shortest solution takes {least} reactions" if least else "this puzzle can't be solved")

    walks = [package.play(random.Random(player)) for player in range(PLAYERS)]
    known = walks[0][0]
    for name in package.elements.keys() - known - GIVEN:
        fault(package.elements_path, package.element_lines[name], f"{name} can't be reached")
    adult = package.adult()
    for name in known - package.play(random.Random(0), adult)[0] - adult:
        fault(package.elements_path, package.element_lines[name], f"{name} can't be reached in children's mode")

    # The leanest moment of all players after each number of discoveries
    reach = [min(road[step] for _, road in walks if step < len(road)) for step in range(max(len(road) for _, road in walks))]
    if package.type == "main":
        for step, pairs in enumerate(reach[:-NEAR_END]):
            if pairs < STUCK:
                fault(package.path, 1, f"after {step} discoveries only {pairs} pair gives something new")
    print(f"{package.name}: {len(package.elements)} elements, {len(package.reactions)} reactions; "
          f"new ones in reach after 0, 10, 20 ... discoveries: {', '.join(map(str, reach[::10]))}")


def check_stories(packages):
    """Each quest comes to its end, and tells its chapters in their order, whatever is found first."""
    for package in packages:
        if package.type != "quest":
            continue
        chapters = [parameter for command, parameter in package.commands if command == "set_status"]
        for mode, hidden in {"": frozenset(), " in children's mode": package.adult()}.items():
            stories = [package.tell_story(random.Random(player), hidden) for player in range(PLAYERS)]
            if None in stories:
                fault(package.path, 1, f"this quest has no end{mode}")
            for lines in filter(None, stories):
                for line, following in zip(lines, lines[1:]):
                    if chapters.index(following) < chapters.index(line):
                        fault(package.path, package.line(following), f"{following} may come after {line}{mode}")
    print("All quests come to their end, also in children's mode.")


def check_pace(packages):
    """What reacts anywhere makes sense everywhere, so the player tries it."""
    played = [package for package in packages if package.type in ("main", "quest")]
    sensible = {pair for package in played for pair in package.reactions}
    for package in played:
        for kind, testers, whim in (("curious", 100, WHIM), ("careful", 20, 0)):
            runs = [max(package.try_out(random.Random(player), sensible, whim)) for player in range(testers)]
            bored = sum(run > PATIENCE for run in runs)
            result = f"{bored} of {testers} {kind} players try more than {PATIENCE} pairs in vain"
            if bored > BORED * testers:
                fault(package.path, 1, result)
            elif bored:
                print(f"{package.name}: {result}")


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
                ("gameName", "winMsg", "unlockNotificationMsg", "wayOnTitle", "wayOnStays", "wayOnHiding")]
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
        for name in elements - links.keys():
            fault(folder / "knowledge.xml", 1, f"{name} has no link, so its button to the encyclopedia is dead")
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
    for package in packages:
        for name in package.elements.keys() - drawn("elements*.txt"):
            fault(package.elements_path, package.element_lines[name], f"{name} has no picture in assets/pictures/icons/")
        for name in package.elements.keys() - settled if package.type == "main" else ():
            fault(package.elements_path, package.element_lines[name], f"{name} has no place in assets/pictures/planet/places.txt")
        for group in {element["group"] for element in package.elements.values()} - drawn("groups*.txt"):
            fault(package.elements_path, lines_of(package.elements_path, r'group="([^"]+)"')[group], f"{group} has no picture")

    goods, looks = ROOT / "assets/pictures/recipes/goods.txt", {}
    for picture, line in lines_of(goods, r"^([^#=]+=.+)").items():
        name, look = map(str.strip, picture.split("="))
        if looks.setdefault(look, name) != name:
            fault(goods, line, f"{name} looks like {looks[look]}")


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
    classes = lines_of(ROOT / "goods/RegisterGoods.cpp", r'"(\w+)"')
    bases = [name for path in sources(".h") for name in lines_of(path, r"class (\w+) : public Commodity$")]
    cards, counted = lines_of(SHELF, r'commodity="(\w+)"'), {}
    for line, depth, tag, good in read_tags(GOODS):
        if (depth, tag) != (1, "Commodity"):
            continue
        name, kind, setting = good.get("name"), good.get("class"), good.get("setting")
        missing = [attribute for attribute in ("name", "class", "icon", "icon_big", "title", "short_desc", "long_desc", "amount")
                   if not good.get(attribute)]
        if missing:
            fault(GOODS, line, f"{name} has no {', '.join(missing)}")
        if kind and kind not in classes:
            fault(GOODS, line, f"{name} can't be a {kind}, but one of {', '.join(classes)}")
        elif kind and (kind == "CommodityInConfig" or kind not in bases) and not (setting or "").startswith(COUNTERS):
            fault(GOODS, line, f'{name} needs a setting that counts it, such as "{COUNTERS}{name}"')
        if setting and counted.setdefault(setting, name) != name:
            fault(GOODS, line, f"{setting} counts {counted[setting]} already")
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


def find_used(layouts, called):
    """The layout files that the list of screens and the code lead to, directly or by others."""
    used, ahead = set(), ["layouts.xml", *(name for name in layouts if called & {name, name.partition("/")[2]})]
    while ahead:
        name = ahead.pop()
        if name in used or name not in layouts:
            continue
        used.add(name)
        for file in lines_of(layouts[name], r'="([^"%{}]+\.xml)"'):
            ahead += [file.lstrip("/"), os.path.normpath(os.path.join(os.path.dirname(name), file))]
    return used


def check_layouts(pictures):
    """Every shape of screen has its own layouts and shares those in any/."""
    aspects, parts = DATA / "aspect", ROOT / "assets/pictures/parts"
    particles = {str(path.relative_to(parts)) for path in parts.rglob("*.xml")}
    called = {file.lstrip("/") for path in sources(".cpp", ".h") for file in lines_of(path, r'"([^"%]+\.xml)"')}
    coded = {name for path in sources() for name in lines_of(path, r'changeLayout\("(\w+)"')}
    screens, ways = {}, {}
    for shape in sorted(path.name for path in aspects.iterdir() if path.name != "any"):
        layouts = {str(path.relative_to(folder)): path for folder in (aspects / "any", aspects / shape)
                   for path in folder.rglob("*.xml")}
        for name, path in sorted(layouts.items()):
            for file, line in lines_of(path, r'="([^"%{}]+\.(?:xml|png))"').items():
                there = layouts.keys() | particles if file.endswith(".xml") else pictures
                places = {file.lstrip("/"), os.path.normpath(os.path.join(os.path.dirname(name), file))}
                if there is not None and not places & there:
                    fault(path, line, f"there is no {file} for {shape}")
        used = [layouts[name] for name in find_used(layouts, called)]
        screens[shape] = {name for path in used for name in lines_of(path, r'<Layout name="(\w+)"')}
        ways[shape] = {name: (path, line) for path in used
                       for name, line in lines_of(path, r'cmd="(?:layout|on_right|main_game)" param="(\w+)"').items()}
        for name, place in ways[shape].items():
            if name not in screens[shape] | {"back"}:
                fault(*place, f"{shape} has no screen {name}")
    for shape in screens:
        for screen in screens[shape] & set().union(*ways.values()) - ways[shape].keys() - coded:
            fault(aspects / shape, 1, f"nothing leads to {screen}")


def check_calls():
    """What code and data files call by name: screens and their parts, sounds, play lists."""
    data, layouts = sorted(DATA.rglob("*.xml")), list((DATA / "aspect").rglob("*.xml"))
    named = lambda pattern, paths: {name for path in paths for name in lines_of(path, pattern)}
    sounds = named(r'<Sound name="(\w+)"', data)
    calls = [
        ("screen", r'(?:changeLayout\(|cmd="(?:show_)?layout" param=)"(\w+)"',
         named(r'<Layout name="(\w+)"', layouts) | {"back"}),
        ("part of a screen", r'\b(?:findChild\w*(?:<\w+>)?|setChildVisible)\("(\w+)"[,)]',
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
    for path in DATA.rglob("*.*"):
        try:
            path.read_text(encoding="utf-8")
        except UnicodeDecodeError as error:
            fault(path, path.read_bytes()[:error.start].count(b"\n") + 1, "this is no UTF-8")
            continue
        if path.suffix == ".xml":
            read_tags(path)
    exit_with_faults()    # nothing can be said about files that can't be read

    listing = DATA / "data/quorvane.xml"
    entries = ElementTree.parse(listing).getroot()
    for file, line in lines_of(listing, r'file="([^"]*)"').items():
        if not (listing.parent / file).is_file():
            fault(listing, line, f"there is no {file}")
    exit_with_faults()
    packages = [Package(entry.get("name"), listing.parent / entry.get("file")) for entry in entries]
    exit_with_faults()    # all that follows builds on these
    names = {package.name for package in packages}
    saves = {}
    for entry, package in zip(entries, packages):
        if saves.setdefault(package.save, package.name) != package.name:
            fault(package.path, package.line(package.save), f"{saves[package.save]} is saved under this name, too")
        opened = [parameter for command, parameter in package.commands if command in ("unlock", "next_episode")]
        for name in [entry.get("next"), *opened]:
            if name and name not in names:
                fault(package.path, package.line(name), f"there is no package {name}")
        check_play(package)

    check_stories(packages)
    check_pace(packages)
    elements = {name for package in packages for name in package.elements}
    check_texts(packages, elements)
    check_pictures(packages, elements)
    check_calls()
    pictures = find_pictures(pathlib.Path(sys.argv[1])) if len(sys.argv) > 1 else None
    check_achievements(pictures)
    check_goods(pictures)
    check_artifacts(packages, pictures)
    check_layouts(pictures)
    check_teasers(packages)
    exit_with_faults()
    print(f"{len(packages)} packages with {len(elements)} elements can be played.")


if __name__ == "__main__":
    main()
