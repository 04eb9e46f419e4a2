namespace Tovari;

/// <summary>A name that the atlas doesn't have shows nothing, so nobody would miss it.</summary>
public sealed class SpriteNameTests : InterfaceStage
{
    [Fact]
    public void Every_value_that_screens_show_has_its_picture()
    {
        IEnumerable<string> names =
        [
            .. All<UIUtils.IconType>(UIUtils.IconTypeToSpriteName),
            .. All<ResourceType>(UIUtils.ResourceTypeToSpriteName),
            .. All<ResourceType>(UIUtils.ResourceTypeToBattleRewardIconName),
            .. All<ResourceType>(UIUtils.GetFontIconName),
            .. Enum.GetValues<CardRole>().Skip(1).Select(UIUtils.ToSpriteName),
            .. Enum.GetValues<CardElement>().Skip(1).Select(UIUtils.ToElementSpriteName),
            .. All<CardBranch>(UIUtils.ToBranchIconSpriteName),
            .. All<RankType>(UIUtils.GetRankSpriteName),
            .. All<RankType>(UIUtils.GetSmallRankSpriteName),
            .. All<RankType>(UIUtils.GetRankSpriteNum),
            .. All<AbilityEnemyCategory>(UIUtils.ToEnemyCategoryIconSpriteName),
            .. All<AbilityEnemyCategory>(UIUtils.ToEnemyCategoryIconSpriteNameForCardAbility),
            .. All<CardAbilityLogicType>(UIUtils.ToCardAbilityIconName),
            .. All<CardAbilityLogicType>(type => UIUtils.ToCardAbilityIconBackgroundName(type, CardBranch.Mage)),
            .. All<GeneralAbilityLogicType>(UIUtils.ToGeneralAbilityIconName),
            .. All<BattleKind>(UIUtils.ToIconSpriteName),
        ];
        var atlas = Assets.Load<SpriteAtlas>("UI/UIResource/Images/Atlases/Common")!;
        Assert.Equal([], names.Where(name => name != "" && atlas.Find(name) == null).Distinct());
    }

    private static IEnumerable<string> All<T>(Func<T, string> nameOf) where T : struct, Enum => Enum.GetValues<T>().Select(nameOf);
}
