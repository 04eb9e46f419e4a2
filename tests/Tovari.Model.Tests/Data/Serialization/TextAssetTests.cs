/*
 * Feeds FileUtils from a dictionary by replacing its static TextAssetSource for each test, and
 * puts the former source back in Dispose so that other tests aren't affected.
 */
using System.Text;

namespace Tovari;

public sealed class TextAssetTests : IDisposable
{
    private readonly Func<string, byte[]> formerSource = FileUtils.TextAssetSource;
    private readonly Dictionary<string, byte[]> assets = [];

    public TextAssetTests() => FileUtils.TextAssetSource = path => assets[path];

    public void Dispose() => FileUtils.TextAssetSource = formerSource;

    [Fact]
    public void The_hints_file_contains_one_hint_per_line()
    {
        assets[HintsReader.HINTS_PATH] = [.. Encoding.UTF8.Preamble, .. "\n守れ\n\n"u8];
        Assert.Equal("守れ", new HintsReader().GetRandomHint());
    }

    [Fact]
    public void A_text_asset_is_checked_against_its_separate_checksum()
    {
        // Both assets begin with a four-byte length, lowest byte first: 2 for the data and 16 for
        // the checksum.
        assets["map"] = [2, 0, 0, 0, 7, 8];
        assets["map_hed"] = [16, 0, 0, 0, .. FileUtils.GetChecksum([7, 8])];
        Assert.True(FileUtils.LoadWithMD5ForTextAssets("map", out var data));
        Assert.Equal([7, 8], data!.ToArray());

        assets["map"][5] = 9;
        Assert.False(FileUtils.LoadWithMD5ForTextAssets("map", out _));
        // The dictionary throws for an unknown path, and the loader must turn that into false.
        Assert.False(FileUtils.LoadWithMD5ForTextAssets("missing", out _));
    }
}
