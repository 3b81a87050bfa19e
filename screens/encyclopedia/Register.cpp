#include "core/Factory.h"
#include "screens/RegisterScreens.h"
#include "screens/encyclopedia/LayoutAlphabetView.h"
#include "screens/encyclopedia/LayoutEncyclopedia.h"
#include "screens/encyclopedia/LayoutHint1.h"

void registerScreenEncyclopedia()
{
    registerFactory<LayoutAlphabetView>("LayoutAlphabetView");
    registerFactory<LayoutAlphabetViewPortrait>("LayoutAlphabetViewPortrait");
    registerFactory<LayoutEncyclopedia>("LayoutEncyclopedia");
    registerFactory<LayoutHint1>("LayoutHint1");
}
