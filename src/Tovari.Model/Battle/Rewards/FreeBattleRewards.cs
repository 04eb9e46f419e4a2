namespace Tovari;

/// <summary>Determines the opponents and the rewards of free battles.</summary>
public static class FreeBattleRewards
{
    // Castle levels that allow free battles, counted from 0.
    private const int FIRST_CASTLE_LEVEL = 2;
    private const int CASTLE_LEVEL_COUNT = 8;

    /// <summary>
    /// Maximum rarity of a town's materials, by the minimum level of its castle, counted from 1. A kind's most common material is always allowed.
    /// </summary>
    private static readonly (int Level, CardRarity Rarity)[] MaxMaterialRarities = [(7, CardRarity.SR), (5, CardRarity.R), (0, CardRarity.UC)];

    /// <summary>
    /// Returns the kinds of evolution material. The castle levels that unlock them are spread evenly, beginning with the first level that allows free
    /// battles.
    /// </summary>
    public static SelectEvolutionMaterialTypes GetMaterialKinds()
    {
        var kinds = Enum.GetValues<EvolutionMaterialKind>();
        return new()
        {
            Results = [.. kinds.Select((kind, i) => new SelectEvolutionMaterialTypeStatus
            {
                Kind = kind, Rate = 1, ReleaseCastleLevel = FIRST_CASTLE_LEVEL + i * CASTLE_LEVEL_COUNT / kinds.Length,
            })],
        };
    }

    /// <param name="castleLevel">Counted from 0.</param>
    public static bool IsReleased(EvolutionMaterialKind kind, int castleLevel) => GetMaterialKinds().IsReleased(kind, castleLevel);

    /// <param name="loadTown">Loads the player who owns the town.</param>
    public static BattleTargets FindOpponents(Player player, EvolutionMaterialKind kind, Func<FreeBattleTown, Player> loadTown)
    {
        var (type, price) = player.CalculateSearchBattleTargetsResource();
        if (player.HasTeamError())
            return new(BattleTargetsError.TEAM_ERROR);
        if (!player.Resources.GetResourceByType(type)!.CanAfford(price))
            return new(BattleTargetsError.NOT_ENOUGH_MONEY);
        var rate = player.IsBoostBattleEvolutionMaterial(TimeService.UtcNow) ? player.BoostBattleEvolutionMaterialRate : FixedPoint.ONE;
        return new(BattleTargetsError.NONE)
        {
            Price = price,
            BattleTargetInfos = FreeBattleTown.SelectTowns(FreeBattleTown.GetSuitableLevel(player)).ConvertAll(town => CreateTargetInfo(town, loadTown(town), player, kind, rate)),
        };
    }

    /// <summary>Returns the number of stars that a medal's materials require. With a boost, it is one less for all medals but the first.</summary>
    /// <param name="medal">Counted from 0.</param>
    public static int GetNeededStars(int medal, bool isBoosted) => isBoosted ? Math.Max(1, medal) : medal + 1;

    /// <summary>
    /// Returns the materials of the two medals. The first medal has the kind's most common material. The second has a material that the level of the
    /// town's castle allows: in the first town of each level, the rarest.
    /// </summary>
    /// <param name="rate">Amount of each material, rounded up.</param>
    public static BattleMedalReward[] GetMaterials(FreeBattleTown town, EvolutionMaterialKind kind, FixedPoint rate)
    {
        var types = Master<EvolutionMaterialType>.GetList().Where(type => type.MaterialKind == kind).OrderBy(static type => type.Rarity).ToList();
        var rarest = Array.Find(MaxMaterialRarities, entry => town.Level >= entry.Level).Rarity;
        // Some kinds have rare materials only.
        var availableTypeCount = Math.Max(1, types.Count(type => type.Rarity <= rarest));
        var count = rate.ToIntCeil();
        return [CreateReward(types[0]), CreateReward(types[availableTypeCount - 1 - (town.Number - 1) % availableTypeCount])];

        BattleMedalReward CreateReward(EvolutionMaterialType type) => new([new(type.Id, count)]);
    }

    private static BattleTargetInfo CreateTargetInfo(FreeBattleTown town, Player owner, Player player, EvolutionMaterialKind kind, FixedPoint rate)
    {
        owner.Field.MaxPotentialResourcesLooted = owner.Resources.GetSimpleDictionary();
        return new(owner, player, GetMaterials(town, kind, rate), BattleConfig.Instance.Config.TrophyDownLimitToOneTime)
        {
            UserId = town.Id,
            LeaderCard = FreeBattleTown.GetLeader(owner),
        };
    }
}
