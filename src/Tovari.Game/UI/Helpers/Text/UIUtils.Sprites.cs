namespace Tovari;

/// <summary>Which picture of the atlases stands for which value of the game.</summary>
public static partial class UIUtils
{
    public enum IconType
    {
        None,
        Gems,
        Gems_L,
        Gold,
        Wheat,
        Milk,
        Mana,
        Time,
        Hp,
        Attack,
        Attack_Type,
        Target,
        Range,
        Magic,
        Barracks,
        Reload,
        Move,
        Poison,
        Heal,
        Stop,
        Zombie,
        Attack_Up,
        Move_Up,
    }

    public static string ResourceTypeToSpriteName(ResourceType type) => type switch
    {
        ResourceType.Gold => "icon_gold",
        ResourceType.Wheat => "icon_wheat",
        ResourceType.Gems => "icon_stone",
        ResourceType.Milk => "icon_milk",
        ResourceType.GeneralResource => "icon_general",
        ResourceType.TournamentPrizeResource => "icon_jude",
        ResourceType.ScoreEventResource => "general_attack_up",
        _ => "",
    };
}
