// Sprites/Mip Bias Color Snow
void main()
{
    vec4 color = texture(_MainTex, uv, MipBias);
    float light = dot(color.rgb, vec3(0.299, 0.587, 0.114));
    // Trodden earth is cold; straw is yellower, and plaster whiter.
    float yellow = color.r - color.b;
    float earth = smoothstep(0.16, 0.22, yellow) * (1.0 - smoothstep(0.32, 0.42, yellow)) * smoothstep(0.55, 0.65, light);
    color.rgb *= mix(vec3(1.0), vec3(0.99, 1.04, 1.29), earth);
    // Whatever is green grows: snow lies where the sun would, and frost in its shade.
    float green = clamp((color.g - max(color.r, color.b)) * 12.0, 0.0, 1.0);
    vec3 snow = mix(vec3(0.46, 0.58, 0.64), vec3(0.93, 0.96, 1.0), smoothstep(0.38, 0.56, light));
    result = vec4(doubled(mix(color.rgb, snow, green)), color.a * tint.a);
}
