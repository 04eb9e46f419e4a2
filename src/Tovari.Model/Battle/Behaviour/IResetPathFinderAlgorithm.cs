namespace Tovari;

/// <summary>A behaviour that keeps the field's shared path finders at hand.</summary>
public interface IResetPathFinderAlgorithm
{
    /// <summary>Fetches the finders of the unit's present range and favourite.</summary>
    void ResetPathFinder();
}
