namespace Tovari;

/// <summary>The master ids behind <see cref="Map.InitialData"/>.</summary>
public static class StartingBase
{
    private const int VARIANT = 100000;
    private const int KIND = 100;

    // The codes number the resources in the order in which players meet them.
    private static readonly ResourceType[] Resources = [ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk];

    public static int GetMasterId(int code)
    {
        var type = (MapType)(code / KIND % (VARIANT / KIND));
        var variant = type switch
        {
            MapType.ResourceProduction or MapType.ResourceStorage => (int)Resources[code / VARIANT],
            MapType.Obstacle => code / VARIANT,
            _ => 0,
        };
        return variant << 16 | (int)type << 8 | code % KIND;
    }
}
