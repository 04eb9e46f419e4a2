// Unlit/Transparent Colored UI Grayscale
void main()
{
    vec4 color = texture(_MainTex, uv);
    float grey = dot(color.rgb, vec3(0.299, 0.587, 0.114));
    result = vec4(doubled(vec3(grey)), color.a * tint.a);
}
