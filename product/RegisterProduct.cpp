/*
 * Binds factory names to this product's classes; AchievementsMng asks for its checker as
 * "achievements_checker".
 */
#include "product/RegisterProduct.h"

#include "core/Factory.h"
#include "product/AchievementsCheckerQuorvane.h"
#include "product/QuorvaneGame.h"

void registerQuorvaneGameTypes()
{
    registerFactory<QuorvaneGame>("current_game");
    registerFactory<AchievementsCheckerQuorvane>("achievements_checker");
}
