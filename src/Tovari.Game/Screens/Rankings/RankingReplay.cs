namespace Tovari;

/// <summary>Shows a battle for a stage out of a ranking, and leads the player back to where he found it.</summary>
internal static class RankingReplay
{
    /// <param name="selectedCard">The card from whose details the player has come to its story.</param>
    /// <param name="onReturn">Runs on the screen on which the stage is chosen.</param>
    public static void Play(int stageId, Card? selectedCard, long replayId, long userId, Action onReturn)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        session.ReturnSingleStageId = stageId;
        session.PlayReplay(replayId, BattleMode.Single, userId,
            () => session.FinishBuildMainUIOnlyOnceObservers += () => Return(session, stageId, selectedCard, onReturn));
    }

    private static void Return(GameLogicComponent session, int stageId, Card? selectedCard, Action onReturn)
    {
        var player = Player.Instance!;
        session.ReturnSingleStageId = stageId;
        session.SingleStageInfo = new(AllStoryData.GetStageById(stageId), player.GotCardTypeIdList, selectedCard, player.StageResults.GetResult(stageId));
        session.CreateReturnToSelectStageUI(player, onReturn, isAfterReplay: true);
    }
}
