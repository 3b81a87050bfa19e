#include "online/RegisterOnline.h"

#include "online/cloud/CloudSyncControl.h"
#include "online/social/FaceBookHandler.h"
#include "online/social/SocialSelector.h"
#include "online/social/TwitterHandler.h"

void registerOnlineTypes()
{
    registerFactory<CloudSyncControl>("CloudSyncControl");
    registerFactory<SocialCheck>("SocialCheck");
    registerFactory<SocialSelector>("SocialSelector");
    registerFactory<FaceBookHandler>("facebook");
    registerFactory<TwitterHandler>("twitter");
}
