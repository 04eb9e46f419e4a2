namespace Tovari;

/// <summary>A behaviour that uses cached path finders, which several units share.</summary>
public interface IResetPathFinderAlgorithm
{
    /// <summary>Clears the cache after the unit's range or favourite target has changed.</summary>
    void ResetPathFinder();
}
