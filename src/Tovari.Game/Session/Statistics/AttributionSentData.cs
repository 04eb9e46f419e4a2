namespace Tovari;

/// <summary>The player's progress that was already reported, so that each step is counted only once per machine.</summary>
[WireType]
public class AttributionSentData
{
    public int CastleLevel { get; set; }

    public int BattleScore { get; set; }

    public int LeagueScore { get; set; }

    public int TournamentScore { get; set; }

    /// <summary>The local date of the last reported login.</summary>
    public DateTime LoginDate { get; set; }

    /// <summary>Time at which the last reported friend was added.</summary>
    public DateTime AcceptFriendDate { get; set; }
}
