using Tovari.Engine;

namespace Tovari;

/// <summary>Turns all that has to be loaded into one bar.</summary>
public static class LoadingProgressHelper
{
    private const float AMOUNT_FIELD = 2000000;
    private const float AMOUNT_RES = 6000000;
    private const float ALMOST = 0.99999f;

    /// <summary>From 0 to 1, which it reaches only when all is there.</summary>
    /// <param name="includingField">Counts the home base in.</param>
    /// <param name="text">What is being done now.</param>
    public static float GetProgressWithDLC(bool includingField, out string text)
    {
        text = "";
        if (GameEnvironment.GetGameLogicComponent() is not { } session || GameEnvironment.GetDLCComponent() is not { } content)
            return 0;
        var total = AMOUNT_RES + (includingField ? AMOUNT_FIELD : 0);
        if (!content.IsDoneLoadingResources)
        {
            text = "リソースをロード中";
            return Math.Min(AMOUNT_RES * content.ResourceLoadingProgress / total, ALMOST);
        }
        if (!includingField)
            return 1;
        var field = GetProgressLocal(session, out text);
        return field >= 1 ? 1 : (AMOUNT_RES + field * AMOUNT_FIELD) / total;
    }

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
