namespace Tovari;

/// <summary>Where a finished table of type T lies in the builder that wrote it.</summary>
public readonly struct Offset<T>(int value) where T : Table
{
    public int Value { get; } = value;
}
