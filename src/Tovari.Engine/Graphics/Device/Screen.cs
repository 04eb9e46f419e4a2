namespace Tovari.Engine;

/// <summary>The size of the window's content, in pixels. Don't cache it: it can change in every frame.</summary>
public static class Screen
{
    public static int Width => World.Current.Module<Drawing>().Device.Width;

    public static int Height => World.Current.Module<Drawing>().Device.Height;

    public static float PixelsPerCentimetre => World.Current.Module<Drawing>().Device.PixelsPerCentimetre;

    /// <summary>1 on a usual screen, 2 on one with twice as many pixels per centimetre.</summary>
    public static float Scale => PixelsPerCentimetre * 2.54f / 96;
}
