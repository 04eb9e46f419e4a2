namespace Tovari;

/// <summary>How a player fared in one tournament.</summary>
public partial class TournamentTermUser
{
    public bool IsFinished { get; set; }

    public int WinCount { get; set; }

    /// <summary>1 is the first round, 3 the final.</summary>
    public int Round { get; set; }
}
