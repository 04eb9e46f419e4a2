using System.Text;

namespace Tovari;

/// <summary>
/// Stores the stage of the current battle if the player hasn't won there yet. If the program closes before he has seen the scene that follows the
/// victory, the scene is shown on his next return.
/// </summary>
internal static class PendingStoryScene
{
    private static string Filename => UnfinishedBattle.GetFilename("tale");

    /// <summary>Called at the start of the battle, because a server can continue and win it after the player has left.</summary>
    public static void StoreStage(Player player, int stageId)
    {
        if (player.StageResults.IsStageCleared(stageId))
            Delete();
        else
            FileUtils.SaveWithMD5(Filename, new MemoryStream(Encoding.ASCII.GetBytes(stageId.ToString())));
    }

    public static void Delete() => FileUtils.DeleteFiles([Filename]);

    /// <summary>
    /// Returns the stage whose scene must still be shown; null if there is none, or if the player has already won the next stage, for example on
    /// another machine.
    /// </summary>
    public static int? FindStageId(Player player)
    {
        if (!FileUtils.Exists(Filename) || !FileUtils.LoadWithMD5(Filename, false, out var text)
            || !int.TryParse(Encoding.ASCII.GetString(text!.ToArray()), out var stageId))
            return null;
        var results = player.StageResults;
        if (!results.IsStageCleared(stageId) || !AllStoryData.Exists(stageId))
            return null;
        var next = AllStoryData.GetStoryData(stageId).GetNextStageId(stageId);
        return next < 0 || !results.IsStageCleared(next) ? stageId : null;
    }
}
