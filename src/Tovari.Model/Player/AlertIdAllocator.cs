namespace Tovari;

/// <summary>Numbers the notices about buildings. It belongs to the player's record.</summary>
public class AlertIdAllocator
{
    /// <summary>Smaller numbers are those of notices that the game itself knows by name.</summary>
    public const int ALERT_SEQUENCE_OFFSET_ID = 256;

    public AlertIdAllocator() : this(ALERT_SEQUENCE_OFFSET_ID)
    {
    }

    public AlertIdAllocator(int alertSequence) => AlertSequence = ModifyAlertSequence(alertSequence);

    /// <summary>The number of the next notice.</summary>
    public int AlertSequence { get; private set; }

    public static int ModifyAlertSequence(int alertSequence) => Math.Max(alertSequence, ALERT_SEQUENCE_OFFSET_ID);

    // After the last number of all the sequence begins anew.
    public void IncrementAlertSequence() => AlertSequence = ModifyAlertSequence(unchecked(AlertSequence + 1));
}
