#include "world/AnimationMgr.h"

#include "assets/ResourceManager.h"
#include "core/StringMng.h"
#include "engine/Animator.h"
#include "player/GameData.h"

void AnimationMgr::Init(const Ref<GameObject>& model)
{
    _animator = model ? model->getBelow<Animator>(true) : nullptr;
    canattackani2 = false;
    deadlength = 2;
    if (!_animator) return;
    for (const Clip* clip : _animator->clips()) {
        if (clip->name.find("Attack2") != std::string::npos) canattackani2 = true;
        if (clip->name.find("Die") != std::string::npos) deadlength = clip->length;
    }
}

void AnimationMgr::Init2(const Ref<GameObject>& model, eCLASS weaponclass)
{
    _animator = model ? model->getBelow<Animator>(true) : nullptr;
    if (_animator && !_animator->controller()) ChangeController(weaponclass);
    Init(model);
}

void AnimationMgr::ChangeController(eCLASS wclass)
{
    const std::string path = StringMng::Format("_ExtraBundles/PlayerController/PC_{0}_AnimatorController.controller",
                                               GameData::GetSourceName(wclass, false));
    _animator->setController(ResourceManager::instance()->Load<AnimatorController>(path));
}

void AnimationMgr::SetArmed(bool isArmed)
{
    if (!_animator) return;
    armed = isArmed;
    _animator->set("Armed", isArmed);
}
