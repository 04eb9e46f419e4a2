namespace Tovari;

/// <summary>
/// How far trained the cards of those are who mostly win a side stage. The first stages open on the first day, long before a newcomer
/// has a chance there.
/// </summary>
public static class SideStageAdvice
{
    private const string KEY = "SIDE_STORY_LEVEL_";

    /// <summary>So many cards decide a battle. A team of later days takes along more.</summary>
    private const int TEAM_SIZE = 3;

    public static string GetText(int stageId) => GetLevel(stageId) is var level and > 0 ? $"目安は将兵レベル{level}" : "";

    /// <summary>Stages that wait to be played, and that the player's best cards can win.</summary>
    public static IEnumerable<int> GetWorthwhile(Player player)
    {
        var best = player.Cards.GroupBy(static card => card.Type.CharaId).Select(static cards => cards.Max(static card => card.Level)).OrderDescending().Take(TEAM_SIZE).ToList();
        return player.NotPlaySideStageIdList.Where(id => best.Count == TEAM_SIZE && best.Sum() >= GetLevel(id) * TEAM_SIZE);
    }

    /// <summary>0 for a stage of which nothing is said.</summary>
    private static int GetLevel(int stageId) => int.TryParse(UIUtils.GetUIString(KEY + stageId), out var level) ? level : 0;
}
