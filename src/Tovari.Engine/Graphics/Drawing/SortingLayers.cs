namespace Tovari.Engine;

/// <summary>
/// Named layers, the first criterion of the drawing order. A program defines them before its first renderer. The default is one layer, "Default",
/// with id 0.
/// </summary>
public static class SortingLayers
{
    public const int Default = 0;

    private static (string Name, int Id)[] layers = [("Default", Default)];

    /// <summary>Replaces the layers. The first one is drawn first, so it lies behind the others.</summary>
    public static void Define(params (string Name, int Id)[] firstToLast)
    {
        // A DrawKey has 8 bits for the layer.
        if (firstToLast.Length is 0 or > 256 || firstToLast.All(l => l.Id != Default))
            throw new ArgumentException("Define 1 to 256 layers, one of them with the id 0");
        layers = firstToLast;
    }

    internal static IReadOnlyCollection<string> Names => [.. layers.Select(static l => l.Name)];

    /// <summary>Returns the id of a layer. For an unknown name, logs a warning and returns the default layer.</summary>
    public static int IdOf(string name)
    {
        foreach (var layer in layers)
        {
            if (layer.Name == name)
                return layer.Id;
        }
        DebugLog.LogEngineWarning($"There is no sorting layer {name}: the default layer is used instead");
        return Default;
    }

    public static string NameOf(int id) => layers[IndexOf(id)].Name;

    /// <summary>Returns the layer's index in the drawing order. An unknown id counts as the default layer.</summary>
    internal static int IndexOf(int id)
    {
        var defaultLayerIndex = 0;
        for (var i = 0; i < layers.Length; i++)
        {
            if (layers[i].Id == id)
                return i;
            if (layers[i].Id == Default)
                defaultLayerIndex = i;
        }
        return defaultLayerIndex;
    }
}
