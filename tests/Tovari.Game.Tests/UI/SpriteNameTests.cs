/*
 * Asks the game's own naming methods for the pictures and fonts of enum values and master records,
 * and looks the results up in the content. GetNames lists the names for a whole enum,
 * FindMissingSprites keeps those that an atlas lacks, and the comparison with an empty list makes
 * a failure print them. One further test works on pixels instead and compares the brightness of
 * enabled and disabled buttons.
 */
namespace Tovari;

/// <summary>Tests sprites and fonts. A wrong sprite name causes no error in the game: the sprite is simply invisible.</summary>
[Collection("Masters")]
public sealed class SpriteNameTests : UITest
{
    [Fact]
    public void Every_value_that_screens_show_has_its_picture()
    {
        // Enum.GetValues returns the members in order of value, so Skip(1) leaves out the first
        // one and asks for no picture of it. GetNames passes the whole enum, so there a value
        // without a picture has to give an empty name.
        IEnumerable<string> names =
        [
            .. GetNames<UIUtils.IconType>(UIUtils.IconTypeToSpriteName),
            .. GetNames<ResourceType>(UIUtils.ResourceTypeToSpriteName),
            .. GetNames<ResourceType>(UIUtils.ResourceTypeToBattleRewardIconName),
            .. GetNames<ResourceType>(UIUtils.GetFontIconName),
            .. Enum.GetValues<CardRole>().Skip(1).Select(UIUtils.ToSpriteName),
            .. Enum.GetValues<CardElement>().Skip(1).Select(UIUtils.ToElementSpriteName),
            .. GetNames<CardBranch>(UIUtils.ToBranchIconSpriteName),
            .. GetNames<RankType>(UIUtils.GetRankSpriteName),
            .. GetNames<RankType>(UIUtils.GetSmallRankSpriteName),
            .. GetNames<RankType>(UIUtils.GetRankSpriteNum),
            .. GetNames<AbilityEnemyCategory>(UIUtils.ToEnemyCategoryIconSpriteName),
            .. GetNames<AbilityEnemyCategory>(UIUtils.ToEnemyCategoryIconSpriteNameForCardAbility),
            .. GetNames<CardAbilityLogicType>(UIUtils.ToCardAbilityIconName),
            .. GetNames<CardAbilityLogicType>(type => UIUtils.ToCardAbilityIconBackgroundName(type, CardBranch.Mage)),
            .. GetNames<GeneralAbilityLogicType>(UIUtils.ToGeneralAbilityIconName),
            .. GetNames<BattleKind>(UIUtils.ToIconSpriteName),
        ];
        Assert.Equal([], FindMissingSprites("Common", names));
    }

    [Theory]
    [InlineData("button")]
    [InlineData("button_teal")]
    [InlineData("button_red")]
    public void Disabled_button_is_at_least_three_times_as_dark(string face)
    {
        var sprite = Resources2.Load<Sprite>("UI/UIResource/Images/Atlases/Common:" + face, allowNull: false)!;
        var disabledColor = new VKUIButtonColor.ButtonElement(Color.Neutral, isLacquer: true).disabledColor;
        // Byte index of the pixel in the middle of the sprite, with four bytes per pixel and the
        // rows one after another. A sprite of 40 x 30 at (10, 20) in a texture 256 wide gives ((20
        // + 15) * 256 + 10 + 20) * 4 = 35960.
        var index = ((sprite.Y + sprite.Height / 2) * sprite.Texture.Width + sprite.X + sprite.Width / 2) * 4;
        var (r, g, b) = (sprite.Texture.Pixels[index] / 255f, sprite.Texture.Pixels[index + 1] / 255f, sprite.Texture.Pixels[index + 2] / 255f);
        // A disabled button is drawn in grey.
        var grey = 2 * (0.299f * r + 0.587f * g + 0.114f * b);
        // The grey is doubled, so a disabledColor of 0.5 leaves its brightness unchanged. The 0.05
        // in GetLuminance lowers the ratio of dark faces: 0.35 to 0.1 would be 3.5, but 0.4 / 0.15
        // = 2.7 fails.
        var ratio = GetLuminance(r, g, b) / GetLuminance(grey * disabledColor.R, grey * disabledColor.G, grey * disabledColor.B);
        Assert.True(ratio >= 3, $"The enabled button is only {ratio:F1} times as bright as the disabled one");

        // Relative luminance, plus the light that every screen reflects.
        static double GetLuminance(float r, float g, float b)
            => 0.2126 * Math.Pow(r, 2.2) + 0.7152 * Math.Pow(g, 2.2) + 0.0722 * Math.Pow(b, 2.2) + 0.05;
    }

