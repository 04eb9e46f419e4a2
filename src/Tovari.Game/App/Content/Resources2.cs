namespace Tovari;

/// <summary>The way to all content: downloaded packs first, then what came with the program.</summary>
public static partial class Resources2
{
    public static T? Load<T>(string path, bool allowNull) where T : class => throw new NotImplementedException();

    /// <summary>Gives one load of the asset back.</summary>
    public static void Release(object asset) => throw new NotImplementedException();
}
