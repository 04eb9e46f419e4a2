// Sprites/SeparateAlpha Mip Bias Color
uniform sampler2D _AlphaTex;

void main()
{
    vec4 color = texture(_MainTex, uv, MipBias);
    result = vec4(doubled(color.rgb), color.a * texture(_AlphaTex, uv, MipBias).r * tint.a);
}