    [Fact]
    public void Every_value_of_an_event_has_its_picture()
    {
        // Ribbons and results are chosen by plain numbers instead of enums, so the ranges set what
        // is tested: 1 to 3 for ribbons and 0 to 3 for results.
        IEnumerable<string> league =
        [
            .. Enum.GetValues<LeagueClass>().Skip(1).Select(NameUtils.ToDisplayClassBanner),
            .. Enumerable.Range(1, 3).Select(UIUtils.GetLeagueRibbonSpriteName),
            .. Enumerable.Range(1, 3).Select(UIUtils.GetTournamentRoundRibbonSpriteName),
            .. Enumerable.Range(0, 4).Select(UIUtils.GetTournamentResultIconName),
        ];
        Assert.Equal([], FindMissingSprites("League", league));
        Assert.Equal([], FindMissingSprites("ScoreEvent", [.. GetNames<ScoreEventGrade>(UIUtils.ToSmallIconSpriteName), .. GetNames<ScoreEventGrade>(UIUtils.ToLargeIconSpriteName)]));
        // Each atlas is searched on its own, so the gauge icons of the same grades must be in
        // "Battle"; a copy in "ScoreEvent" wouldn't count.
        Assert.Equal([], FindMissingSprites("Battle", GetNames<ScoreEventGrade>(UIUtils.ToGaugeIconSpriteName)));
        Assert.Equal([], FindMissingSprites("Events", Enumerable.Range(0, 6).Select(UIUtils.GetExploreSpriteName)));
    }

    [Fact]
    public void Every_item_has_its_picture()
    {
        // Has to come first, because the lists of Master<T> are read right below, while the names
        // are collected.
        Masters.LoadAll(new MemoryStream(Assets.Load<TextAsset>(GameEnvironment.MasterPath)!.Bytes));
        IEnumerable<string> names =
        [
            .. Master<EvolutionMaterialType>.GetList().Select(static type => type.GetSpriteName()),
            .. Master<LimitBreakingMaterialType>.GetList().Select(static type => type.GetSpriteName()),
            .. Master<LimitBreakingMaterialType>.GetList().Select(PictureNames.MiniTexturePath),
            .. Master<ConstructionTimeTicketType>.GetList().Select(static type => type.GetSpriteName()),
            .. Master<BoostBattleTicketType>.GetList().Select(static type => type.GetSpriteName()),
            .. Master<CardAbilityMaterialType>.GetList().Select(static type => type.GetSpriteName()),
            .. Master<Stamp>.GetList().Select(PictureNames.ThumbnailName),
        ];
        Assert.Equal([], FindMissingSprites("Common", names));
        // A stamp needs two pictures: the thumbnail in the atlas, checked above, and a texture of
        // its own.
        Assert.All(Master<Stamp>.GetList(), stamp => Assert.True(Assets.Contains<Texture>(UIUtils.ToFullPath(stamp)), stamp.Path));
    }

    [Fact]
    public void Every_font_exists_in_the_content()
    {
        IEnumerable<string> paths =
        [
            .. Enum.GetValues<BitmapFonts>().Skip(1).Select(UIUtils.GetBitmapFontPath),
            .. Enum.GetValues<TrueTypeFonts>().Skip(1).Select(UIUtils.GetTTFPath),
        ];
        // The path doubles as the message, so a failure tells which font is missing.
        Assert.All(paths, path => Assert.True(Assets.Contains<Font>(path), path));
    }

    /// <summary>
    /// Several values may share a picture, so Distinct reports a missing name only once.
    /// </summary>
    private IEnumerable<string> FindMissingSprites(string atlasName, IEnumerable<string> names)
    {
        var atlas = Assets.Load<SpriteAtlas>("UI/UIResource/Images/Atlases/" + atlasName)!;
        // An empty name means that the value has no picture.
        return names.Where(name => name != "" && atlas.Find(name) == null).Distinct();
    }

    private static IEnumerable<string> GetNames<T>(Func<T, string> nameOf) where T : struct, Enum => Enum.GetValues<T>().Select(nameOf);
}
