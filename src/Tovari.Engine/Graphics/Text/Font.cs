namespace Tovari.Engine;

/// <summary>Letters of an installed font, and perhaps pictures in place of some of them.</summary>
public sealed class Font
{
    /// <summary>Plain Japanese letters.</summary>
    public static Font Sans => throw new NotImplementedException();

    /// <summary>Japanese letters with thin and thick strokes.</summary>
    public static Font Serif => throw new NotImplementedException();

    /// <summary>Reads a font description: which installed letters, and which pictures.</summary>
    public static Font Parse(string description, Func<string, Sprite?> sprites) => throw new NotImplementedException();
}
