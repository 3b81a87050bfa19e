/*
 * Walks through a text once from front to back, a run of text and a tag in turn, with `next` as
 * the place reached, and builds no tree. The names of the open elements lie on a stack that
 * closing tags must match from its top, so nesting costs no recursion. The first fault is thrown,
 * logged by check() with its line, and ends the walk, while `sound` still tells how much was
 * accepted before it. A lone "&" is only logged, and the walk goes on.
 */
#include "core/XmlChecker.h"

#include "core/Log.h"

#include <algorithm>
#include <vector>

namespace
{
struct Fault
{
    size_t position;
    std::string message;
};

// Stricter than TinyXML, so that the two never disagree about where an element begins and ends.
class XmlChecker
{
public:
    XmlChecker(std::string_view text, const std::string& source) : text(text), source(source) {}

    XmlSoundness check()
    {
        try
        {
            while (readText())
                readTag();
            return {sound, true};
        }
        catch (const Fault& fault)
        {
            log(fault);
            return {sound, false};
        }
    }

private:
    // Layouts nest a few dozen elements.
    static constexpr size_t deepest = 300;
    // TinyXML compares each attribute of an element with all others.
    static constexpr size_t mostAttributes = 250;
    // Characters looked at behind a "&" to find its ";". "#x10FFFF;" takes 9 of them, and the
    // bound keeps a text full of "&" from being searched to its end for each one.
    static constexpr size_t longestReference = 12;
    static constexpr std::string_view blanks = " \t\r\n";

    std::string_view text;
    const std::string& source;
    // Offset of the next byte to read, at most text.size(), for substr throws beyond that.
    size_t next = 0;
    size_t sound = 0;                            // all before it has been found sound
    std::vector<std::string_view> open;          // names of the elements around the place being read
    std::vector<std::string_view> attributes;    // names, of the element being read
    bool complained = false;

    void log(const Fault& fault) const
    {
        const auto line = 1 + std::count(text.begin(), text.begin() + fault.position, '\n');
        ofLog(OF_WARNING, "%s:%d: %s", source, line, fault.message);
    }

    // False at the end of the document.
    bool readText()
    {
        // Set here and again behind the run: a fault in the text leaves the sound part ending with
        // the tag before, a fault in the tag that follows leaves it ending at that tag's "<".
        sound = next;
        const size_t end = std::min(text.find('<', next), text.size());
        const std::string_view passed = text.substr(next, end - next);

        if (!open.empty())
            checkReferences(passed);
        else if (const size_t stray = passed.find_first_not_of(blanks); stray != passed.npos)
            fail("text outside of the root element", next + stray);

        sound = next = end;
        // By now all of the text counts as sound, even if elements are still open. The names are
        // views into the text, so subtracting the pointers gives the place of the innermost open
        // tag.
        if (next == text.size() && !open.empty())
            fail("<" + std::string(open.back()) + "> is never closed", open.back().data() - text.data());
        return next < text.size();
    }

    void readTag()
    {
        const std::string_view tag = text.substr(next);
        // The longer marks come first, since "<!" begins them, too. The number is the length of
        // the mark, so the dashes of "<!-->" can't serve as its end as well.
        if (tag.starts_with("<!--"))
            skipPast("-->", 4);
        else if (tag.starts_with("<![CDATA["))
            skipPast("]]>", 9);
        else if (tag.starts_with("<!"))
            skipPast(">", 2);
        else if (tag.starts_with("<?"))
            readDeclaration();
        else if (tag.starts_with("</"))
            readClosingTag();
        else
            readOpeningTag();
    }

    void readDeclaration()
    {
        next += 2;
        if (readName() != "xml")
            fail("only <?xml may begin with <?");

        attributes.clear();
        while (!take("?>"))
        {
            readAttribute();
            const std::string_view name = attributes.back();
            if (name != "version" && name != "encoding" && name != "standalone")
                fail("<?xml has no attribute " + std::string(name));
        }
    }

    void readClosingTag()
    {
        const size_t start = next;
        next += 2;
        const std::string name(readName());
        if (open.empty())
            fail("</" + name + "> closes nothing", start);
        if (name != open.back())
            fail("</" + name + "> where </" + std::string(open.back()) + "> is expected", start);
        if (!take(">"))
            fail("</" + name + " needs a \">\"", start);
        open.pop_back();
    }

