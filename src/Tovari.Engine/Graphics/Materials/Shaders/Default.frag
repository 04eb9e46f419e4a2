// Sprites/Default
void main()
{
    result = texture(_MainTex, uv) * tint;
}
