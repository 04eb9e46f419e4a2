namespace Tovari;

/// <summary>Options that are fixed when the program is built.</summary>
public static class EnvironmentUtils
{
    public const bool IS_CLIENT = true;

    /// <summary>Whether the program runs inside a development tool.</summary>
    public static readonly bool IS_EDITOR;

    /// <summary>Whether the game loads the separate building table for stages whose MapElementMasterType is Hard.</summary>
    public static readonly bool IS_LOAD_EXTRA_MAPELEMENT_MASTER = true;

    /// <summary>Whether the program is the tool that builds the masters. Nothing reads this at the moment.</summary>
    public static readonly bool IS_MASTERBUILDER;

    /// <summary>Whether players can read parts of the story again. Has no effect at the moment.</summary>
    public static readonly bool IS_AVAILABLE_STORY_REMINISCENCE = true;

    /// <summary>The identifier of the program. Nothing reads this at the moment.</summary>
    public const string BundleIdentifier = "tovari";
}
