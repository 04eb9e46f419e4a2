// Sprites/Mip Bias Color
void main()
{
    vec4 color = texture(_MainTex, uv, MipBias);
    result = vec4(doubled(color.rgb), color.a * tint.a);
}
