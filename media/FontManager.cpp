#include "media/FontManager.h"

#include "core/Device.h"
#include "core/Log.h"
#include "core/Paths.h"
#include "core/Xml.h"
#include "framework/FontFace.h"

#include <map>

FontManager::~FontManager()
{
    FontFace::setStandIns({});    // while the textures with their letters are there
}

bool FontManager::load(const std::string& path)
{
    TiXmlDocument document;
    if (!loadXmlDocument(document, path))
        return false;

    // Reached only with a readable document, so a failed load keeps the old entries. The loaded
    // fonts are not cleared here, as others may hold them.
    entries.clear();
    const TiXmlElement* root = document.RootElement();
    for (auto* font : getXmlChildren(root, "Font"))
    {
        const Entry entry = {getXmlAttribute(font, "name"),
                             getXmlAttribute(font, "language"),
                             {getXmlAttribute(font, "file"), getXmlAttributeFloat(font, "size")}};
        if (entry.name.empty() || entry.source.file.empty() || entry.source.size <= 0)
            ofLog(OF_WARNING, "%s:%d: <Font> needs a name, a file and a size", path, font->Row());
        else
            entries.push_back(entry);
    }
    std::vector<std::string> standIns;
    for (auto* font : getXmlChildren(root, "StandIn"))
        standIns.push_back(getDataPath(getXmlAttribute(font, "file")));
    FontFace::setStandIns(std::move(standIns));
    rebuild("");
    return true;
}

ScalingFont* FontManager::getFont(const std::string& name) const
{
    const auto found = fonts.find(name);
    return found == fonts.end() ? nullptr : found->second.scaling.get();
}

void FontManager::rebuild(const std::string& language)
{
    std::map<std::string, Source> chosen;
    for (const Entry& entry : entries)
    {
        // The order in the file does not matter between the two kinds: a general entry never
        // displaces a chosen one, while an entry of the language overwrites. With "small" at 20
        // for JA and at 15 for all, JA gets 20 and DE gets 15.
        if (entry.language.empty())
            chosen.try_emplace(entry.name, entry.source);
        else if (entry.language == language)
            chosen[entry.name] = entry.source;
    }

    std::map<std::string, std::shared_ptr<const std::string>> files;    // fonts of one file share its bytes
    for (const auto& [name, source] : chosen)
    {
        Font& font = fonts[name];
        if (font.source == source)
            continue;

        auto& bytes = files[source.file];
        if (!bytes)
        {
            std::string content;
            Device::instance()->readFile(getDataPath(source.file), content);
            bytes = std::make_shared<const std::string>(std::move(content));
        }
        if (!font.scaling)
            font.scaling = std::make_unique<ScalingFont>();
        if (font.scaling->load(bytes, source.size))
        {
            // Noted only after a success, so a source that failed is tried again at the next
            // rebuild.
            font.source = source;
            continue;
        }
        ofLog(OF_ERROR, "Font \"%s\": %s is no font file", name, source.file);
        if (font.source.file.empty())
            fonts.erase(name);    // it never had another
    }
}
