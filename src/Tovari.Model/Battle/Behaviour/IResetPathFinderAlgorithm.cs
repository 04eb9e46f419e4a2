namespace Tovari;

/// <summary>A behaviour that keeps the field's shared path finders at hand.</summary>
public interface IResetPathFinderAlgorithm
{
    /// <summary>
    /// Lets go of them: the unit's range or favourite is another one now. Those of the new ones are fetched when the unit needs
    /// them, as under another behaviour it has only that one's.
    /// </summary>
    void ResetPathFinder();
}
