/*
 * Compares meshes with reduced versions of themselves. Three parts of a human model are set
 * against their low-detail meshes by number of corners, bounds and vertex colours. A flat sheet
 * built by hand is then simplified, because its known area shows whether triangles went missing.
 */
#include "engine/render/Mesh.h"

#include <gtest/gtest.h>
#include <set>

/// Checks that simplifying a mesh removes triangles, but leaves no holes, and keeps the colours and the approximate size.
TEST(MeshTest, LowDetailKeepsShapeAndColours)
{
    for (const char* part : {"ArmorKWoman", "HairB", "Spear1"}) {
        const auto fine = loadMesh(std::string("Models/Human.glb#") + part);
        ASSERT_TRUE(fine);
        const auto& coarse = fine->lowDetail();
        // Three corners make a triangle. If the fine mesh has 3000 corners, the coarse one may
        // have at most 1203 and needs more than 750.
        EXPECT_LE(coarse->corners.size(), fine->corners.size() * 2 / 5 + 3) << part;
        EXPECT_GT(coarse->corners.size(), fine->corners.size() / 4) << part;
        EXPECT_LT((coarse->bounds().low - fine->bounds().low).length(), 0.04f) << part;
        EXPECT_LT((coarse->bounds().high - fine->bounds().high).length(), 0.04f) << part;
        std::set<std::array<uint8_t, 4>> colors;
        for (const MeshVertex& vertex : fine->vertices) colors.insert(vertex.color);
        for (const MeshVertex& vertex : coarse->vertices) EXPECT_TRUE(colors.contains(vertex.color)) << part;
    }

    // A flat two-sided sheet of 9 by 9 squares could be reduced to two triangles on each side.
    Mesh sheet;
    for (const int side : {1, -1}) {
        const auto first = static_cast<uint32_t>(sheet.vertices.size());
        for (int i = 0; i < 100; ++i) {
            MeshVertex vertex;
            vertex.position = {static_cast<float>(i % 10), static_cast<float>(i / 10), 0};
            vertex.normal = {0, 0, static_cast<int8_t>(side * 127), 0};
            sheet.vertices.push_back(vertex);
        }
        for (uint32_t i = 0; i < 90; ++i) {
            // The last point of a row starts no square. For i = 0 the square has the corners 0, 1,
            // 11 and 10.
            if (i % 10 == 9) continue;
            const uint32_t a = first + i, b = a + 1, c = a + 11, d = a + 10;
            // The back lists its corners in reverse, so that its triangles face the other way,
            // like its normals.
            for (const uint32_t corner : side > 0 ? std::array{a, b, c, a, c, d} : std::array{a, c, b, a, d, c})
                sheet.corners.push_back(corner);
        }
    }
    const auto coarse = sheet.simplified(0.05f);
    float area = 0;
    for (size_t i = 0; i < coarse->corners.size(); i += 3) {
        auto at = [&](size_t corner) { return coarse->vertices[coarse->corners[i + corner]].position; };
        // A hole would lower this sum. Lengths are not negative, so the two sides cannot cancel
        // each other out.
        area += cross(at(1) - at(0), at(2) - at(0)).length() / 2;
    }
    EXPECT_NEAR(area, 2 * 81, 0.01f);
    EXPECT_LE(coarse->corners.size() / 3, 16u);
}
