namespace Tovari;

/// <summary>
/// Recommends a card level for each side stage: about the level of the cards with which the stage's balance is tested. Needed because the first card
/// of a new player already opens a side stage, which is too hard for him.
/// </summary>
public static class SideStageAdvice
{
    private const string KEY = "SIDE_STORY_LEVEL_";

    /// <summary>Number of the player's best cards whose average level is compared with the recommended one.</summary>
    private const int DECISIVE_CARD_COUNT = 3;

    public static string GetAdviceText(int stageId) => GetRecommendedLevel(stageId) is var level and > 0 ? $"目安は将兵レベル{level}" : "";

    /// <summary>
    /// Returns the stages that the player hasn't played, but can probably win, because his best cards reach the recommended level on average.
    /// </summary>
    public static IEnumerable<int> GetWinnableStageIds(Player player)
    {
        // Only the best card of each character counts, because a team can't contain a character twice.
        var bestLevels = player.Cards.GroupBy(static card => card.Type.CharaId).Select(static cards => cards.Max(static card => card.Level)).OrderDescending().Take(DECISIVE_CARD_COUNT).ToList();
        return player.NotPlaySideStageIdList.Where(id => bestLevels.Count == DECISIVE_CARD_COUNT && bestLevels.Sum() >= GetRecommendedLevel(id) * DECISIVE_CARD_COUNT);
    }

    /// <summary>Returns the recommended level, or 0 if there is none.</summary>
    private static int GetRecommendedLevel(int stageId) => int.TryParse(UIUtils.GetUIString(KEY + stageId), out var level) ? level : 0;
}
