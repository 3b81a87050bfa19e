#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

class TiXmlElement;

// A treasure that the player puts together from elements that he has found, after a riddle. Its texts are keys.
// <Artifact id="lamp"><Name>ART_LAMP</Name><Desc/><Enigma/><Elements>Fire, Glass</Elements><CloseImg/><OpenImg/>
//     <Share><twitter><Desc/><Pic/><Link/></twitter></Share></Artifact>
class Artifact
{
public:
    explicit Artifact(const TiXmlElement* definition);

    void save(TiXmlElement* element) const;
    void load(const TiXmlElement* element);
    void forgetProgress();

    void updateAvailable(const std::set<std::string>& foundElements);
    bool checkElements(const std::vector<std::string>& names) const;    // in any order, each as often as wanted
    void share(const std::string& network) const;                       // posts that the player has it
    bool isPromo() const;            // no riddle: the place of another game's advertisement among the treasures
    std::string getImage() const;    // path of the picture to show now; "" while it isn't available
    const std::string& getPicture() const { return opened ? openImage : closeImage; }    // even then

    std::string id;
    std::string name;
    std::string desc;
    std::string enigma;
    std::vector<std::string> elements;

    bool opened = false;          // the player has put it together
    bool available = true;        // he has all that it takes
    bool oldAvailable = false;    // and has seen so
    bool notified = false;        // and was told

private:
    struct ShareText
    {
        std::string desc, picture, link;    // a key, and addresses
    };

    std::map<std::string, ShareText> shareTexts;    // by network; without one the post is like all others
    std::string closeImage;
    std::string openImage;
};
