#include "shop/offers/MessageBoxX2.h"

#include "core/Strings.h"
#include "shop/offers/AutoOffers.h"
#include "shop/offers/ProductMana.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/Label.h"

MessageBoxX2::MessageBoxX2(const std::string& layoutFile, const std::string& inAppName)
    : JMessageBox(layoutFile), inAppName(inAppName)
{
}

void MessageBoxX2::willAppear()
{
    JMessageBox::willAppear();
    setButtonDelegate(this, true);
    const AutoOffers& offers = *getAutoOffers();
    if (offers.getOfferKind(inAppName) != AutoOffers::InAppManaX2)
        return;    // over by now: what the layout says is still true

    const std::string pack = findPackName(inAppName);
    showPackMana(findChildOf<Label>("old_price"), pack);
    for (const char* label : {"new_price", "new_price_shadow"})
        showPackMana(findChildOf<Label>(label), offers.addX2Prefix(pack));
    setChildText(*this, "sale", false, "Bonus 100%");
}

void MessageBoxX2::buttonClicked(JButton* button)
{
    JMessageBox::buttonClicked(button);
    if (getResult() != Open && getResult() != Closed)
        openBankAt(inAppName);
}

void openBankAt(const std::string& inAppName)
{
    getMessageQueue()->addMessage("q_scroll_to_element", formatString(R"({"itemID": "%s"})", inAppName));
    changeLayout("ShopMoney");
}
