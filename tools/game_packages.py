"""The packages of the game as it reads them, and players who play them."""
import collections
import csv
import random
import re
import xml.etree.ElementTree as ElementTree

from data_files import DATA, ROOT, exit_with_faults, fault, lines_of, read_tags

GROUP_SIZE = 10    # a pane has ten slots, and a group of a puzzle holds ten units
RESERVED = {"game", "groups", "elements", "group", "empty"}    # the screens look up their own parts by these names
WHISPER = (ROOT / "playfield/Whisper.cpp").read_text(encoding="utf-8")
WHISPERS = [int(tries) for tries in re.search(r"patience = {(\d+), (\d+)}", WHISPER).groups()]    # tries in vain before a hint
NEAR_LAST = float(re.search(r"nearEnd = ([\d.]+)f", WHISPER)[1])    # of all finds; from then on there are hints
LISTENS = 0.8    # how readily a player follows such a hint


def rows_of(path):
    """Line number and fields of every row as the game reads them."""
    lines = path.read_text(encoding="utf-8").splitlines()
    for number, row in enumerate(csv.reader(lines, skipinitialspace=True), 1):
        yield number, [field.strip() for field in row]


class Package:
    def __init__(self, name, path, following):
        self.name, self.path, self.following = name, path, following
        episode = ElementTree.parse(path).getroot()
        missing = [part for part in ("GameType", "Save", "Elements", "Reactions", "Start") if episode.find(part) is None]
        if missing:
            fault(path, 1, f"an episode needs {', '.join(f'<{part}>' for part in missing)}")
            exit_with_faults()
        self.type = episode.findtext("GameType")
        self.save = episode.findtext("Save")
        self.properties = {p.get("key"): p.text for p in episode.iterfind("Properties/Property")}
        self.commands = [(action.get("cmd"), action.get("param")) for action in episode.iter("Action")]
        self.conditions = sorted(episode.iterfind("Actions/Condition"), key=lambda condition: condition.get("id"))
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
        self.reactions_path, self.reactions, self.reaction_lines = path, {}, {}
        for number, row in rows:
            for name in row:
                if name not in self.elements:
                    fault(path, number, f"{name} is no element here")
            pair = tuple(sorted(row[:2]))
            if pair in self.reactions:
                fault(path, number, f"{pair[0]} and {pair[1]} already react in line {self.reaction_lines[pair]}")
            self.reactions[pair], self.reaction_lines[pair] = row[2:], number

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
        """Plays a quest until it is complete. Gives the lines that it shows on the way, or None when there is no end, and
        whatever alone was missing while the line spoke of something else."""
        known, lines, untold, ahead, speaks_of_last = set(self.start), [], set(), list(self.conditions), False
        wanted = {name for name, element in self.elements.items() if element.get("quest") == "1"} - hidden

        def holds(condition):
            elements = set(condition.get("elements", "").split(","))
            return {"initial": True, "any_element": bool(elements & known), "check_elements": elements - hidden <= known,
                    "last_element": len(wanted - known) == 1 and wanted - known <= elements,
                    "quest_elements": wanted <= known}[condition.get("class")]

        while True:
            due = list(filter(holds, ahead))
            ahead = [condition for condition in ahead if condition not in due]
            told = [(action.get("param"), condition.get("class")) for condition in due for action in condition
                    if action.get("cmd") == "set_status"]
            if told:    # of several at once only the last one stays
                lines.append(told[-1][0])
                speaks_of_last = told[-1][1] == "last_element"
            if any(action.get("cmd") == "complete" for condition in due for action in condition):
                return lines, untold
            if len(wanted - known) == 1 and not speaks_of_last:
                untold |= wanted - known
            new = self.new_pairs(known, hidden)
            if not new:
                return None, untold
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


def check_files():
    """Nothing can be said about files that can't be read."""
    for path in DATA.rglob("*.*"):
        try:
            path.read_text(encoding="utf-8")
        except UnicodeDecodeError as error:
            fault(path, path.read_bytes()[:error.start].count(b"\n") + 1, "this is no UTF-8")
            continue
        if path.suffix == ".xml":
            read_tags(path)
    exit_with_faults()


def read_packages():
    """All of them. A fault that leaves nothing to build on ends the program."""
    check_files()
    listing = DATA / "data/quorvane.xml"
    entries = ElementTree.parse(listing).getroot()
    for file, line in lines_of(listing, r'file="([^"]*)"').items():
        if not (listing.parent / file).is_file():
            fault(listing, line, f"there is no {file}")
    exit_with_faults()
    packages = [Package(entry.get("name"), listing.parent / entry.get("file"), entry.get("next")) for entry in entries]
    exit_with_faults()
    return packages
