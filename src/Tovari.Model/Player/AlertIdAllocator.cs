namespace Tovari;

/// <summary>Assigns ids to notifications about buildings. Saved with the player's record.</summary>
public class AlertIdAllocator
{
    /// <summary>The first id. Lower ones are reserved for notifications with a fixed id.</summary>
    public const int ALERT_SEQUENCE_OFFSET_ID = 256;

    public AlertIdAllocator() : this(ALERT_SEQUENCE_OFFSET_ID)
    {
    }

    public AlertIdAllocator(int alertSequence) => AlertSequence = ModifyAlertSequence(alertSequence);

    /// <summary>The id of the next notification.</summary>
    public int AlertSequence { get; private set; }

    public static int ModifyAlertSequence(int alertSequence) => Math.Max(alertSequence, ALERT_SEQUENCE_OFFSET_ID);

    // After the largest int the sequence starts again.
    public void IncrementAlertSequence() => AlertSequence = ModifyAlertSequence(unchecked(AlertSequence + 1));
}
