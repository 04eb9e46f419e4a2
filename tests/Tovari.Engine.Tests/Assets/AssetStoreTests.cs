/*
 * Tests how assets are found in packs, cached, released and replaced, and how pictures are
 * decoded, reduced to mipmaps and uploaded. Most tests build a pack in memory with the real
 * writer, add it to the store of a fresh world and load assets by path. The store returns the same
 * object for a path until the asset is released, destroyed or its pack is closed. Tests of damaged
 * data change bytes of a valid pack or picture and check whether opening, reading or loading
 * notices it.
 */
using System.Runtime.InteropServices;
using System.Text;
using SkiaSharp;

namespace Tovari.Engine.Tests;

/// <summary>
/// xUnit doesn't run classes of the same collection in parallel. One test here replaces the static
/// DebugLog.Output, which another class in this collection could otherwise replace at the same
/// time.
/// </summary>
[Collection("Log")]
public sealed class AssetStoreTests : IDisposable
{
    private readonly World world = new();
    private readonly AssetStore store;

    public AssetStoreTests() => store = world.Module<AssetStore>();

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Without an extension, or with one that no file has, the csv file wins over the txt file of
    /// the same name. A file with an unusual extension is found only by its full name, and the
    /// folder is always needed. The ".2" of "v1.2" must not be mistaken for an extension, or
    /// "v1.2.txt" would not be found.
    /// </summary>
    [Theory]
    [InlineData("Texts/Hints.txt", "txt")]
    [InlineData("texts/HINTS", "csv")]
    [InlineData("Texts/Hints.csv", "csv")]
    [InlineData("Texts/Hints.asset", "csv")]
    [InlineData("Texts/Other.odd", "odd")]
    [InlineData("Texts/Other", null)]
    [InlineData("Hints", null)]
    [InlineData("Texts/v1.2", "v1.2")]
    public void Paths_ignore_case_and_need_no_extension(string path, string? text)
    {
        store.AddPack(CreatePack(("Texts/Hints.txt", "txt"), ("Texts/Hints.csv", "csv"), ("Texts/Other.odd", "odd"), ("Texts/v1.2.txt", "v1.2")));
        Assert.Equal(text, store.Load<TextAsset>(path, allowNull: true)?.Text);
    }

    [Fact]
    public void An_asset_is_loaded_once_and_unloaded_after_its_last_release()
    {
        // The text starts with a byte order mark, which must not become part of the first column's
        // name.
        store.AddPack(CreatePack(("a.txt", "\uFEFFName,Text")));
        var first = store.Load<TextAsset>("a")!;
        Assert.Equal("Name,Text", first.Text);
        Assert.Same(first, store.Load<TextAsset>("A.TXT"));

        // Two loads and one release leave one reference, and the next load makes it two again. The
        // following two releases bring the count to 0 and unload the asset; the third is surplus
        // and must do no harm.
        store.Release(first);
        Assert.Same(first, store.Load<TextAsset>("a"));
        store.Release(first);
        store.Release(first);
        store.Release(first);
        Assert.NotSame(first, store.Load<TextAsset>("a"));
    }

    [Fact]
    public void A_destroyed_asset_is_loaded_again()
    {
        store.AddPack(CreatePack(("a.txt", "x")));
        var first = store.Load<TextAsset>("a");
        // Destroying the asset directly bypasses Release, so the store still knows the object and
        // has to notice that it no longer exists.
        Scene.Destroy(first);
        Assert.True(store.Load<TextAsset>("a").Exists());

        // The placeholder is shared by all missing textures, so destroying it must not spoil later
        // loads.
        Scene.Destroy(store.Load<Texture>("no/such"));
        Assert.True(store.Load<Texture>("no/such").Exists());
    }

