namespace Tovari;

/// <summary>The classes of the league, lowest first. No class has the value 2.</summary>
public enum LeagueClass : byte
{
    Bronze3, Bronze2, Bronze1 = 3, Silver3, Silver2, Silver1,
    Gold3, Gold2, Gold1, Crystal3, Crystal2, Crystal1,
    Master3, Master2, Master1, Champion,
}
