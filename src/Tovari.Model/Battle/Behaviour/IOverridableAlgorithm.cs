namespace Tovari;

/// <summary>A behaviour that replaces another for a while.</summary>
public interface IOverridableAlgorithm
{
    Algorithm? BaseAlgorithm { get; }

    Algorithm? TemporaryAlgorithm { get; }

    /// <summary>Puts the replaced behaviour back. Further calls do nothing.</summary>
    void EndOverrideAlgorithm(bool forceCalculateDestination);
}
