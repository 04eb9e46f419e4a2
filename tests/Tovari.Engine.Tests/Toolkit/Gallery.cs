/*
 * Builds the sample screens that tests display, together with the pictures that those screens use.
 * Show registers this assembly's types, adds a pack made in memory to the world's asset store and
 * then instantiates the chosen XML template. MakePack paints the vector shapes of Drawings onto a
 * single atlas page and writes it with a font, a photo and an animator. The pack must be added
 * before the screen is instantiated, so that its pictures can be found by name.
 */
using System.Numerics;
using System.Text;
using SkiaSharp;

namespace Tovari.Engine.Tests;

/// <summary>Sample screens with widgets, lists, texts and animations, and the pictures that they need.</summary>
internal static class Gallery
{
    /// <summary>
    /// Drawings are given in units but stored at this resolution. The 48 unit wide "window"
    /// therefore takes up 96 pixels of the page, and its border of 16 units becomes 32 pixels.
    /// </summary>
    private const int PixelsPerUnit = 2;

    /// <summary>Name, size, border and shapes of each sprite. A shape is a colour, followed by the SVG path to fill.</summary>
    private static readonly (string Name, int Width, int Height, float Border, string[] Shapes)[] Drawings =
    [
        // Drawn beyond its edge, because sprites that are stretched far also show the pixels around them.
        ("white", 8, 8, 0, ["#ffffff M-9 -9H99V99H-9Z"]),
        ("window", 48, 48, 16, ["#3a2a44 M12 0H36Q48 0 48 12V36Q48 48 36 48H12Q0 48 0 36V12Q0 0 12 0Z",
            "#e0a74a M12 3H36Q45 3 45 12V36Q45 45 36 45H12Q3 45 3 36V12Q3 3 12 3Z",
            "#fbf3e1 M13 5.5H35Q42.5 5.5 42.5 13V35Q42.5 42.5 35 42.5H13Q5.5 42.5 5.5 35V13Q5.5 5.5 13 5.5Z"]),
        ("button", 40, 40, 14, ["#4a2f3f M12 0H28Q40 0 40 12V28Q40 40 28 40H12Q0 40 0 28V12Q0 0 12 0Z",
            "#b85a2f M12 2H28Q38 2 38 12V28Q38 38 28 38H12Q2 38 2 28V12Q2 2 12 2Z",
            "#f5a951 M12 2H28Q38 2 38 12V24Q38 34 28 34H12Q2 34 2 24V12Q2 2 12 2Z"]),
        ("groove", 20, 20, 8, ["#3a2a44 M8 0H12Q20 0 20 8V12Q20 20 12 20H8Q0 20 0 12V8Q0 0 8 0Z",
            "#d9c7a8 M8 2H12Q18 2 18 8V12Q18 18 12 18H8Q2 18 2 12V8Q2 2 8 2Z"]),
        ("fill", 16, 16, 7, ["#2f9e6b M7 0H9Q16 0 16 7V9Q16 16 9 16H7Q0 16 0 9V7Q0 0 7 0Z", "#6fd3a0 M6 3H10Q13 3 13 6H3Q3 3 6 3Z"]),
        ("knob", 26, 26, 0, ["#3a2a44 M13 0A13 13 0 0 1 13 26A13 13 0 0 1 13 0Z", "#fbf3e1 M13 3A10 10 0 0 1 13 23A10 10 0 0 1 13 3Z"]),
        ("coin", 40, 40, 0, ["#8a5a1f M20 1A19 19 0 0 1 20 39A19 19 0 0 1 20 1Z", "#ffcc33 M20 3A17 17 0 0 1 20 37A17 17 0 0 1 20 3Z",
            "#b97a1a M15 11H25V14H21.5V26H25V29H15V26H18.5V14H15Z"]),
        ("gem", 36, 36, 0, ["#24506e M8 3H28L35 14L18 34L1 14Z", "#5adcf0 M9 5H27L32 13H4Z", "#2fa4cf M4 14.5H32L18 31Z"]),
        ("star", 28, 28, 0, ["#ffffff M14 1L17.8 10H27L19.6 15.6L22.3 25L14 19.4L5.7 25L8.4 15.6L1 10H10.2Z"]),
        ("arrow", 36, 28, 0, ["#35596b M0 9H18V0L36 14L18 28V19H0Z"]),
    ];

