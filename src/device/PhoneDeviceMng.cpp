#include "device/PhoneDeviceMng.h"

#include "core/StringMng.h"
#include "device/NativeManager.h"

#include <climits>
#include <unistd.h>

void PhoneDeviceMng::Login(Listener listener)
{
    char name[HOST_NAME_MAX + 1] = "";
    gethostname(name, sizeof name);
    IsLogin = true;
    AccountID = StringMng::Format("{0}-{1}", NativeManager::GetGenerationUniqueID(), NativeManager::GetAndroidID());
    Name = name;
    listener(true);
}
