/*
 * Opens real windows with the sample screens of Gallery and checks the colours of single pixels.
 * Each test creates a world and a window, shows a screen, steps a few frames and then reads pixels
 * through ColorAt. Save writes the same views to files for people to look at, and no assertion
 * depends on them. The expected colours repeat those in Gallery.Drawings and must change with
 * them.
 */
namespace Tovari.Engine.Tests;

[Trait("Needs", "Window")]
[Collection("Window")]
public class GalleryTests
{
    // Colours of the gallery, as 0xBBGGRR.
    private const uint PaperColor = 0xe1f3fb;
    /// <summary>
    /// The top face of the "button" sprite, #f5a951 in Gallery.Drawings, with red and blue swapped
    /// because ColorAt reads red as the lowest byte. The other colours are converted in the same
    /// way.
    /// </summary>
    private const uint ButtonColor = 0x51a9f5;
    private const uint FillColor = 0x6b9e2f;
    private const uint GrooveColor = 0xa8c7d9;

    [WindowFact]
    public void Lists_and_dialogs_of_the_touch_gallery_are_shown()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Gallery");
        Gallery.Show(world, "TouchGallery");
        // The text field needs the focus before the text is typed further below.
        Scene.Find("Filled")!.GetComponent<TextInput>()!.Focus();
        Run(3);
        Save(window, "touch");
        // The first row of the list with its own camera and the first page of the strip are visible.
        Assert.Equal(ButtonColor, ColorAt(window, -100, 200));
        Assert.Equal(ButtonColor, ColorAt(window, -270, -230));

        var devices = world.Module<InputDevices>();
        devices.Type("、はじまる");
        devices.PressKey(Key.Shift);
        // Shift is held during both presses, each of which takes two frames.
        PressAndReleaseKey(Key.Left);
        PressAndReleaseKey(Key.Left);
        devices.ReleaseKey(Key.Shift);
        devices.MoveMouse(new(640, 460));
        devices.Scroll(-4);
        Run(60);
        Save(window, "touch-used");

        BuiltInDialog.Show("お知らせ", "サーバーに接続できませんでした。電波の良いところで、もう一度お試しください。\nくり返し起こるときは、しばらくお待ちください。", "再接続", "やめる");
        BuiltInDialog.Show("再起動", "更新があります。", "OK");
        Run(2);
        Save(window, "dialog");
        PressAndReleaseKey(Key.Enter);
        Run(2);
        Save(window, "dialog-choice");
        // Two dialogs were requested and Enter was pressed once, so one of them must still be
        // open.
        Assert.True(BuiltInDialog.IsShown);

        // Must not use devices, because it is first called before that variable is assigned.
        void Run(int frames)
        {
            for (var i = 0; i < frames; i++)
                window.Step();
        }

        void PressAndReleaseKey(Key key)
        {
            // A frame passes while the key is down and another after its release, so the window
            // handles the two changes separately.
            devices.PressKey(key);
            window.Step();
            devices.ReleaseKey(key);
            window.Step();
        }
    }

    /// <summary>
    /// The two sizes differ in aspect ratio (about 1.78 and 1.43), yet the same positions must show
    /// the same colours.
    /// </summary>
    [WindowTheory]
    [InlineData(1280, 720)]
    [InlineData(1000, 700)]
    public void The_gallery_looks_the_same_in_every_window(int width, int height)
    {
        using var world = new World();
        using var window = new GameWindow(world, "Gallery", width, height);
        Gallery.Show(world);
        for (var i = 0; i < 3; i++)
            window.Step();
        Save(window, $"gallery-{width}");

        Assert.Equal(ButtonColor, ColorAt(window, -155, 170));
        // This point and the next have the same height but must differ in colour, so moving either
        // of them can miss what it checks.
        Assert.Equal(FillColor, ColorAt(window, -100, -140));
        Assert.Equal(GrooveColor, ColorAt(window, 0, -140));
        Assert.Equal(PaperColor, ColorAt(window, 150, -250));
    }

    /// <summary>Saves a picture for visual inspection if the environment variable TOVARI_PICTURES names a folder.</summary>
    private static void Save(GameWindow window, string name)
    {
        if (Environment.GetEnvironmentVariable("TOVARI_PICTURES") is { } folder)
            window.Capture(Path.Combine(folder, $"{name}.png"));
    }

    /// <summary>Returns the colour at a position in units from the centre of the screen.</summary>
    private static uint ColorAt(GameWindow window, float x, float y)
    {
        var picture = window.Capture();
        // Pixels per unit. With a root 720 units high and a picture of 1440 pixels, the scale is
        // 2, and x = -100 lies 200 pixels left of the centre. Y is subtracted because units count
        // upwards and rows downwards.
        var scale = picture.Height / World.Current.Module<UserInterface>().Roots[0].Size.Y;
        var (column, row) = ((int)(picture.Width / 2f + x * scale), (int)(picture.Height / 2f - y * scale));
        // Four bytes per pixel, rows from top to bottom without padding. The mask removes alpha.
        // An x outside the picture would read a pixel of another row.
        return BitConverter.ToUInt32(picture.Pixels, (row * picture.Width + column) * 4) & 0xffffff;
    }
}