    [Fact]
    public void ReleaseUnused_keeps_only_assets_that_are_still_referenced()
    {
        store.AddPack(CreatePack(("held.txt", "x"), ("loose.txt", "x")));
        var held = store.Load<TextAsset>("held")!;
        var loose = LoadWithoutReference();
        // Neither asset was passed to Release, so reachability decides here, not the number of
        // loads. The use of "held" below keeps that object reachable during this call; after its
        // last use, a local variable no longer protects its object from garbage collection.
        store.ReleaseUnused();

        Assert.Same(held, store.Load<TextAsset>("held"));
        Assert.False(loose.IsAlive);
    }

    [Fact]
    public void Missing_textures_and_templates_get_a_placeholder_and_are_logged_once()
    {
        var output = DebugLog.Output;
        var lines = new StringWriter();
        DebugLog.Output = lines;
        try
        {
            var first = store.Load<Texture>("no/such");
            Assert.Same(first, store.Load<Texture>("No/Such"));
            // Another missing name gets the same placeholder but its own log entry, whereas a
            // different case of a known name gets none. With allowNull, a missing asset yields
            // null and no entry.
            Assert.Same(first, store.Load<Texture>("another"));
            Assert.Null(store.Load<Texture>("silent", allowNull: true));
            Assert.NotNull(Scene.Instantiate(store.Load<Template>("Effects/None")!));
        }
        finally
        {
            DebugLog.Output = output;
        }
        // Ignores entries of other tests, which may run at the same time.
        var loggedNames = lines.ToString().Split('\n').Where(l => l.Contains("placeholder")).Select(l => l.Split("There is no ")[1].Split(':')[0]);
        Assert.Equal(["Texture no/such", "Texture another", "Template Effects/None"], loggedNames);
        // Texts have no placeholder, so a missing one throws.
        Assert.Throws<FileNotFoundException>(() => store.Load<TextAsset>("no/such"));
    }

    [Fact]
    public void The_pack_opened_last_overrides_the_others_until_it_is_closed()
    {
        store.AddPack(CreatePack(("a.txt", "old"), ("b.txt", "old")));
        // This puts the old text into the cache before the update is added. The cached object must
        // not hide the newer file afterwards.
        Assert.Equal("old", store.Load<TextAsset>("a")!.Text);
        var update = CreatePack(("a.txt", "new"));
        store.AddPack(update);
        Assert.Equal(["a.txt"], update.Names);
        var (a, b) = (store.Load<TextAsset>("a")!, store.Load<TextAsset>("b")!);
        Assert.Equal(("new", "old"), (a.Text, b.Text));

        store.Close(update);
        // Closing a pack destroys the assets loaded from it, but not those of other packs.
        Assert.False(a.Exists());
        Assert.True(b.Exists());
        Assert.Equal("old", store.Load<TextAsset>("a")!.Text);
    }

    [Fact]
    public void Templates_can_use_assets_of_a_newer_pack_until_it_is_closed()
    {
        TemplateTypes.Register(typeof(ReaderComponent).Assembly);
        store.AddPack(CreatePack(("a.txt", "old")));
        var update = CreatePack(("new/a.txt", "new"));
        // Files of an additional pack don't override others by themselves. Only FindNewerAsset
        // leads to them, here by mapping "a" to "new/a" while a template is instantiated; a direct
        // Load of "a" still returns the old text.
        store.AddAdditionalPack(update);
        store.FindNewerAsset = (type, path) => store.LoadFrom(update, type, "new/" + path);
        var template = Template.Parse("<Object><_ReaderComponent page=\"a\"/></Object>");
        Assert.Equal(("new", "old"), (Read(), store.Load<TextAsset>("a")!.Text));

        // The callback is removed first because it loads from the pack that is closed next.
        store.FindNewerAsset = null;
        store.Close(update);
        // The same parsed template now gets the old text, so it looks up its assets at each
        // instantiation and doesn't keep those of the closed pack.
        Assert.Equal("old", Read());

        string Read() => Scene.Instantiate(template).GetComponent<ReaderComponent>()!.page!.Text;
    }

