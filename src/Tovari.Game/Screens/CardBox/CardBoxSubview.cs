namespace Tovari;

/// <summary>The list of the player's cards.</summary>
public partial class CardBoxSubview
{
    public enum SortType
    {
        Default,
        UnitCount,
        Strength,
        Element,
        Rarity,
        Level,
        Hp,
        Role,
        Cost,
        Mana,
        Id,
        Evolution,
        Name,
        CardId,
        CanJoinTeam,
        CanJoinBarrack,
        CanReinforce,
        CanCombine,
        CanEvolution,
        None,
        OpenSideStory,
    }
}
