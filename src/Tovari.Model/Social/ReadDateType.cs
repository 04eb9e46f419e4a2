namespace Tovari;

/// <summary>The lists for which the server stores when the player last read them.</summary>
public enum ReadDateType
{
    TimeLine,
    AttackHistory,
    DefenceHistory,
    War,
    Friend,
    DefenceReport,
    News,
    DirectMessage,
}
