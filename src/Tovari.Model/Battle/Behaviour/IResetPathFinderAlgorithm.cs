namespace Tovari;

/// <summary>A behaviour that caches path finders shared by several units.</summary>
public interface IResetPathFinderAlgorithm
{
    /// <summary>
    /// Clears the cache after the unit's range or favourite target has changed. Doesn't fetch new path finders, because a behaviour that is
    /// temporarily replaced doesn't need any.
    /// </summary>
    void ResetPathFinder();
}
