namespace Tovari;

/// <summary>Another player has sent units to the reinforcement castle.</summary>
[WireType]
public class AddReinforcementUnitsNotify
{
    private DateTime time = TimeService.UtcNow;

    public Card? Card { get; set; }

    public int UnitCount { get; set; }

    /// <summary>The sender's name.</summary>
    public string? Owner { get; set; }

    /// <summary>Units sent before the castle's last full update are in it already.</summary>
    public DateTime Time => time;
}
