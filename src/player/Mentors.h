#pragma once

// Mentor groups: a teacher and up to three disciples. The records are values: `a = b` copies one, and `a = {}` empties
// it.

#include "net/protocol/records/Groups.h"

#include <cstdint>
#include <functional>
#include <span>
#include <string>

/// The battle power.
int32_t BattlePower(const _SAJE_MEMBER& member);
/// Belongs to the group, as its teacher or a disciple.
bool IsSabuSaje(const _SAJE_MEMBER& member);
/// Has not answered yet.
bool IsInvite(const _SAJE_MEMBER& member);

// ---- Of all in the group
int32_t GetJejaCount(std::span<const _SAJE_MEMBER> members);
int32_t GetCount(std::span<const _SAJE_MEMBER> members);
/// Null when there is none.
const _SAJE_MEMBER* FindPlayerID(std::span<const _SAJE_MEMBER> members, uint32_t playerID);
const _SAJE_MEMBER* GetMaster(std::span<const _SAJE_MEMBER> members);
bool IsSabuSaje(std::span<const _SAJE_MEMBER> members, uint32_t playerID);
bool IsInvite(std::span<const _SAJE_MEMBER> members);
/// The teacher at position 0, then the disciples from 1.
using MemberAction = std::function<void(int32_t position, const _SAJE_MEMBER&)>;
void GetMember(std::span<const _SAJE_MEMBER> members, const MemberAction& teacher, const MemberAction& disciple);

// ---- For the log
std::string ToString2(const _SAJE& group);
std::string ToString2(const _SAJE_DATA& member);
std::string ToString2(const _SABU_LIST& teacher);
