// Sprites/SeparateAlpha Mip Bias Color
uniform sampler2D _AlphaTex;

void main()
{
    vec3 color = texture(_MainTex, uv, MipBias).rgb;
    result = vec4(doubled(color), texture(_AlphaTex, uv, MipBias).r * tint.a);
}
