namespace Tovari;

/// <summary>The lists of which the server keeps when the player last read them.</summary>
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
