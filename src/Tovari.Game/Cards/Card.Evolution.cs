namespace Tovari;

/// <summary>Whether a card can go on to its next stage, or why not.</summary>
public enum CanEvolveType : byte
{
    Ok,
    AlreadyMax,
    LevelTooLow,
    Evolving,
    MaterialsMissing,
    ResourcesTooLow,
    QuestNotCompleted,
    LimitBreakingCountNotCompleted,
}

public partial class Card
{
    public int NeedLevelForEvolution => Type.MaxLv + EXTENSION_LV_BY_LIMIT_BREAK * GetEvolutionNeedLimitBreakingCount();

    public int GetEvolutionNeedLimitBreakingCount() => Type.EvolutionNeedLimitBreakingCount;
}
