#pragma once

/// Methods of authentication.
enum class AuthType { None, Device, FaceBook, Google, Apple };
