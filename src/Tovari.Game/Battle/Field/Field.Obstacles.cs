namespace Tovari;

public partial class Field
{
    /// <summary>Up to when obstacles have grown.</summary>
    private DateTime lastObstacleAddedTime = TimeService.UtcNow;
}
