namespace Tovari.Engine;

/// <summary>The window's picture in pixels. It may change with every frame: ask, don't keep.</summary>
public static class Screen
{
    public static int Width => World.Current.Module<Drawing>().Device.Width;

    public static int Height => World.Current.Module<Drawing>().Device.Height;

    /// <summary>Never 0: lengths of finger movements are divided by it.</summary>
    public static float PixelsPerCentimetre => World.Current.Module<Drawing>().Device.PixelsPerCentimetre;

    /// <summary>1 on a usual screen, 2 where each of its pixels has become two by two.</summary>
    public static float Scale => PixelsPerCentimetre * 2.54f / 96;
}
