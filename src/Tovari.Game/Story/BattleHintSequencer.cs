namespace Tovari;

public enum BattleHintEndState
{
    NoHint,
    Read,
    Skipped,
}

/// <summary>Explains a stage's base on the field, before the player attacks it.</summary>
public class BattleHintSequencer
{
    /// <summary>No stage has hints yet, so the battle goes on at once.</summary>
    public static void StartHint(CampaignData.Stage stage, Action<BattleHintEndState> callback) => callback(BattleHintEndState.NoHint);

    /// <summary>Ends the explanation without telling whoever waits for it.</summary>
    public static void StopHint()
    {
        // None ever lasts.
    }
}
