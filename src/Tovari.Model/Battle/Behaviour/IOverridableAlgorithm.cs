namespace Tovari;

/// <summary>A behaviour that temporarily replaces another.</summary>
public interface IOverridableAlgorithm
{
    Algorithm? BaseAlgorithm { get; }

    Algorithm? TemporaryAlgorithm { get; }

    /// <summary>Restores the replaced behaviour. Further calls do nothing.</summary>
    void EndOverrideAlgorithm(bool forceCalculateDestination);
}
