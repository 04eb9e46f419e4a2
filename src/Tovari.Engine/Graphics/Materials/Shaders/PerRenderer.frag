// Unlit/Vokmire PerRenderer
void main()
{
    vec4 color = texture(_MainTex, uv);
    result = vec4(doubled(color.rgb), color.a * tint.a);
}