    [Fact]
    public void Packs_with_truncated_data_or_wrong_sizes_are_rejected()
    {
        var bytes = CreatePackBytes(("a.txt", new string('x', 5000)));
        Assert.Equal(5000, AssetPack.Open("p", bytes).Read("a.txt").Length);
        Assert.Throws<InvalidDataException>(() => AssetPack.Open("p", bytes[..20]));
        // The file's offset (8 bytes), compressed length and original length (4 bytes each) begin at byte 18.
        foreach (var at in (int[])[18 + 7, 18 + 8 + 3, 18 + 12 + 3])
        {
            var broken = (byte[])bytes.Clone();
            // This is the highest byte of each little-endian number. 0x7f makes the number huge
            // but keeps it positive, so a check for negative values alone wouldn't catch it.
            broken[at] = 0x7f;
            Assert.Throws<InvalidDataException>(() => AssetPack.Open("p", broken));
        }
        var longer = (byte[])bytes.Clone();
        // The original length becomes 5001 instead of 5000. That is plausible, so Open accepts it,
        // and the mismatch shows only when the data is decompressed.
        longer[18 + 12]++;
        Assert.Throws<InvalidDataException>(() => AssetPack.Open("p", longer).Read("a.txt"));
    }

    [Fact]
    public void Prepared_textures_have_mipmaps_and_damaged_ones_throw_when_loaded()
    {
        // The lower half is transparent, so it doesn't darken the mipmap.
        byte[] pixels = [200, 100, 50, 255, 200, 100, 50, 255, 0, 0, 0, 0, 0, 0, 0, 0];
        using var picture = SKImage.FromPixelCopy(new SKImageInfo(2, 2, SKColorType.Rgba8888, SKAlphaType.Unpremul), pixels);
        var pack = new MemoryStream();
        AssetPackWriter.Write(pack, [("Land/a.png", picture.Encode(SKEncodedImageFormat.Png, 100).ToArray()), ("Land/b.png", [1, 2, 3])]);
        store.AddPack(AssetPack.Open("pack", pack.ToArray()));
        // The prefix ignores case, too. The damaged b.png is also in this folder, but its error
        // must wait until that texture is loaded.
        store.PreloadPictures("land/");

        var texture = store.Load<Texture>("Land/a")!;
        // The four original pixels are followed by the single mipmap pixel. Its alpha is 510 / 4 =
        // 127.5, rounded to 128, and its colour is that of the two opaque pixels.
        using (var finished = texture.DetachDecodedPicture()!)
            Assert.Equal([.. pixels, 200, 100, 50, 128], MemoryMarshal.AsBytes(finished.PixelsOfAllLevels).ToArray());
        // DetachDecodedPicture, which a graphics device calls to upload the texture, has removed the pixels, so they are decoded again.
        Assert.Equal(pixels, texture.Pixels);
        // Row 0 is the top row, which is the opaque one.
        Assert.Equal([true, true, false, false], [texture.IsSolidAt(0, 0), texture.IsSolidAt(1, 0), texture.IsSolidAt(0, 1), texture.IsSolidAt(1, 1)]);
        Assert.Same(texture, store.Load<Texture>("Land/a"));
        Assert.Throws<InvalidDataException>(() => store.Load<Texture>("Land/b"));
    }

    [Fact]
    public void Large_textures_are_uploaded_before_drawing_one_per_frame()
    {
        var device = new RecordingDevice();
        world.Module<Drawing>().Device = device;
        using var large = SKImage.Create(new SKImageInfo(1024, 1024));
        var bytes = large.Encode(SKEncodedImageFormat.Png, 100).ToArray();
        var pack = new MemoryStream();
        // The last file is truncated: its size can be read, but not its pixels.
        AssetPackWriter.Write(pack, [("a.png", bytes), ("b.png", bytes), ("c.png", bytes), ("d.png", bytes[..60])]);
        store.AddPack(AssetPack.Open("pack", pack.ToArray()));
        var pictures = new[] { "a", "b", "c", "d" }.Select(name => store.Load<Texture>(name)!).ToList();
        // A texture whose pixels were already read isn't uploaded before it is drawn.
        _ = pictures[1].Pixels;

        var maxUploadsPerFrame = 0;
        // Polls instead of stepping a fixed number of frames, because a frame may pass without an
        // upload. Three uploads are expected: "b" is left out and the truncated "d" is included.
        Polling.WaitUntil(() =>
        {
            var before = device.UploadedTextures.Count;
            world.Step();
            maxUploadsPerFrame = Math.Max(maxUploadsPerFrame, device.UploadedTextures.Count - before);
            return device.UploadedTextures.Count == 3;
        }, "Not all pictures were uploaded");
        Assert.Equal([pictures[0], pictures[2], pictures[3]], device.UploadedTextures);
        Assert.Equal(1, maxUploadsPerFrame);
        // The damaged pixels count as not solid instead of causing an exception, as the size was
        // readable and loading succeeded.
        Assert.False(pictures[3].IsSolidAt(0, 0));
    }

