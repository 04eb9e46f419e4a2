namespace Tovari;

/// <summary>Converts the codes in <see cref="Map.InitialData"/> to ids of map element masters.</summary>
public static class InitialDataCodes
{
    // A code is variant × VARIANT_FACTOR + MapType × TYPE_FACTOR + level.
    private const int VARIANT_FACTOR = 100000;
    private const int TYPE_FACTOR = 100;

    // The variant of a resource building is an index into this list, not the value of ResourceType.
    private static readonly ResourceType[] Resources = [ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk];

    public static int GetMasterId(int code)
    {
        var type = (MapType)(code / TYPE_FACTOR % (VARIANT_FACTOR / TYPE_FACTOR));
        var variant = type switch
        {
            MapType.ResourceProduction or MapType.ResourceStorage => (int)Resources[code / VARIANT_FACTOR],
            MapType.Obstacle => code / VARIANT_FACTOR,
            _ => 0,
        };
        // A master id contains the level in its lowest 8 bits, the type in the next 8 bits, and the variant above them.
        return variant << 16 | (int)type << 8 | code % TYPE_FACTOR;
    }
}
