#include "playfield/reaction/LayoutReactionResultPortrait.h"

#include "core/Random.h"
#include "core/Strings.h"
#include "game/ElementImagesManager2.h"
#include "game/widgets/ElementImage.h"
#include "game/widgets/GroupImage.h"
#include "game/widgets/GroupImagesManager.h"
#include "ui/animation/WidgetEffectors.h"
#include "ui/text/SimpleMessageQueue.h"

#include <algorithm>
#include <cmath>

LayoutReactionResultPortrait::LayoutReactionResultPortrait() = default;
LayoutReactionResultPortrait::~LayoutReactionResultPortrait() = default;

void LayoutReactionResultPortrait::layoutResults(Game*, Widget& groups, Widget& elements)
{
    const float groupScale = 0.8f;
    const ofPoint groupSize = getGroupImages()->getMaxSize();
    const float width = std::trunc(groupSize.x) * groupScale, height = std::trunc(groupSize.y) * groupScale;
    const float rowWidth = results.size() * width;

    rayImage = holdImage(getPropertyOr(this, "rayName", "interface/new_element.png"));
    columns.clear();
    elapsed = 0;

    Widget* field = findChild("field", true);
    Widget& host = field ? *field : *this;
    const ofRectangle& groupRow = groups.getRect();
    const ofRectangle& elementRow = elements.getRect();
    for (size_t i = 0; i < results.size(); ++i)
    {
        const float x = i * width - rowWidth / 2;
        const ofPoint elementCentre = {elementRow.width / 2 + x + width / 2, elementRow.getCenter().y};
        const ofRectangle groupPlace = {groupRow.width / 2 + x, groupRow.getCenter().y - height / 2, width, height};
        addColumn(host, results[i], elementCentre, groupPlace, groupRow.getCenter().x);
    }
    addBursts();
}

void LayoutReactionResultPortrait::addColumn(Widget& host, const Result& result, const ofPoint& elementCentre,
                                             const ofRectangle& groupPlace, float slideFrom)
{
    ResultColumn column;
    column.ray = std::make_unique<JImage>();
    host.addChild(column.ray.get());
    if (result.isNew && rayImage)
    {
        const float width = rayImage->getWidth(), height = rayImage->getHeight();
        column.ray->setImage(rayImage.get());
        column.ray->setRect({elementCentre.x - width / 2, elementCentre.y - height / 2, width, height});
        column.ray->transform.setRotation(360 * randomFloat());
    }

    const ElementImagesManager2* icons = getElementImages();
    const float width = icons->getIconWidth(), height = icons->getIconHeight();
    column.element = createElementImage(result.element);
    column.element->setRect({elementCentre.x - width / 2, elementCentre.y - height / 2, width, height});
    column.element->setScale(1.5f);    // larger than its group
    host.addChild(column.element.get());

    column.group = std::make_unique<GroupImage>(result.element->group);
    column.group->willAppear();
    auto slide = std::make_unique<EffectorWidgetRectangle>();
    slide->from = slide->to = groupPlace;
    slide->from.x += slideFrom;
    slide->duration = 200;
    slide->setTarget(column.group.get());
    column.group->setRect(slide->from);
    host.addChild(column.group.get());
    effectors.addEffector(std::move(slide));
    columns.push_back(std::move(column));
}

void LayoutReactionResultPortrait::addBursts()
{
    int index = 0;
    for (const auto& [name, isNew] : resultNames)
        for (const ResultColumn& column : columns)
            if (isNew && column.element->getElementName() == name)
                addSparks(*column.element, index++);
}

void LayoutReactionResultPortrait::update(double elapsedMs)
{
    LayoutReactionResult::update(elapsedMs);
    turnRays(elapsedMs);
    elapsed += elapsedMs;
}

// They grow to half their size again in the first second.
void LayoutReactionResultPortrait::turnRays(double elapsedMs)
{
    const float degreesPerMs = 0.0432f;
    const float scale = static_cast<float>(std::min(1 + elapsed / 1000 * 0.5, 1.5));
    for (const ResultColumn& column : columns)
    {
        if (!column.ray->getImage())
            continue;
        WidgetTransform& transform = column.ray->transform;
        transform.setRotation(normalizeAngle(transform.getRotation() + degreesPerMs * elapsedMs));
        transform.setScale({scale, scale, 0});
    }
}

bool LayoutReactionResultPortrait::goBack(const std::vector<std::string>& params)
{
    for (const ResultColumn& column : columns)
        column.ray->setVisible(false);
    effectors.clear();
    getMessageQueue()->addMessage("GROUPS_INITIAL", describeGroups());
    return LayoutReactionResult::goBack(params);
}

std::string LayoutReactionResultPortrait::describeGroups() const
{
    std::string lines;
    for (const ResultColumn& column : columns)
        lines +=
            (lines.empty() ? "" : "\n") + column.group->getGroupName() + "," + rectToString(column.group->getRect());
    return lines;
}

void LayoutReactionResultPortrait::didDisappear()
{
    LayoutReactionResult::didDisappear();
    if (!columns.empty())
        getMessageQueue()->addMessage("END_REACTION", columns[0].group->getGroupName());
    effectors.clear();
    columns.clear();
    rayImage.reset();
    sendEvent("event_return_to_game_from_reaction", this);
}
