namespace Tovari;

/// <summary>A building that shoots at its enemies.</summary>
public interface FireObservable
{
    /// <summary>Told of each shot before it is on its way.</summary>
    ActionWrapper<IShell> FireObservers { get; set; }
}
