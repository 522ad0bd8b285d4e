#pragma once

#include "engine/Layout.h"

/// Hides a button or group until its feature is unlocked, or until a tutorial points to it. `content`: id of the feature in
/// tb_mobile_content_limit. A feature without a row there counts as unlocked. Layout:
///
///     "skills": {"type": "Button", "components": {"ComesLater": {"content": 1}}}
class ComesLater : public Component
{
public:
    int32_t content = 0;
    /// Shows the object permanently.
    void Come();

    LAYOUT_FIELDS(content)

protected:
    void created() override;

private:
    void Check();

    bool hasCome_ = false;
};
