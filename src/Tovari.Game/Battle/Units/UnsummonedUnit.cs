namespace Tovari;

/// <summary>A unit that is in store and not yet on a field.</summary>
public class UnsummonedUnit<T>(T prototype)
{
    public T Prototype { get; } = prototype;

    public override string ToString() => $"Unsummoned[{Prototype}]";
}
