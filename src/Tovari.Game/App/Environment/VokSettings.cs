using Tovari.Engine;

namespace Tovari;

public enum ConnectServerType
{
    LOCAL,
    TEST,
    REVIEW,
    STABLE,
    RELEASE,
    PRE_RELEASE,
    ALPHA,
    EVENT_TEST,
}

/// <summary>The settings of the program, which are part of its built-in content.</summary>
[TemplateRecord]
public class VokSettings
{
    /// <summary>Whether the game uses a server.</summary>
    public bool UseNetWork { get; set; }

    public ConnectServerType ServerType { get; set; }

    /// <summary>Has no effect at the moment.</summary>
    public bool EnableCheatMode { get; set; }

    /// <summary>Whether newer content is downloaded. If false, only the built-in content is used.</summary>
    public bool EnableDLC { get; set; }

    /// <summary>Whether the title of a selected building contains its id.</summary>
    public bool EnableSupportTools { get; set; }

    /// <summary>
    /// Whether to skip the tutorial and the explanations for battles. New players then start as if they had completed the tutorial.
    /// </summary>
    public bool IsSkipTutorial { get; set; }

    /// <summary>
    /// A fixed random seed for <see cref="NextBattleSeed"/>, so that the same moves lead to the same result; 0 to use a new seed each time.
    /// </summary>
    public int BattleSeed { get; set; }

    /// <summary>Has no effect at the moment.</summary>
    public bool IsSaveReplay { get; set; }

    public ShowAllCardsOption ShowAllCardsOption { get; set; } = new();

    /// <summary>Has no effect at the moment.</summary>
    public bool CheckExistUnitSE { get; set; }

    /// <summary>Has no effect at the moment.</summary>
    public bool CheckDefenceReport { get; set; }

    /// <summary>Has no effect at the moment.</summary>
    public bool IsEvolutionTest { get; set; }

    /// <summary>Has no effect at the moment.</summary>
    public bool IsSkipTitleScreen { get; set; }

    /// <summary>Whether opening a card's details unlocks all side stories. Only in games without a server.</summary>
    public bool EnableStoryAll { get; set; }

    /// <summary>Has no effect at the moment.</summary>
    public bool EnableMaterialAll { get; set; }

    /// <summary>Has no effect at the moment.</summary>
    public bool EnableMaterialResult { get; set; }

    /// <summary>Has no effect at the moment.</summary>
    public bool EnableHitboxEditor { get; set; }

    /// <summary>The random seed for a new battle or, in a score event, a new series of battles. Not used if the server provides the seed.</summary>
    public int NextBattleSeed => BattleSeed != 0 ? BattleSeed : Environment.TickCount;

    /// <summary>The local time at which the service ends; empty if no end is planned.</summary>
    public string ServiceEnd { get; set; } = "";
}

/// <summary>Selects cards that a developer can see without owning them. Has no effect at the moment.</summary>
[TemplateRecord]
public class ShowAllCardsOption
{
    public bool Enabled { get; set; }

    /// <summary>For each rarity, whether its cards are shown.</summary>
    public bool[] CardRarityFlags { get; set; } = new bool[5];

    /// <summary>For each evolution level, whether its cards are shown.</summary>
    public bool[] CardEvolutionFlags { get; set; } = new bool[4];
}
