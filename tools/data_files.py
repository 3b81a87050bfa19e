"""What the checks of the game's data share: the places of its files, and a list of faults with file and line."""
import pathlib
import re
import sys
import xml.parsers.expat

ROOT = pathlib.Path(__file__).resolve().parent.parent
DATA = ROOT / "data"

faults = set()    # file, line, what is wrong


def fault(path, line, text):
    faults.add((str(path.resolve().relative_to(ROOT)), line, text))


def exit_with_faults():
    for path, line, text in sorted(faults):
        print(f"{path}:{line}: {text}")
    if faults:
        sys.exit(1)


def sources(*suffixes):
    """The game's code without tests, build/ and bench/: the .cpp files, or those of the given suffixes."""
    return (path for path in sorted(ROOT.glob("[!.b]*/**/*.*"))
            if path.suffix in (suffixes or (".cpp",)) and not path.name.endswith("Test.cpp"))


def lines_of(path, pattern):
    """The line of everything that `pattern` captures."""
    found = {}
    for number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
        for match in re.finditer(pattern, line):
            found.setdefault(match[1], number)
    return found


def read_tags(path):
    """Line, depth, tag and attributes of each element. What stands behind a fault in the file is left out."""
    elements, depth = [], 0
    parser = xml.parsers.expat.ParserCreate()

    def start(tag, attributes):
        nonlocal depth
        elements.append((parser.CurrentLineNumber, depth, tag, attributes))
        depth += 1

    def end(tag):
        nonlocal depth
        depth -= 1

    parser.StartElementHandler, parser.EndElementHandler = start, end
    try:
        parser.Parse(path.read_bytes(), True)
    except xml.parsers.expat.ExpatError as error:
        fault(path, error.lineno, f"this is no XML: {xml.parsers.expat.ErrorString(error.code)}")
    return elements
