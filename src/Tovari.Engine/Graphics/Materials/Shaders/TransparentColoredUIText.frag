// Unlit/Transparent Colored UI Text
void main()
{
    result = texture(_MainTex, uv) * tint;
}
