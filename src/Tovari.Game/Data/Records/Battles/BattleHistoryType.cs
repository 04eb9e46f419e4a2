namespace Tovari;

/// <summary>On which side the owner of a history fought.</summary>
public enum BattleHistoryType
{
    ATTACK,
    DEFENCE,
}
