/*
 * Pairs each layer's number with a mask of that single bit, 13 with 1 << 13 = 8192, so that one
 * query can cover several layers joined by |.
 */
#pragma once

#include <cstdint>

// Colliders' layers (physics.txt) and their masks for queries.
namespace Layer
{
constexpr int32_t HERO_LAYER = 7, HERO_LAYER_MASK = 1 << HERO_LAYER;
constexpr int32_t OBJECT_LAYER = 9, OBJECT_LAYER_MASK = 1 << OBJECT_LAYER;
constexpr int32_t ENEMY_LAYER = 10, ENEMY_LAYER_MASK = 1 << ENEMY_LAYER;
constexpr int32_t SPRITE_RENDERER_BUTTON_LAYER = 13,
                  SPRITE_RENDERER_BUTTON_LAYER_MASK = 1 << SPRITE_RENDERER_BUTTON_LAYER;
constexpr int32_t WORLD_CHUNK_BOUND_LAYER = 16, WORLD_CHUNK_BOUND_LAYER_LAYER_MASK = 1 << WORLD_CHUNK_BOUND_LAYER;
}
