#pragma once

#include "models/ModelWriter.h"

// Distinctive objects of bosses: clothing accessories, tools and ornaments.

/// A shape with ambient occlusion, divided by colour: `fixed`, such as skin and eyes, and `dyeable`.
struct Piece
{
    Shape fixed, dyeable;

    Piece(const Shape& shape, const std::vector<Color>& fixedColors);
    Shape whole() const { return fixed + dyeable; }
};

/// Creates a thin cone.
Shape spike(Vec3 from, Vec3 to, float width, Color color);
/// Creates a crown around a vertical axis. `centre` is the middle of its lower edge.
Shape crown(Vec3 centre, float radius, Color color, Color gems);
/// Creates a sickle moon that faces ahead. If `isBroken` is set, it has a gap in the middle.
Shape crescent(Vec3 centre, float radius, Color color, bool isBroken = false);
/// Creates a flame of several tongues, which rises from `foot`.
Shape flame(Vec3 foot, float high);
/// Creates a hanging flag on a pole.
Shape standard(Vec3 foot, float high, Color cloth, Color emblem);
/// Creates pennants on poles behind the back, the mark of a boss. `foot` is the lower end of the poles.
Shape pennants(int count, Color color, Vec3 foot = {0, 1.0f, -0.17f}, float size = 1);
/// Creates an irregular stone.
Shape rock(Vec3 centre, float size, Color color, unsigned seed);

/// Adds a boss. Its ornaments are a second mesh, because the first one sets the touch area and the height of the name. Only for
/// bosses of the guilds' vault, whose touch area the client narrows, the ornaments belong to the first mesh.
void addBoss(ModelData& model, const std::string& name, std::vector<Shape> parts, const std::vector<Shape>& ornaments);
/// Adds the bosses among the animals. `fur`: the animal without ornaments.
void addBoarBosses(ModelData& model, const Piece& fur);
void addWolfBosses(ModelData& model, const Piece& fur);
void addRatBosses(ModelData& model, const Piece& fur, const Shape& cloak);

/// Creates an accessory by its name, such as "BatEars". It is bound to the human skeleton.
Shape makeAccessory(const std::string& name);
/// Creates a hand-held object by its name, such as "Key". As all tools, it is held at the origin and points up.
Shape makeBossTool(const std::string& name);
