#pragma once

// Mentor groups: a mentor and up to three disciples.

#include "net/protocol/records/Groups.h"

#include <cstdint>
#include <functional>
#include <span>
#include <string>

int32_t BattlePower(const _SAJE_MEMBER& member);
/// Whether the member belongs to the group, as its mentor or a disciple.
bool IsSabuSaje(const _SAJE_MEMBER& member);
/// Whether the member has applied to the group, and still waits to be accepted.
bool IsInvite(const _SAJE_MEMBER& member);

// ---- Whole group
int32_t GetJejaCount(std::span<const _SAJE_MEMBER> members);
int32_t GetCount(std::span<const _SAJE_MEMBER> members);
/// Returns the member with this id, or null.
const _SAJE_MEMBER* FindPlayerID(std::span<const _SAJE_MEMBER> members, uint32_t playerID);
const _SAJE_MEMBER* GetMaster(std::span<const _SAJE_MEMBER> members);
bool IsSabuSaje(std::span<const _SAJE_MEMBER> members, uint32_t playerID);
bool IsInvite(std::span<const _SAJE_MEMBER> members);
/// Function for a member of a mentor group. `position`: 0 for the mentor, from 1 on for the disciples.
using MemberAction = std::function<void(int32_t position, const _SAJE_MEMBER&)>;
void GetMember(std::span<const _SAJE_MEMBER> members, const MemberAction& teacher, const MemberAction& disciple);

// ---- For logging
std::string ToString2(const _SAJE& group);
std::string ToString2(const _SAJE_DATA& member);
std::string ToString2(const _SABU_LIST& teacher);
