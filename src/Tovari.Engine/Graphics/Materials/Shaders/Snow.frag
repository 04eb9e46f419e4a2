// Sprites/Mip Bias Color Snow
void main()
{
    vec4 color = texture(_MainTex, uv, MipBias);
    float light = dot(color.rgb, vec3(0.299, 0.587, 0.114));
    // Gives earth a colder colour, but not straw, which is yellower, or plaster, which is whiter. The ramps are linear to save time,
    // because the whole town is drawn with this shader.
    float yellow = color.r - color.b;
    float earth = clamp(min(min(yellow * 16.7 - 2.67, 4.2 - yellow * 10.0), light * 10.0 - 5.5), 0.0, 1.0);
    vec3 cold = color.rgb + color.rgb * (earth * vec3(-0.01, 0.04, 0.29));
    // Covers green pixels, which are plants: light ones with snow, dark ones with frost.
    vec3 snow = vec3(0.46, 0.58, 0.64) + vec3(0.47, 0.38, 0.36) * clamp(light * 5.56 - 2.11, 0.0, 1.0);
    result = vec4(doubled(mix(cold, snow, greenness(color.rgb))), color.a * tint.a);
}
