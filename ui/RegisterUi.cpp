#include "ui/RegisterUi.h"

#include "core/Factory.h"
#include "ui/Layout.h"
#include "ui/LayoutSwitchAnimation.h"

void registerUiTypes()
{
    registerFactory<Widget>("Widget");
    registerFactory<Widget>("ClipWidget");
    registerFactory<Layout>("Layout");
    registerLayoutSwitchAnimations();
    registerUiWidgets();
    registerUiAnimations();
    registerUiDialogs();
}
