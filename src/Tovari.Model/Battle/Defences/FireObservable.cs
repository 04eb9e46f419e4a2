namespace Tovari;

/// <summary>A defence building that fires projectiles.</summary>
public interface FireObservable
{
    /// <summary>Raised for each shot, before it is launched.</summary>
    ActionWrapper<IShell> FireObservers { get; set; }
}
