using System.Runtime.InteropServices;
using SkiaSharp;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// Checks drawn frames for visual faults, such as flashes, and saves a row of small pictures for each reported fault. All players of a walk use the
/// same folder, which exists only if there was a fault.
/// </summary>
internal sealed class FrameMonitor(World world, GameWindow window, Walk walk, string pictureFolder) : IDisposable
{
    /// <summary>Name of the environment variable that enables the checks.</summary>
    public const string EnvironmentVariable = "TOVARI_FRAMES";

    /// <summary>Highest speed of the game at which frames are checked. At higher speeds, fades last only a few frames and look like faults.</summary>
    private const float MaxCheckedSpeed = 2;

    /// <summary>Distance between the pictures of a row, in pixels.</summary>
    private const int PictureGap = 4;

    /// <summary>Screens on which faults are ignored, with the reason.</summary>
    private static readonly Dictionary<Type, string> IgnoredScreens = new()
    {
        [typeof(RaidBossEventBattleHistoryUIView)] = "Each of its lists is requested when its tab opens, and is empty until the server has answered.",
    };

    private readonly InputDevices devices = world.Module<InputDevices>();
    private readonly FlickerDetector detector = new();
    private Frame? last;

    public static bool IsEnabled { get; } = !string.IsNullOrEmpty(Environment.GetEnvironmentVariable(EnvironmentVariable));

    /// <summary>Deletes the pictures from the last run of the walk.</summary>
    public static void DeletePictures(Walk walk, string pictureFolder)
    {
        if (Directory.Exists(GetFolder(walk, pictureFolder)))
            Directory.Delete(GetFolder(walk, pictureFolder), recursive: true);
    }

    /// <summary>Fails the walk if there were faults. To be called at its end, so that one run reports all of them.</summary>
    public static void ThrowIfFaultsFound(Walk walk, string pictureFolder)
    {
        if (Directory.Exists(GetFolder(walk, pictureFolder)))
            throw new WalkException($"{walk.File}: Visual faults were found. The messages above list them");
    }

    public void CheckFrame(float speed)
    {
        if (speed > MaxCheckedSpeed)
            return;
        var (width, height) = (Screen.Width / FrameSkippingDevice.Reduction, Screen.Height / FrameSkippingDevice.Reduction);
        var pixels = last?.Pixels;
        // Between two scenes, the window keeps showing the last frame.
        if (pixels?.Length != width * height || !world.Module<Drawing>().IsBetweenScenes)
            window.ReadBottomLeftPixels(pixels = new uint[width * height], width);
        var hasPlayerInput = devices.Button(0).IsActive || devices.Touches.Count > 0 || devices.KeyboardInputs.Count > 0 || devices.ScrolledNotches != 0;
        last = new Frame(world.Clock.FrameCount, pixels, width, last) { HasPlayerInput = hasPlayerInput, IsLoading = Loader.IsActiveEffect, StepLocation = walk.StepLocation };
        ReportFault(detector.AddFrame(last));
    }

    public void Dispose() => ReportFault(detector.TakePendingFault());

    private void ReportFault(VisualFault? fault)
    {
        if (fault == null || GUIView.CreatedViews.Any(static view => IgnoredScreens.ContainsKey(view.GetType())))
            return;
        var (first, last, (left, top, right, bottom)) = (fault.First, fault.Last.Number, fault.Area.PixelBounds);
        var folder = Directory.CreateDirectory(GetFolder(walk, pictureFolder)).FullName;
        // The process id distinguishes the players of the walk. The pictures are counted, because frame numbers begin again when the game restarts.
        var savedPictureCount = Directory.GetFiles(folder, $"{Environment.ProcessId}-*").Length;
        var file = Path.Combine(folder, $"{Environment.ProcessId}-{savedPictureCount + 1}-{fault.Kind}.png");
        SavePictureRow(fault.Frames, file);
        Console.Error.WriteLine($"""
            {first.StepLocation}
              There is a {fault.Kind} in the frames {first.Number} to {last}, in the rectangle from {left * FrameSkippingDevice.Reduction},{top * FrameSkippingDevice.Reduction} to {right * FrameSkippingDevice.Reduction},{bottom * FrameSkippingDevice.Reduction}
              Picture: {file}
            """);
    }

    private static string GetFolder(Walk walk, string pictureFolder) => Path.Combine(pictureFolder, Path.GetFileNameWithoutExtension(walk.File) + "-frames");

    private static void SavePictureRow(IReadOnlyList<Frame> row, string file)
    {
        var (width, height) = (row[0].Width, row[0].Pixels.Length / row[0].Width);
        using var picture = new SKBitmap(new SKImageInfo((width + PictureGap) * row.Count, height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        var pixels = MemoryMarshal.Cast<byte, uint>(picture.GetPixelSpan());
        foreach (var (i, frame) in row.Index())
        {
            // Frames begin with the bottom row, pictures with the top row.
            for (var y = 0; y < height; y++)
                frame.Pixels.AsSpan((height - 1 - y) * width, width).CopyTo(pixels[(y * picture.Width + i * (width + PictureGap))..]);
        }
        using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, data.ToArray());
    }
}
