#!/usr/bin/env python3
"""Plays every package of the data folder from its start and names what a player would stumble over, with file and line.

It also prints how much lies in reach after every tenth discovery.
"""
import random

from data_files import exit_with_faults, fault
from game_packages import read_packages

GIVEN = {"Void"}    # the match games hand it out
PLAYERS = 20    # how many play each package, each in an order of their own
PATIENCE = 20    # tries, one after the other, without anything new
WHIM = 0.05    # how readily a curious one tries what makes no sense; a careful one never does
BORED = 0.1    # of them may lose patience
STUCK = 2    # with fewer new things in reach a player is stuck, unless the end is near
NEAR_END = 8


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
    """Each quest comes to its end, tells its chapters in their order, whatever is found first, and speaks of the last thing that
    is missing."""
    for package in packages:
        if package.type != "quest":
            continue
        chapters = [parameter for command, parameter in package.commands if command == "set_status"]
        for mode, hidden in {"": frozenset(), " in children's mode": package.adult()}.items():
            stories = [package.tell_story(random.Random(player), hidden) for player in range(PLAYERS)]
            for name in set().union(*(untold for _, untold in stories)):
                fault(package.elements_path, package.element_lines[name], f"no line speaks of {name} when nothing else is missing{mode}")
            for lines, _ in stories:
                if lines is None:
                    fault(package.path, 1, f"this quest has no end{mode}")
                    continue
                for line, following in zip(lines, lines[1:]):
                    if chapters.index(following) < chapters.index(line):
                        fault(package.path, package.line(following), f"{following} may come after {line}{mode}")
    print("All quests come to their end, also in children's mode.")


def check_puzzles(packages):
    """What all players know from the first part of the journey also holds in puzzles. There something may come back, too."""
    learnt = next(package for package in packages if package.type == "main").reactions
    for package in packages:
        for pair, results in package.reactions.items() if package.type == "puzzle" else ():
            known, made = learnt.get(pair, results), set(results) - set(pair)
            if made != set(known) - set(pair):
                fault(package.reactions_path, package.reaction_lines[pair],
                      f"{' and '.join(pair)} make {' and '.join(known)} in the first part of the journey, not {' and '.join(made)}")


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


def check_ways(packages):
    """Each leads on to others that there are, and is saved by itself."""
    names, saves = {package.name for package in packages}, {}
    for package in packages:
        if saves.setdefault(package.save, package.name) != package.name:
            fault(package.path, package.line(package.save), f"{saves[package.save]} is saved under this name, too")
        opened = [parameter for command, parameter in package.commands if command in ("unlock", "next_episode")]
        for name in [package.following, *opened]:
            if name and name not in names:
                fault(package.path, package.line(name), f"there is no package {name}")


def main():
    packages = read_packages()
    check_ways(packages)
    for package in packages:
        check_play(package)
    check_stories(packages)
    check_puzzles(packages)
    check_pace(packages)
    exit_with_faults()
    print(f"{len(packages)} packages can be played.")


if __name__ == "__main__":
    main()
