namespace Tovari;

/// <summary>Position of a table of type T in the builder that wrote it.</summary>
public readonly struct Offset<T>(int value) where T : Table
{
    public int Value { get; } = value;
}
