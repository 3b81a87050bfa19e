/*
 * Binds the names that stand for widgets in layouts to the classes behind them, by one factory for
 * each name. The names are a contract with the layout data, so renaming a class leaves them as
 * they are, while changing a string breaks the layouts that use it.
 */
#include "core/Factory.h"
#include "ui/RegisterUi.h"
#include "ui/widgets/BkgImage.h"
#include "ui/widgets/EditWidget.h"
#include "ui/widgets/JImageScale9.h"
#include "ui/widgets/JRadioButton.h"
#include "ui/widgets/PaneControllerWidget.h"
#include "ui/widgets/PeriodicAnimatedImage.h"
#include "ui/widgets/PriceTag.h"
#include "ui/widgets/ProgressBarWidget.h"
#include "ui/widgets/PropertyLabel.h"
#include "ui/widgets/RadialProgressBarWidget.h"
#include "ui/widgets/RectWidget.h"
#include "ui/widgets/ScrollView.h"
#include "ui/widgets/SkeletonWidget.h"
#include "ui/widgets/TabWidget.h"
#include "ui/widgets/VersionWidget.h"

// Has to run before the first layout that uses these names is loaded.
void registerUiWidgets()
{
    // The name need not be that of the class: "Image" makes a JImage, "Text" a Label and "Button"
    // a JButton.
    registerFactory<JImage>("Image");
    registerFactory<JImageScale9>("ImageScale9");
    registerFactory<DynamicImage>("DynamicImage");
    registerFactory<BkgImage>("BkgImage");
    registerFactory<AnimatedImage>("Animation");
    registerFactory<PeriodicAnimatedImage>("PeriodicAnimation");
    registerFactory<SkeletonWidget>("SkeletonWidget");

    registerFactory<Label>("Text");
    registerFactory<PropertyLabel>("PropertyText");
    registerFactory<VersionWidget>("VersionWidget");
    registerFactory<PriceTag>("PriceTag");
    registerFactory<EditWidget>("EditWidget");

    registerFactory<JButton>("Button");
    registerFactory<JCheckButton>("CheckButton");
    registerFactory<JRadioButton>("RadioButton");
    registerFactory<TabWidget>("TabWidget");

    registerFactory<ScrollView>("ScrollView");
    registerFactory<PaneControllerWidget>("PaneController");

    registerFactory<ProgressBarWidget>("ProgressBarWidget");
    registerFactory<RadialProgressBarWidget>("RadialProgressBarWidget");
    registerFactory<RectWidget>("RectWidget");
}
