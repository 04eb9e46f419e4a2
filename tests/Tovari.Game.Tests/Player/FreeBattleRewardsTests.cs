namespace Tovari;

/// <summary>Tests the rewards that free battles offer without a server, with the game's own masters.</summary>
[Collection("Shared state")]
public sealed class FreeBattleRewardsTests : IDisposable
{
    private readonly SampleHome home = new();

    public void Dispose() => home.Dispose();

    [Fact]
    public void Material_kinds_are_unlocked_by_the_castle_level()
    {
        foreach (var kind in FreeBattleRewards.GetMaterialKinds().Results)
        {
            Assert.Equal([false, true], new[] { -1, 0 }.Select(levelDifference => FreeBattleRewards.IsReleased(kind.Kind, kind.ReleaseCastleLevel + levelDifference)));
        }
    }

    /// <summary>With a boost, each reward needs one star less, but at least one.</summary>
    [Fact]
    public void Better_rewards_require_more_stars_and_a_boost_requires_fewer() => Assert.Equal(
        [1, 2, 3, 1, 1, 2], new[] { false, true }.SelectMany(static isBoosted => Enumerable.Range(0, 3).Select(medal => FreeBattleRewards.GetNeededStars(medal, isBoosted))));

    [Theory]
    [InlineData(4, CardRarity.UC)]
    [InlineData(5, CardRarity.R)]
    [InlineData(6, CardRarity.R)]
    [InlineData(7, CardRarity.SR)]
    public void Towns_of_higher_levels_offer_rarer_materials(int level, CardRarity rarest)
    {
        var offers = from kind in Enum.GetValues<EvolutionMaterialKind>()
            from number in Enumerable.Range(1, 3)
            select Array.ConvertAll(
                FreeBattleRewards.GetMaterials(new FreeBattleTown(level, number), kind, FixedPoint.ONE),
                static medal => Master<EvolutionMaterialType>.Get(medal.Rewards[0].TypeId).Rarity);
        // Ignores the kinds that have only rare materials.
        Assert.Equal(rarest, offers.Where(static medals => medals[0] <= CardRarity.UC).Max(static medals => medals[1]));
    }
}
