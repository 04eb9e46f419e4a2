// Sprites/SeparateAlpha Mip Bias Color By UnderClear
uniform sampler2D _AlphaTex;
uniform float _AlphaStart;
uniform float _AlphaEnd;

void main()
{
    // Fades in from the lower edge: transparent up to the height _AlphaStart, fully visible from _AlphaEnd on.
    float height = 1.0 - uv.y;
    float shown = clamp((height - _AlphaStart) / max(_AlphaEnd - _AlphaStart, 0.0001), 0.0, 1.0);
    vec4 color = texture(_MainTex, uv, MipBias);
    result = vec4(doubled(color.rgb), color.a * texture(_AlphaTex, uv, MipBias).r * tint.a * shown);
}
