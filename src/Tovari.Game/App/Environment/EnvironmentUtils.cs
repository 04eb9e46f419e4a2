namespace Tovari;

/// <summary>What was decided when the program was built.</summary>
public static class EnvironmentUtils
{
    public const bool IS_CLIENT = true;

    /// <summary>Whether it runs inside of a tool, where nothing counts.</summary>
    public static readonly bool IS_EDITOR;

    /// <summary>Whether later levels of buildings come from a table of their own.</summary>
    public static readonly bool IS_LOAD_EXTRA_MAPELEMENT_MASTER = true;

    /// <summary>Whether it makes the masters rather than plays by them.</summary>
    public static readonly bool IS_MASTERBUILDER;

    /// <summary>Whether players can read again what they have seen of the story.</summary>
    public static readonly bool IS_AVAILABLE_STORY_REMINISCENCE = true;

    /// <summary>The name by which systems know the program.</summary>
    public const string BundleIdentifier = "tovari";
}
