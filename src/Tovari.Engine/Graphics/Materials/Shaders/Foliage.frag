// Sprites/Mip Bias Color Foliage
void main()
{
    vec4 color = texture(_MainTex, uv, MipBias);
    // Tints only green pixels, so that trunks and flowers keep their colours.
    float green = clamp((color.g - max(color.r, color.b)) * 12.0, 0.0, 1.0);
    result = vec4(mix(color.rgb, doubled(color.rgb), green), color.a * tint.a);
}
