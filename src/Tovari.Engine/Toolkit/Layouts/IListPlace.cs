namespace Tovari.Engine;

/// <summary>A component that knows its object's place in a <see cref="SortedGrid"/>.</summary>
public interface IListPlace
{
    int Index { get; }

    int SubIndex { get; }
}
