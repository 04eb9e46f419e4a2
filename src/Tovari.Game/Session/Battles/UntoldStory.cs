using System.Text;

namespace Tovari;

/// <summary>
/// What a first victory adds to the story. Whoever closes the program before he has seen it, or in the battle itself, does so on his return.
/// </summary>
internal static class UntoldStory
{
    private static string Filename => UnfinishedBattle.GetFilename("tale");

    /// <summary>From the beginning of a battle on, as it may be won without the player.</summary>
    public static void Begin(Player player, int stageId)
    {
        if (player.StageResults.IsStageCleared(stageId))
            Forget();
        else
            FileUtils.SaveWithMD5(Filename, new MemoryStream(Encoding.ASCII.GetBytes(stageId.ToString())));
    }

    public static void Forget() => FileUtils.DeleteFiles([Filename]);

    /// <summary>The stage that he has won; null when there is nothing to tell. Who has won the next one, too, has played on elsewhere.</summary>
    public static int? Find(Player player)
    {
        if (!FileUtils.Exists(Filename) || !FileUtils.LoadWithMD5(Filename, false, out var text))
            return null;
        var (stageId, results) = (int.Parse(Encoding.ASCII.GetString(text!.ToArray())), player.StageResults);
        if (!results.IsStageCleared(stageId) || !AllStoryData.Exists(stageId))
            return null;
        var next = AllStoryData.GetStoryData(stageId).GetNextStageId(stageId);
        return next < 0 || !results.IsStageCleared(next) ? stageId : null;
    }
}