    /// <summary>The dimensions in the file's header must be checked before memory is allocated for the pixels.</summary>
    [Fact]
    public void Pictures_with_excessive_dimensions_are_rejected()
    {
        // A few bytes suffice, because the size in the header must be refused before any pixel is
        // read. At 4 bytes per pixel, 16384 × 16384 pixels would take 1 GiB.
        var picture = Convert.FromHexString("89504E470D0A1A0A" + "0000000D49484452" + "00004000000040000806000000" + "A9C81084" + "000000004944415435AF061E");
        var error = Assert.Throws<InvalidDataException>(() => Pictures.Decode("huge", picture));
        Assert.Equal("huge has too many pixels: 16384 × 16384", error.Message);
    }

    /// <summary>
    /// Halves are rounded up: in the first case, 16 + 17 + 18 + 255 = 306, and 306 / 4 = 76.5
    /// becomes 77 (0x4d). In the fourth, the alphas 64 and 192 average to 64 over four pixels, and
    /// the lowest channel is 128 * 64 / 256 = 32 (0x20). In the last, all weights are 0, which must
    /// give 0 rather than a division by zero.
    /// </summary>
    [Theory]
    [InlineData(0xff102030, 0xff112132, 0xff122235, 0xfffffeff, 0xff4d5866)]
    [InlineData(0xff000000, 0xff000000, 0xff000000, 0xff000002, 0xff000001)]
    [InlineData(0xff102030, 0x00ffffff, 0x00ffffff, 0xff304050, 0x80203040)]
    [InlineData(0x40000080, 0xc0000000, 0x00ffffff, 0x00ffffff, 0x40000020)]
    [InlineData(0x00102030, 0x00112132, 0x00ffffff, 0x00000000, 0x00000000)]
    public void A_mipmap_pixel_is_the_average_of_four_pixels_weighted_by_alpha(uint a, uint b, uint c, uint d, uint mixed)
    {
        using var picture = new MipMappedImage(2, 2);
        ((ReadOnlySpan<uint>)[a, b, c, d]).CopyTo(picture.FullSizePixels);
        MipMaps.Make(picture);
        // Indexes 0 to 3 are the full-size pixels, so 4 is the only pixel of the next level.
        Assert.Equal(mixed, picture.PixelsOfAllLevels[4]);
    }

    // Not inlined, because otherwise a temporary variable of the test could keep the asset alive.
    [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
    private WeakReference LoadWithoutReference() => new(store.Load<TextAsset>("loose"));

    private static AssetPack CreatePack(params (string Name, string Text)[] files) => AssetPack.Open("pack", CreatePackBytes(files));

    /// <summary>
    /// Returns the raw bytes so that tests can damage them before opening. GetBytes adds no byte
    /// order mark, so a file has one only if its text contains it.
    /// </summary>
    private static byte[] CreatePackBytes(params (string Name, string Text)[] files)
    {
        var memory = new MemoryStream();
        AssetPackWriter.Write(memory, files.Select(f => (f.Name, Encoding.UTF8.GetBytes(f.Text))));
        return memory.ToArray();
    }
}

/// <summary>
/// Receives an asset through a template: the attribute page="a" fills the public field of that name
/// when the template is instantiated.
/// </summary>
public class ReaderComponent : Component
{
    public TextAsset? page;
}
