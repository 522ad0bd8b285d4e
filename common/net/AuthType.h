#pragma once

/// The ways to sign in.
enum class AuthType { None, Device, FaceBook, Google, Apple };
