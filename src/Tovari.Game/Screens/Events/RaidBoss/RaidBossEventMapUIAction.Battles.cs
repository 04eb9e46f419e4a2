/*
 * Takes the player from the map into a battle, or collects the spoils of a defeated map. PlayStage
 * sends the start command, then goes through the attack menu's check and the campaign data to
 * Join, which calls SetUpBattle only when joining succeeds. ExecuteWholeArmyAssault is a separate
 * path that sets up no battle: it asks for the result and passes it to TakeSpoils. The steps
 * continue in callbacks of pending answers, so nesting keeps them in order.
 */
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>The ways from the map into battle.</summary>
public partial class RaidBossEventMapUIAction
{
    private void PlayStage()
    {
        // Map and difficulty are read once, before the request, and handed on to Join, so a
        // selection changed while the answer is pending doesn't affect this attempt.
        var (session, map, difficulty) = (GameLogicComponent!, Map, View.Sheet.CurrentDifficulty);
        var answer = session.ExecuteRaidBossEventService(new StartRaidBossEventStageCommand(map.MapId));
        session.AddFutureBlockingObservers(answer, () =>
        {
            if (answer!.Exception is { } error)
                LogService.LogWarning("" + error);
            else
                AttackMenuUIAction.CheckOrCreate(Player!, View.RootObject, () => session.GuaranteeCampaignDataAndExecute(() => Join(map, difficulty)), null, ignoreCost: true);
        });
    }

    private void Join(RaidBossEventMap map, Difficulty difficulty)
    {
        var session = GameLogicComponent!;
        var answer = session.ExecuteRaidBossEventService(new TryJoinRaidBossMapCommand(map.MapId));
        session.AddFutureBlockingObservers(answer, () =>
        {
            // Result is read only if there was no exception; an error is treated as NOT_INVITED
            // and so ends in a message like a refusal.
            var result = answer!.Exception == null ? answer.Result : RaidBossParticipationResult.NOT_INVITED;
            if (result == RaidBossParticipationResult.SUCCESS)
                SetUpBattle(map, difficulty);
            else
                Inform(UIUtils.ConversionRaidBossTargetErrorType(result));
        });
    }

    private void SetUpBattle(RaidBossEventMap map, Difficulty difficulty)
    {
        // From here on the battle is for this map, whatever the player has looked at meanwhile.
        RaidBossEventMapCache.SetCurrentMap(map);
        RaidBossEventMapCache.SetDifficulty(difficulty);
        RaidBossLobbyCache.Clear();
        BeforeBattleUIView.IsMoveBattle = true;
        var (session, stage) = (GameLogicComponent!, AllStoryData.GetStageById(map.StageTypeIdDictionary![difficulty]));
        session.TargetUser = session.ReturnSingleStageId = stage.id;
        session.SingleStageInfo = new(stage, null!, null, Player!.StageResults.GetResult(stage.id));
        session.SetupBattle(BattleMode.Single, isRevenge: false);
    }

    private void ExecuteWholeArmyAssault()
    {
        var session = GameLogicComponent!;
        var answer = session.ExecuteRaidBossEventService(new SucceededRaidBossEventMapCommand(Map.MapId));
        session.AddFutureBlockingObservers(answer, () =>
        {
            if (answer!.Exception is { } error)
            {
                LogService.LogWarning("" + error);
                return;
            }
            // Reached also when the assault was refused, but not after an exception, which has
            // already returned above and leaves the lobby cache as it was.
            RaidBossLobbyCache.Clear();
            if (answer.Result is { Success: true, RaidBossBattleResult: { } result })
                TakeSpoils(result);
            else
                Inform(UIUtils.ConversionRaidBossTargetErrorType(answer.Result.Reason), () => RaidBossEventMainUIAction.TransitionAndCreate(View.RootObject));
        });
    }

    private void TakeSpoils(RaidBossMapResult result)
    {
        // What was given can't be counted any more.
        foreach (var spoils in result.DropItems ?? [])
            spoils.Clone(true).Give(Player!, ResourceChangeReason.RAIDBOSS_EVENT_DROP, "", -1);
        GameLogicComponent!.LatestRaidBossResults = result;
        var eventId = View.RaidBossEventPlayer.EventId;
        // The old record is dropped before GetData, so that the record from before the victory
        // isn't used again.
        RaidBossEventPlayerCache.Clear();
        // The victory shows also when the new record doesn't come: the next screen asks again.
        RaidBossEventPlayerCache.GetData(eventId, _ => new RaidBossEventEffectUIAction(result, View.Others, () => RaidBossEventMainUIAction.TransitionAndCreate(null)).Perform());
    }
}
