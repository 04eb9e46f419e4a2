namespace Tovari;

/// <summary>A behaviour that caches path finders shared by several units.</summary>
public interface IResetPathFinderAlgorithm
{
    /// <summary>Clears the cache after the unit's range or favourite target has changed.</summary>
    void ResetPathFinder();
}
