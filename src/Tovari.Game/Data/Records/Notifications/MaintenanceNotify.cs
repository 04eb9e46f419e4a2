namespace Tovari;

/// <summary>Maintenance begins in so many minutes.</summary>
[WireType]
public class MaintenanceNotify
{
    public int Minutes { get; set; }
}
