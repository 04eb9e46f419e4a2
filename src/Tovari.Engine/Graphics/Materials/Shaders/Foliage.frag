// Sprites/Mip Bias Color Foliage
void main()
{
    vec4 color = texture(_MainTex, uv, MipBias);
    // Tints only green pixels, so that trunks and flowers keep their colours.
    result = vec4(mix(color.rgb, doubled(color.rgb), greenness(color.rgb)), color.a * tint.a);
}
