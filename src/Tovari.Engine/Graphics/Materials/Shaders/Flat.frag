// Sprites/Flat
void main()
{
    result = tint;
}
