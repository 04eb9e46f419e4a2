namespace Tovari;

/// <summary>An area that calls its observers in a rhythm; each of them asks what the area covers at that moment.</summary>
public interface IAreaOfEffect
{
    event Action<IAreaOfEffect> HitObservers;

    /// <summary>The far end of the area.</summary>
    VectorFixedPoint3 LimitPosition { get; }

    IEnumerable<Unit> GetHitUnits(Units targets);

    IEnumerable<T> GetHitMapElements<T>() where T : MapElement;

    IEnumerable<T> GetHitTraps<T>() where T : MapElement;

    void Destroy();
}
