namespace Tovari.Walkthrough.Tests;

/// <summary>
/// Tests the detector with generated frames of a window or a scrolling field. In the cases with a text, each character is one frame.
/// </summary>
public class FlickerDetectorTests
{
    private const int Width = 320;
    private const int Height = 180;
    private const int GroundBrightness = 90;
    private const int WindowContrast = 60;

    /// <summary>
    /// A digit is the opacity of the window in tenths, X an opaque window, ~ the same picture at half brightness, and - a black screen.
    /// </summary>
    [Theory]
    [InlineData("000XXXXX", null)]
    [InlineData("0001234567899XXX9876543210000", null)]
    [InlineData("000X00000", "flash 3-3")]
    [InlineData("000X0123456789XXX", "flash 3-3")]
    [InlineData("XXX0000000000XXX", "flash 3-12")]
    [InlineData("XXXXX---", "hole 5-5")]
    [InlineData("~~~~~XXX", "shade 5-5")]
    public void Brief_flashes_are_reported_but_fades_are_not(string shown, string? found)
        => Assert.Equal(found, FindFault(shown.Select(static it => it switch
        {
            '-' => new uint[Width * Height],
            '~' => Array.ConvertAll(PaintWindow(10, 100), static pixel => pixel / 0x010101 / 2 * 0x010101),
            'X' => PaintWindow(10, 100),
            _ => PaintWindow(it - '0', 100),
        })));

    [Theory]
    [InlineData(2)]
    [InlineData(20)]
    public void A_window_that_slides_across_the_screen_is_no_flash(int pixels)
        => Assert.Null(FindFault(Enumerable.Range(0, Width / pixels).Select(i => PaintWindow(10, i * pixels))));

    /// <summary>The player closes the window immediately after opening it.</summary>
    [Fact]
    public void A_window_closed_by_the_player_is_no_flash() => Assert.Null(FindFault("000XXX000".Select(static it => PaintWindow(it == 'X' ? 10 : 0, 100)), inputFrameIndex: 6));

    /// <summary>Each digit is the position of the field in one frame.</summary>
    [Theory]
    [InlineData("0123456789", null)]
    [InlineData("0123333333", null)]
    [InlineData("0123345678", null)]
    [InlineData("012334567789", "stutter 9-9")]
    public void A_scrolling_field_that_stops_repeatedly_is_reported_as_stutter(string places, string? found)
        => Assert.Equal(found, FindFault(places.Select(static place => PaintField((place - '0') * 2))));

    /// <summary>Returns the kind of the fault with its first and last frame, for example "flash 3-12"; null if there is none.</summary>
    private static string? FindFault(IEnumerable<uint[]> pictures, int inputFrameIndex = -1)
    {
        var detector = new FlickerDetector();
        Frame? last = null;
        var found = new List<VisualFault?>();
        foreach (var (i, picture) in pictures.Index())
            found.Add(detector.AddFrame(last = new Frame(i, picture, Width, last) { HasPlayerInput = i == inputFrameIndex }));
        found.Add(detector.TakePendingFault());
        return found.OfType<VisualFault>().SingleOrDefault() is { } only ? $"{only.Kind} {only.First.Number}-{only.Last.Number}" : null;
    }

    private static uint[] PaintWindow(int opacityInTenths, int left)
    {
        var picture = new uint[Width * Height];
        for (var i = 0; i < picture.Length; i++)
        {
            var isWindow = i % Width >= left && i % Width < left + 80 && i / Width is > 50 and < 120;
            // The factor 0x010101 copies the brightness to red, green and blue.
            picture[i] = (uint)(GroundBrightness + (isWindow ? WindowContrast * opacityInTenths / 10 : 0)) * 0x010101;
        }
        return picture;
    }

    /// <summary>Paints a pattern of lighter and darker stripes.</summary>
    private static uint[] PaintField(int left)
        => [.. Enumerable.Range(0, Width * Height).Select(i => (uint)(GroundBrightness + 3 * Math.Abs((i % Width + left) % 40 - 20)) * 0x010101)];
}
