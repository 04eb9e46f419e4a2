namespace Tovari;

/// <summary>The area that a headquarters ability covers.</summary>
public enum HqAbilityGeometryType : byte
{
    Circle,
    Line,
    Fan,
}
