namespace Tovari;

/// <summary>A cursor that also moves backwards. Paths travel as one.</summary>
public interface ITwoWayEnumerator<T> : IEnumerator<T>
{
    bool MovePrevious();

    int Count { get; }

    /// <summary>Drops what follows the current position.</summary>
    void TrimToCurrent();

    int Index { get; set; }

    T Get(int idx);
}
