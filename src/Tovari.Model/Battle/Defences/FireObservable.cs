namespace Tovari;

/// <summary>A building that shoots at its enemies.</summary>
public interface FireObservable
{
    /// <summary>Raised for each shot, before it is launched.</summary>
    ActionWrapper<IShell> FireObservers { get; set; }
}
