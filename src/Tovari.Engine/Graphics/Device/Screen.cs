namespace Tovari.Engine;

/// <summary>The window's picture in pixels. It may change with every frame: ask, don't keep.</summary>
public static class Screen
{
    public static int Width => World.Current.Module<Drawing>().Device.Width;

    public static int Height => World.Current.Module<Drawing>().Device.Height;

    /// <summary>Never 0: lengths of finger movements are divided by it.</summary>
    public static float PixelsPerCentimetre => World.Current.Module<Drawing>().Device.PixelsPerCentimetre;
}
