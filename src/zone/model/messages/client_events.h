#pragma once

#include <vector>

#include "zone/model/messages/message.h"

namespace tarvex::zone {

/// Turns the view to the named target or, with an empty name, to the point.
class LookAtEvent final : public ClientEvent {
public:
    LookAtEvent() = default;
    LookAtEvent(WireText target, float x, float y) : target(std::move(target)), x(x), y(y) {}
    TARVEX_HAS_BODY;

    WireText target;
    float x = 0;
    float y = 0;
};

class ChangeTimeScaleEvent final : public ClientEvent {
public:
    ChangeTimeScaleEvent() = default;
    explicit ChangeTimeScaleEvent(float pct) : TimeScalePct(pct) {}
    TARVEX_HAS_BODY;

    float TimeScalePct = 100;
};

class GamePauseEvent final : public ClientEvent {
public:
    GamePauseEvent() = default;
    explicit GamePauseEvent(float sec) : Seconds(sec) {}
    TARVEX_HAS_BODY;

    float Seconds = 0;
};

class GameResumeEvent final : public ClientEvent {};

class CameraMoveToEvent final : public ClientEvent {
public:
    CameraMoveToEvent() = default;
    CameraMoveToEvent(float x, float y, float speed) : MoveSpeedSec(speed), x(x), y(y) {}
    TARVEX_HAS_BODY;

    float MoveSpeedSec = 1;
    float x = 0;
    float y = 0;
};

/// Keeps the camera on an object.
class CameraFocusUnitEvent final : public ClientEvent {
public:
    CameraFocusUnitEvent() = default;
    explicit CameraFocusUnitEvent(int32_t oid) : ObjectID(oid) {}
    TARVEX_HAS_BODY;

    int32_t ObjectID = 0;
};

class CameraZoomToEvent final : public ClientEvent {
public:
    CameraZoomToEvent() = default;
    CameraZoomToEvent(float distance, float speed) : ZoomDistance(distance), ZoomSpeedSec(speed) {}
    TARVEX_HAS_BODY;

    float ZoomDistance = 10;
    float ZoomSpeedSec = 1;
};

class CameraRotateToEvent final : public ClientEvent {
public:
    CameraRotateToEvent() = default;
    CameraRotateToEvent(float angle, float speed) : RotateAngle(angle), RotateSpeedSec(speed) {}
    TARVEX_HAS_BODY;

    float RotateAngle = 10;
    float RotateSpeedSec = 1;
};

class CameraResetEvent final : public ClientEvent {};

/// A run of speech bubbles.
class BubbleTalkEvent final : public ClientEvent {
public:
    class TalkInfo final : public IExternalizable {
    public:
        TalkInfo() = default;
        TalkInfo(int32_t unit, WireText content, int32_t delayTimeMS, int32_t keepTimeMS)
            : TalkUnit(unit),
              TalkContent(std::move(content)),
              TalkDelayTimeMS(delayTimeMS),
              TalkKeepTimeMS(keepTimeMS) {}
        TARVEX_HAS_BODY;

        int32_t TalkUnit = 0;  ///< The speaker's object id, or -1 for the narrator.
        WireText TalkContent;
        int32_t TalkDelayTimeMS = 0;
        int32_t TalkKeepTimeMS = 0;
    };

    TARVEX_HAS_BODY;

    bool PauseBattle = false;
    std::optional<std::vector<Ref<TalkInfo>>> TalkInfos{std::in_place};  ///< Entries may be empty.
};

/// Events to present one after the other; at most 255. Their BeforeWrite and EndRead are not called.
class ClientEventQueue final : public ClientEvent {
public:
    TARVEX_HAS_BODY;

    void BeforeWrite(const TemplateManager& templates) override;

    std::vector<Ref<ClientEvent>> EventQueue;  ///< Anything else that arrives becomes an empty entry.
};

}  // namespace tarvex::zone
