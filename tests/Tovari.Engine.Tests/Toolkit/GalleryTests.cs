namespace Tovari.Engine.Tests;

[Trait("Needs", "Window")]
[Collection("Window")]
public class GalleryTests
{
    private const uint Paper = 0xe1f3fb;
    private const uint Button = 0x51a9f5;
    private const uint Fill = 0x6b9e2f;
    private const uint Groove = 0xa8c7d9;

    [WindowTheory]
    [InlineData(1280, 720)]
    [InlineData(1000, 700)]
    public void The_gallery_looks_the_same_in_every_window(int width, int height)
    {
        using var world = new World();
        using var window = new GameWindow(world, "Gallery", width, height);
        var root = Gallery.Show(world).GetComponent<InterfaceRoot>()!;
        for (var i = 0; i < 3; i++)
            window.Step();
        if (Environment.GetEnvironmentVariable("TOVARI_PICTURES") is { } folder)
            window.Capture(Path.Combine(folder, $"gallery-{width}.png"));
        var picture = window.Capture();

        // In units from the middle of the screen.
        Assert.Equal(Button, ColorAt(-155, 170));
        Assert.Equal(Fill, ColorAt(-100, -140));
        Assert.Equal(Groove, ColorAt(0, -140));
        Assert.Equal(Paper, ColorAt(150, -250));

        uint ColorAt(float x, float y)
        {
            var scale = picture.Height / root.Size.Y;
            var (column, row) = ((int)(picture.Width / 2f + x * scale), (int)(picture.Height / 2f - y * scale));
            return BitConverter.ToUInt32(picture.Pixels, (row * picture.Width + column) * 4) & 0xffffff;
        }
    }
}
