namespace Tovari;

/// <summary>Converts the codes in <see cref="Map.InitialData"/> to ids of map element masters.</summary>
public static class InitialDataCodes
{
    private const int VARIANT = 100000;
    private const int KIND = 100;

    // The codes contain an index into this list instead of the value of ResourceType.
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