    /// <summary>Loads the pictures and shows one of the screens.</summary>
    public static SceneObject Show(World world, string screen = "Gallery")
    {
        TemplateTypes.Register(typeof(Gallery).Assembly);
        world.Module<AssetStore>().AddPack(AssetPack.Open("Gallery", MakePack()));
        var sources = new TemplateSources();
        // The shared parts have to be in the sources before the screen is parsed, because the
        // parser receives these sources to resolve what the screen refers to.
        sources.AddParts(SourceReader.Read("Gallery.parts.xml", Read("Gallery.parts.xml")));
        return Scene.Instantiate(Template.Parse(Read($"{screen}.xml"), $"{screen}.xml", sources));
    }

    /// <summary>
    /// Reads from the Toolkit folder beside the test binaries, so a new screen must be copied to
    /// the output directory. A missing file throws an exception.
    /// </summary>
    private static string Read(string file) => File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "Toolkit", file));

    private static byte[] MakePack()
    {
        // In units. The sprites stand in one row that never wraps: the ten drawings with their
        // gaps end at x = 380, and the tallest needs 50 of the 64 units. A drawing beyond the page
        // would be cut off without an error.
        const int width = 512, height = 64;
        using var page = new SKBitmap(new SKImageInfo(width * PixelsPerUnit, height * PixelsPerUnit, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(page);
        canvas.Scale(PixelsPerUnit);
        var sprites = new List<AtlasFormat.SpriteEntry>();
        // Left edge of the next sprite in units. It starts at 2 to leave room for the margin, then
        // goes to 18 for "window" (2 + 8 + 8) and 74 for "button" (18 + 48 + 8).
        var x = 2;
        foreach (var drawing in Drawings)
        {
            canvas.Save();
            canvas.Translate(x, 2);
            // Lets a shape bleed one unit past its sprite, which "white" uses, but no further.
            // Neighbours are 8 units apart, so 6 empty units remain between two margins.
            canvas.ClipRect(new SKRect(-1, -1, drawing.Width + 1, drawing.Height + 1));
            foreach (var shape in drawing.Shapes)
            {
                // The colour must have exactly the form #rrggbb: characters 0 to 6 are parsed
                // here, character 7 is the space, and the path starts at character 8.
                using var paint = new SKPaint { IsAntialias = true, Color = SKColor.Parse(shape[..7]) };
                using var path = SKPath.ParseSvgPathData(shape[8..]);
                canvas.DrawPath(path, paint);
            }
            canvas.Restore();
            // The entry is in pixels and leaves out the margin, so the bleeding pixels lie outside
            // the sprite's rectangle.
            sprites.Add(new AtlasFormat.SpriteEntry(drawing.Name, 0, x * PixelsPerUnit, 2 * PixelsPerUnit, drawing.Width * PixelsPerUnit, drawing.Height * PixelsPerUnit,
                new Vector2(0.5f), new Vector4(drawing.Border * PixelsPerUnit), PixelsPerUnit));
            x += drawing.Width + 8;
        }

        var memory = new MemoryStream();
        // The page is encoded only here, after the loop has drawn all sprites. The font text
        // refers to "coin", "gem" and "star" by their names in Drawings, so renaming one there
        // requires a change here.
        AssetPackWriter.Write(memory,
        [
            ("Gallery/Pictures.atlas", AtlasFormat.ToBytes(1, sprites)),
            (AtlasFormat.GetPageName("Gallery/Pictures.atlas", 0), ToPng(page)),
            ("Gallery/Pictures.font", Encoding.UTF8.GetBytes("letters sans bold\nd coin scale 1.1\ne gem\ns star tinted")),
            ("Gallery/Photo.png", ToPng(DrawPhoto())),
            ("Gallery/Motion.animator", SourceSerializer.ToBytes(SourceReader.Read("Motion.animator.xml", Read("Motion.animator.xml")))),
        ]);
        return memory.ToArray();
    }

    /// <summary>
    /// Paints a gradient from top to bottom with a dark hill in front. SVG coordinates grow
    /// downwards, so the higher of the two peaks is the one at y = 50.
    /// </summary>
    private static SKBitmap DrawPhoto()
    {
        var bitmap = new SKBitmap(160, 120);
        using var canvas = new SKCanvas(bitmap);
        using var sky = new SKPaint { Shader = SKShader.CreateLinearGradient(default, new SKPoint(0, 120), [new SKColor(0xff35596b), new SKColor(0xffffc765)], SKShaderTileMode.Clamp) };
        canvas.DrawPaint(sky);
        using var hill = new SKPaint { IsAntialias = true, Color = new SKColor(0xff4a2f3f) };
        using var path = SKPath.ParseSvgPathData("M0 120V90L50 50L85 88L110 65L160 105V120Z");
        canvas.DrawPath(path, hill);
        return bitmap;
    }

    private static byte[] ToPng(SKBitmap bitmap)
    {
        // ToArray copies the encoded bytes, so they stay valid after the native data is disposed.
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }
}
