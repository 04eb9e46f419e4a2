/*
 * Writes random gifts as text rather than applying them, so that Gift can parse the line like one
 * from a file and the same line can be replayed. PickStep draws the kind first and then the amount
 * and ID, all from the given Random. Changing the number or order of the draws changes what an
 * existing seed produces.
 */
using Velmora;

namespace Tovari.Walkthrough;

/// <summary>Picks random gifts, such as resources, cards and materials.</summary>
internal static class RandomGifts
{
    /// <summary>
    /// The names are written into the step, where Gift reads them back as ResourceType.
    /// </summary>
    private static readonly ResourceType[] resources =
        [ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk, ResourceType.Gems, ResourceType.GeneralResource];

    /// <summary>Returns a "give" step.</summary>
    public static string PickStep(Random random, Player player) => random.Next(10) switch
    {
        < 3 => $"give {random.Next(1, 3000)} {Pick(random, resources)}",
        3 => $"give {random.Next(1, 9000)} {Gift.ExperienceKind}",
        4 => $"give {random.Next(1, 4)} {Gift.CardKind} {Pick(random, CardTypeExtension.GetReleasedCardTypes(TimeService.UtcNow)).Id}",
        5 => $"give 1 {Gift.StatueKind} {(int)Pick(random, Enum.GetValues<DecorationType>()[1..])}",
        6 when FindNextStage(player) is { } stage => $"give {random.Next(1, 4)} {Gift.StarsKind} {stage}",
        7 => PickItemStep<EvolutionMaterialType>(random, ItemBox.CategoryType.EvolutionMaterial),
        8 => PickItemStep<LimitBreakingMaterialType>(random, ItemBox.CategoryType.LimitBreakingMaterial),
        _ => random.Next(4) switch
        {
            0 => PickItemStep<CardAbilityMaterialType>(random, ItemBox.CategoryType.CardAbilityMaterial),
            1 => PickItemStep<ConstructionTimeTicketType>(random, ItemBox.CategoryType.ConstructionTimeTicket),
            2 => PickItemStep<BoostBattleTicketType>(random, ItemBox.CategoryType.BoostBattleTicket),
            _ => PickItemStep<ResourceRecoveryItemType>(random, ItemBox.CategoryType.ResourceRecoveryItem),
        },
    };

    /// <summary>
    /// The cast to int? yields null instead of 0 when all stages are cleared; PickStep then falls
    /// through to its last case.
    /// </summary>
    private static int? FindNextStage(Player player)
        => SinglePlayerData.Instance.CachedStages.Keys.Order().Where(id => !player.StageResults.IsStageCleared(id)).Cast<int?>().FirstOrDefault();

    /// <summary>
    /// Amounts are 1 to 29. Sorting the keys makes the choice independent of the dictionary's
    /// order.
    /// </summary>
    private static string PickItemStep<T>(Random random, ItemBox.CategoryType category) where T : class
        => $"give {random.Next(1, 30)} {category} {Pick(random, Master<T>.Dictionary.Keys.Order().ToList())}";

    /// <summary>
    /// The list mustn't be empty, because index 0 would be read.
    /// </summary>
    private static T Pick<T>(Random random, IReadOnlyList<T> all) => all[random.Next(all.Count)];
}
