namespace Tovari;

/// <summary>A behaviour that caches path finders shared by all units of the field.</summary>
public interface IResetPathFinderAlgorithm
{
    /// <summary>
    /// Clears the cache after the unit's range or favourite target has changed. The new path finders are fetched on first use, not here, because the
    /// field has none for a behaviour that is temporarily replaced.
    /// </summary>
    void ResetPathFinder();
}
