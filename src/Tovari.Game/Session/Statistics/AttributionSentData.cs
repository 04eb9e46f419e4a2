namespace Tovari;

/// <summary>What has been told already, so that each step of a player counts once on a machine.</summary>
[WireType]
public class AttributionSentData
{
    public int CastleLevel { get; set; }

    public int BattleScore { get; set; }

    public int LeagueScore { get; set; }

    public int TournamentScore { get; set; }

    /// <summary>The day of the last login.</summary>
    public DateTime LoginDate { get; set; }

    /// <summary>When the last friend was won.</summary>
    public DateTime AcceptFriendDate { get; set; }
}
