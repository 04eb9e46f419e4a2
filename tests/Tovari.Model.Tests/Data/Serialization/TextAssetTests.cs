using System.Text;

namespace Tovari;

public sealed class TextAssetTests : IDisposable
{
    private readonly Func<string, byte[]> formerSource = FileUtils.TextAssetSource;
    private readonly Dictionary<string, byte[]> assets = [];

    public TextAssetTests() => FileUtils.TextAssetSource = path => assets[path];

    public void Dispose() => FileUtils.TextAssetSource = formerSource;

    [Fact]
    public void Hints_stand_one_a_line()
    {
        assets[HintsReader.HINTS_PATH] = [.. Encoding.UTF8.Preamble, .. "\n守れ\n\n"u8];
        Assert.Equal("守れ", new HintsReader().GetRandomHint());
    }

    [Fact]
    public void An_asset_may_have_its_checksum_beside_it()
    {
        assets["map"] = [2, 0, 0, 0, 7, 8];
        assets["map_hed"] = [16, 0, 0, 0, .. FileUtils.GetChecksum([7, 8])];
        Assert.True(FileUtils.LoadWithMD5ForTextAssets("map", out var data));
        Assert.Equal([7, 8], data!.ToArray());

        assets["map"][5] = 9;
        Assert.False(FileUtils.LoadWithMD5ForTextAssets("map", out _));
        Assert.False(FileUtils.LoadWithMD5ForTextAssets("missing", out _));
    }
}
