/*
 * Answers requests for the tournament summary with default values only.
 */
namespace Tovari.Server;

public class TournamentDesk : Desk, TournamentService
{
    /// <summary>None runs.</summary>
    public TournamentSummaryData GetSummaryData() => new();
}
