#pragma once

#include "platform/http/ofxHttpEventListener.h"

class CloudManager;

// Waits for the cloud's answer to an upload or a download, and tells the player.
class GetCloudSaveHandler : public ofxHttpEventListener
{
public:
    enum Kind
    {
        Download = 1,
        Upload = 2
    };

    GetCloudSaveHandler(CloudManager& manager, Kind kind) : manager(manager), kind(kind) {}
    bool isWaiting() const { return waiting; }

    void onSuccess(const ofxHttpResponse& response) override;
    void onFailure(const ofxHttpResponse& response) override;

private:
    void receiveSave(const ofxHttpResponse& response);

    CloudManager& manager;
    Kind kind;
    bool waiting = true;
};
