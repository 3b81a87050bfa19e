#include "core/Factory.h"
#include "screens/RegisterScreens.h"
#include "screens/artifacts/ArtifactsMenu.h"

void registerScreenArtifacts()
{
    registerFactory<ArtifactsMenu>("ArtifactsMenu");
}
