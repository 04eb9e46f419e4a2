namespace Tovari;

/// <summary>The classes of the tournament, with the same values as those of <see cref="LeagueClass"/>.</summary>
public enum TournamentClass : byte
{
    Bronze3, Bronze2, Bronze1 = 3, Silver3, Silver2, Silver1,
    Gold3, Gold2, Gold1, Crystal3, Crystal2, Crystal1,
    Master3, Master2, Master1, Champion,
}
