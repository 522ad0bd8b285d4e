#include "device/SupportService.h"

#include "engine/Unbuilt.h"

bool SupportService::Notice::IsValid() const { UNBUILT(); }
bool SupportService::Popup::IsValid() const { UNBUILT(); }
std::filesystem::path SupportService::Popup::cacheFile() const { UNBUILT(); }
Held<SupportService::Popup> SupportService::Popups::Get(const std::string&) const { UNBUILT(); }
bool SupportService::Popups::IsValid() const { UNBUILT(); }
SupportService::PopupList SupportService::Popups::GetActives() const { UNBUILT(); }
void SupportService::Setup(const std::string&) { UNBUILT(); }
void SupportService::RequestNotice(Callback<void(ReturnCode, Held<Notice>)> callback) { UNBUILT(callback); }
void SupportService::RequestPopups(PopupsListener callback) { UNBUILT(callback); }
void SupportService::RequestEnds(PopupsListener callback) { UNBUILT(callback); }
bool SupportService::IsValid() const { UNBUILT(); }
SupportService::PopupList SupportService::GetActives() const { UNBUILT(); }
SupportService::PopupList SupportService::GetActivesOfEnds() const { UNBUILT(); }
void SupportService::Save() const { UNBUILT(); }
void SupportService::Load() { UNBUILT(); }
void SupportService::CleanCache() { UNBUILT(); }
