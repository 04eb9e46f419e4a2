using Tovari.Engine;

namespace Tovari;

/// <summary>Combines everything that has to be loaded into one progress value.</summary>
public static class LoadingProgressHelper
{
    // The weights of the steps that aren't measured in bytes. Each downloaded byte has a weight of 1.
    private const float AMOUNT_FIELD = 2000000;
    private const float AMOUNT_LIST = 50000;
    private const float AMOUNT_RES = 6000000;
    private const float MAX_UNFINISHED_PROGRESS = 0.99999f;

    /// <summary>Returns the progress from 0 to 1. It reaches 1 only when everything is loaded.</summary>
    /// <param name="futureGetPlayer">The server's answer with the player's record.</param>
    /// <param name="includingField">Whether the home base is included.</param>
    /// <param name="text">A description of the current step.</param>
    public static float GetProgressWithDLC(IFunctionFuture<Player>? futureGetPlayer, bool includingField, out string text)
    {
        text = "";
        if (GameEnvironment.GetGameLogicComponent() is not { } session || GameEnvironment.GetDLCComponent() is not { } content)
            return 0;
        var (done, total) = (0f, AMOUNT_RES + (includingField ? AMOUNT_FIELD : 0));
        if (GameEnvironment.GetVokSettings().EnableDLC)
        {
            if (!content.DoneInitializing)
            {
                text = "コンテンツのリストを取得中";
                return 0;
            }
            // Loading is faster than downloading, so its bytes only count a quarter.
            total += AMOUNT_LIST + content.TotalDataToDownload + (content.TotalDataToLoad >> 2);
            done = AMOUNT_LIST + content.DataDownloaded + (content.DataLoaded >> 2);
            text = !content.IsDoneDownloading
                ? $"[{UIUtils.BytesToString(content.DataDownloaded)}/{UIUtils.BytesToString(content.TotalDataToDownload)}]コンテンツをダウンロード中"
                : !content.IsDLCProcessingDone ? "コンテンツを準備中" : "";
            if (text.Length > 0)
                return Math.Min(done / total, MAX_UNFINISHED_PROGRESS);
        }
        if (!content.IsDoneLoadingResources)
        {
            text = "リソースをロード中";
            return Math.Min((done + AMOUNT_RES * content.ResourceLoadingProgress) / total, MAX_UNFINISHED_PROGRESS);
        }
        if (!includingField)
            return 1;
        var field = session.UseNetwork() ? GetProgress(session, futureGetPlayer, out text) : GetProgressLocal(session, out text);
        return field >= 1 ? 1 : (done + AMOUNT_RES + field * AMOUNT_FIELD) / total;
    }

    /// <summary>
    /// Returns the progress from 0 to 1: one half for the server's answer, the other for building the base. It stays 0 until the base's view exists.
    /// In the tutorial, which begins without a base, the answer alone completes the progress.
    /// </summary>
    public static float GetProgress(GameLogicComponent session, IFunctionFuture<Player>? futureGetPlayer, out string text)
    {
        text = "接続中";
        if (futureGetPlayer == null)
            return 0;
        if (futureGetPlayer.IsDone)
        {
            if (futureGetPlayer.Exception != null || futureGetPlayer.Result is not { } player)
            {
                text = "接続失敗";
                return 0;
            }
            text = "フィールド作成中";
            if (!session.FieldComponent.Exists() && player.TutorialData.IsNotOver)
                return 1;
        }
        return session.FieldComponent.Exists() ? Math.Min(((futureGetPlayer.IsDone ? 1 : 0) + session.FieldComponent.Progress) * 0.5f, 1) : 0;
    }

    /// <summary>Like <see cref="GetProgress"/>, for games without a server: only the base has to be built.</summary>
    public static float GetProgressLocal(GameLogicComponent session, out string text)
    {
        text = "フィールド作成中";
        if (Player.Instance is not { } player)
            return 0;
        if (player.TutorialData.IsNotOver)
            return 1;
        return session.FieldComponent.Exists() ? session.FieldComponent.Progress : 0;
    }
}
