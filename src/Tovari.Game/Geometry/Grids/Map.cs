namespace Tovari;

/// <summary>A grid of element kinds or walk costs.</summary>
public partial class Map : GMap<short>
{
    public Map(int width, int height)
        : base(width, height)
    {
    }

    public Map(short[] rawData, int width, int height)
        : base(rawData, width, height)
    {
    }

    public Map(Map map)
        : base(map)
    {
    }
}
