namespace Tovari;

/// <summary>A state that an element can be immune to.</summary>
public enum AbnormalType
{
    Poison = 1,
}
