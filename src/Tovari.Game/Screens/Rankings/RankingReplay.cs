namespace Tovari;

/// <summary>Plays the replay of a battle from a ranking, then takes the player back to that ranking.</summary>
internal static class RankingReplay
{
    /// <param name="selectedCard">The card from whose details the player opened the stage, or null.</param>
    /// <param name="onReturn">Opens the ranking again. Called when the screen below it is open.</param>
    public static void Play(int stageId, Card? selectedCard, long replayId, long userId, Action onReturn)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        session.ReturnSingleStageId = stageId;
        session.PlayReplay(replayId, BattleMode.Single, userId,
            () => session.FinishBuildMainUIOnlyOnceObservers += () => ReturnToRanking(session, stageId, selectedCard, onReturn));
    }

    private static void ReturnToRanking(GameLogicComponent session, int stageId, Card? selectedCard, Action onReturn)
    {
        var player = Player.Instance!;
        session.ReturnSingleStageId = stageId;
        session.SingleStageInfo = new(AllStoryData.GetStageById(stageId), player.GotCardTypeIdList, selectedCard, player.StageResults.GetResult(stageId));
        session.CreateReturnToSelectStageUI(player, onReturn, isAfterReplay: true);
    }
}
