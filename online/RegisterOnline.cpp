/*
 * Ties the names used in layouts to the online widget and handler classes, which has to happen
 * before a layout that uses them is loaded.
 */
#include "online/RegisterOnline.h"

#include "online/cloud/CloudSyncControl.h"
#include "online/notifications/RemoteNotification.h"
#include "online/promo/FeaturedImage.h"
#include "online/promo/PromoWidgets.h"
#include "online/promo/UniverseScreens.h"
#include "online/social/FaceBookHandler.h"
#include "online/social/SocialSelector.h"
#include "online/social/TwitterHandler.h"

void registerOnlineTypes()
{
    registerRemoteNotificationTypes();
    registerFactory<CloudSyncControl>("CloudSyncControl");
    registerFactory<MainMenuPromoWidget>("MainMenuPromoWidget");
    registerFactory<ArtefactPromoWidget>("ArtefactPromoWidget");
    registerFactory<EpisodePromoWidget>("EpisodePromoWidget");
    registerFactory<FeaturedImage>("FeaturedImage");
    registerFactory<UniverseGameWidget>("UniverseGameWidget");
    registerFactory<UniverseGameLayout>("UniverseGameLayout");
    registerFactory<SocialCheck>("SocialCheck");
    registerFactory<SocialSelector>("SocialSelector");
    // The two handlers go by the plain name of their network, in lower case, unlike the widgets,
    // which go by their class name. A changed name would no longer match the layouts that use it.
    registerFactory<FaceBookHandler>("facebook");
    registerFactory<TwitterHandler>("twitter");
}
