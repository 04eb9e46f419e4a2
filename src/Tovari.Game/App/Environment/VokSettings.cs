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

/// <summary>How this copy of the game was set up.</summary>
[TemplateRecord]
public class VokSettings
{
    /// <summary>False: the game is played from the files of this machine alone.</summary>
    public bool UseNetWork { get; set; }

    public ConnectServerType ServerType { get; set; }

    public bool EnableCheatMode { get; set; }

    /// <summary>Whether newer content is downloaded; else there is only what came with the game.</summary>
    public bool EnableDLC { get; set; }

    public bool EnableSupportTools { get; set; }

    /// <summary>New players begin where the tutorial would have led them, and nobody explains anything.</summary>
    public bool IsSkipTutorial { get; set; }

    /// <summary>Lets every battle draw the same luck, so that it can be fought again by the same moves; 0 draws anew.</summary>
    public int BattleSeed { get; set; }

    public bool IsSaveReplay { get; set; }

    public ShowAllCardsOption ShowAllCardsOption { get; set; } = new();

    public bool CheckExistUnitSE { get; set; }

    public bool CheckDefenceReport { get; set; }

    public bool IsEvolutionTest { get; set; }

    public bool IsSkipTitleScreen { get; set; }

    public bool EnableStoryAll { get; set; }

    public bool EnableMaterialAll { get; set; }

    public bool EnableMaterialResult { get; set; }

    public bool EnableHitboxEditor { get; set; }

    /// <summary>For a battle to which no server gives a seed.</summary>
    public int NextBattleSeed => BattleSeed != 0 ? BattleSeed : Environment.TickCount;

    /// <summary>The local time at which the server ends for good; empty while no end is known.</summary>
    public string ServiceEnd { get; set; } = "";
}

/// <summary>Which cards a developer wants to see without owning them.</summary>
[TemplateRecord]
public class ShowAllCardsOption
{
    public bool Enabled { get; set; }

    /// <summary>One for each rarity.</summary>
    public bool[] CardRarityFlags { get; set; } = new bool[5];

    /// <summary>One for each step of evolution.</summary>
    public bool[] CardEvolutionFlags { get; set; } = new bool[4];
}
