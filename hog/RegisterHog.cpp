#include "hog/RegisterHog.h"

#include "core/Factory.h"
#include "hog/model/HOGObject.h"
#include "hog/scene/HOGImageLayer.h"

void registerHogTypes()
{
    registerFactory<HOGLayer>("hogBaseLayer");
    registerFactory<HOGImageLayer>("image_layer");
    registerFactory<HOGObject>("hog_object");
    registerFactory<HOGItemObject>("hog_item");
}
