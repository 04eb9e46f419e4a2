namespace Tovari;

/// <summary>Whom a battle is fought against.</summary>
public enum BattleMode : byte
{
    Single,
    Multi,
    War,
    League,
    Tournament,
}
