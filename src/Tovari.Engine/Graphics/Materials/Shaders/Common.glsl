#version 330
in vec2 uv;
in vec4 tint;
out vec4 result;
uniform sampler2D _MainTex;

// Shrunken pictures look crisper from a slightly larger mip map than the one that fits.
const float MipBias = -0.5;

// These pictures are neutral at a tint of one half, so that a tint can also brighten them. In a byte that is 128.
vec3 doubled(vec3 color)
{
    return color * tint.rgb * (255.0 / 128.0);
}