    void readOpeningTag()
    {
        // Tested before the push, so 300 elements may be open and the next one fails.
        if (open.size() == deepest)
            fail("elements are nested too deeply");
        ++next;
        open.push_back(readName());

        attributes.clear();
        while (!take(">"))
        {
            if (take("/>"))
            {
                open.pop_back();
                return;
            }
            readAttribute();
        }
    }

    void readAttribute()
    {
        const std::string_view name = readName();
        if (std::find(attributes.begin(), attributes.end(), name) != attributes.end())
            fail("the attribute " + std::string(name) + " is there twice");
        if (attributes.size() == mostAttributes)
            fail("too many attributes");
        attributes.push_back(name);

        if (!take("="))
            fail("the attribute " + std::string(name) + " needs a \"=\"");
        skipBlanks();
        const std::string_view quote = text.substr(next, 1);
        if (quote != "\"" && quote != "'")
            fail("the value of the attribute " + std::string(name) + " needs quotes");

        // With the opening quote of 'ab' at offset 10, start is 11 and next becomes 14, so the
        // value is the 2 bytes from 11 on.
        const size_t start = next + 1;
        skipPast(quote, 1);
        checkReferences(text.substr(start, next - 1 - start));
    }

    std::string_view readName()
    {
        const size_t start = next;
        while (next < text.size() && isNameCharacter(text[next], next == start))
            ++next;
        if (next == start)
        {
            // Without a further line end, npos minus next is still far above 20, so the excerpt is
            // cut to 20 bytes.
            const std::string_view found =
                text.substr(next, std::min<size_t>(text.find_first_of("\r\n", next) - next, 20));
            fail("a name is expected, not \"" + std::string(found) + "\"");
        }
        return text.substr(start, next - start);
    }

    static bool isNameCharacter(char c, bool first)
    {
        // Setting the bit 0x20 turns a capital into its small letter: 'A' is 0x41 and becomes
        // 0x61.
        if ((c | 0x20) >= 'a' && (c | 0x20) <= 'z')
            return true;
        if (c == '_' || static_cast<unsigned char>(c) >= 0x80)
            return true;
        return !first && ((c >= '0' && c <= '9') || c == '-' || c == '.' || c == ':');
    }

    // TinyXML drops a "&" that begins no reference, and takes a broken "&#" for the end of the text.
    void checkReferences(std::string_view passed)
    {
        for (size_t sign = passed.find('&'); sign != passed.npos; sign = passed.find('&', sign + 1))
        {
            if (isReference(passed.substr(sign + 1, longestReference)))
                continue;
            const size_t position = passed.data() + sign - text.data();
            if (passed.substr(sign).starts_with("&#"))
                fail("\"&#\" begins no character", position);
            // Logged once per text: log() counts lines from the very start, which would be slow
            // for each of many thousand signs.
            if (!complained)
                log({position, "\"&\" must be written \"&amp;\""});
            complained = true;
        }
    }

    static bool isReference(std::string_view text)
    {
        const size_t end = text.find(';');
        if (end == text.npos)
            return false;
        const std::string_view name = text.substr(0, end);
        // end > 2 demands a digit: for "#x;" end is 2, and the search behind the "x" finds nothing
        // wrong.
        if (name.starts_with("#x"))
            return end > 2 && name.find_first_not_of("0123456789abcdefABCDEF", 2) == name.npos;
        if (name.starts_with("#"))
            return end > 1 && name.find_first_not_of("0123456789", 1) == name.npos;
        return name == "amp" || name == "lt" || name == "gt" || name == "quot" || name == "apos";
    }

    void skipBlanks() { next = std::min(text.find_first_not_of(blanks, next), text.size()); }

    // Passes blanks even when it returns false. The loops over attributes rely on that, because
    // readName() accepts no blank in front of a name.
    bool take(std::string_view wanted)
    {
        skipBlanks();
        if (!text.substr(next).starts_with(wanted))
            return false;
        next += wanted.size();
        return true;
    }

    void skipPast(std::string_view end, size_t from)
    {
        const size_t found = text.find(end, next + from);
        if (found == text.npos)
            fail(std::string(text.substr(next, from)) + " without " + std::string(end));
        next = found + end.size();
    }

    [[noreturn]] static void fail(const std::string& message, size_t position) { throw Fault{position, message}; }
    [[noreturn]] void fail(const std::string& message) { fail(message, next); }
};
}

XmlSoundness checkXml(std::string_view text, const std::string& source)
{
    return XmlChecker(text, source).check();
}
