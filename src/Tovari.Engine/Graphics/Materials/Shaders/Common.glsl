#version 330
in vec2 uv;
in vec4 tint;
out vec4 result;
uniform sampler2D _MainTex;

// Selects a slightly larger mipmap than usual, so that pictures that are drawn smaller stay sharp.
const float MipBias = -0.5;

// Doubles the tint: one half, stored as 128, leaves the picture unchanged, and a lighter tint brightens it.
vec3 doubled(vec3 color)
{
    return color * tint.rgb * (255.0 / 128.0);
}

// Returns how clearly a colour is green, 0 to 1. Leaves and grass are green; trunks and flowers aren't.
float greenness(vec3 color)
{
    return clamp((color.g - max(color.r, color.b)) * 12.0, 0.0, 1.0);
}
