using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Loads templates. A template can have variants for other aspect ratios of the screen, with file names that end in "_4by3", for example.
/// </summary>
public abstract partial class GUIView
{
    public const string ASPECT_4by3 = "_4by3";

    /// <summary>A variant can be used if its aspect ratio exceeds that of the screen by no more than this value.</summary>
    private const float AspectTolerance = 0.12f;

    /// <summary>Aspect ratios of the template variants, with the endings of their file names. The template without an ending is for 3:2.</summary>
    private static readonly (float Aspect, string Extension)[] Aspects =
    [
        (4 / 3f, ASPECT_4by3),
        (3 / 2f, ""),
        (16 / 10f, "_16by10"),
        (5 / 3f, "_5by3"),
        (128 / 75f, "_128by75"),
        (16 / 9f, "_16by9"),
    ];

    public static string AspectRatioExtension
        => FindAspectRatioExtension(Camera.All.Count > 0 ? Camera.All[0].Aspect : (float)Screen.Width / Math.Max(Screen.Height, 1));

    public static Template LoadTemplateByOption(string path)
    {
        var variant = path + AspectRatioExtension;
        if (Resources2.CheckExtensionPrefab(variant) && Resources2.LoadPrefab(variant, allowNull: true) is { } found)
            return found;
        return Resources2.LoadPrefab(path, allowNull: false)!;
    }

    internal static string FindAspectRatioExtension(float screenAspect)
    {
        var (best, minDifference) = ("", float.MaxValue);
        foreach (var (aspect, extension) in Aspects)
        {
            var difference = aspect - screenAspect;
            if (difference <= AspectTolerance && MathF.Abs(difference) < minDifference)
                (best, minDifference) = (extension, MathF.Abs(difference));
        }
        return best;
    }
}
