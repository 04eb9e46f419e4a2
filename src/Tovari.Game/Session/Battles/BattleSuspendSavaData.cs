using System.Diagnostics;

namespace Tovari;

/// <summary>
/// Continues a battle against another player after the machine was suspended. The battle doesn't wait for the player, so the missed
/// frames are simulated afterwards, some in each step to keep the window responsive.
/// </summary>
internal sealed class BattleSuspendSavaData(GameLogicComponent session)
{
    /// <summary>Maximum duration of the simulation of missed frames in one fixed update.</summary>
    private const long MaxSimulationMilliseconds = 200;
    private const int FrameMilliseconds = 1000 / Scheduler.FIXED_FPS;

    private Phase phase;

    /// <summary>Missed frames that are still to be simulated.</summary>
    private int deffFrame;

    /// <summary>Called when the server is queried for an opponent. From then on, suspensions count as battle time.</summary>
    public void OnOpponentRequested() => (phase, deffFrame) = (Phase.OpponentRequested, 0);

    /// <summary>Called when the opponent is known.</summary>
    public void OnOpponentFound() => phase = Phase.OpponentFound;

    /// <summary>Called when the server has answered the request for an opponent. Clears the state if no battle follows.</summary>
    public void OnServerAnswered()
    {
        if (phase == Phase.OpponentRequested)
            Clear();
    }

    public void OnScreenOpened() => phase = Phase.ScreenOpen;

    public void Clear() => (phase, deffFrame) = (Phase.None, 0);

    /// <summary>Called after a suspension. Counts the missed frames, which are simulated later.</summary>
    /// <returns>False if the suspension was too long to continue the battle.</returns>
    public bool TryResume(TimeSpan missedTime)
    {
        if (phase == Phase.None)
            return true;
        LogService.Log("フリーバトル中のサスペンド対応処理");
        var missedFrames = deffFrame + (long)missedTime.TotalMilliseconds / FrameMilliseconds;
        if ((session.Field?.BattlePlayer?.Scheduler.GameTime ?? 0) + missedFrames >= BattleStatus.MATCH_DURATION)
            return false;
        deffFrame = (int)missedFrames;
        return true;
    }

    /// <summary>Skips the missed part of the preparation, or simulates missed frames of the assault. Called in each fixed update.</summary>
    public void CollectionSuspend()
    {
        if (deffFrame == 0 || phase != Phase.ScreenOpen || session.Field?.BattlePlayer is not { } battle)
            return;
        if (session.IsPrebattleMode)
            deffFrame = GameLogicComponent.Screens.SkipPreparation(deffFrame);
        else
            SimulateMissedFrames(battle.Scheduler);
    }

    private void SimulateMissedFrames(Scheduler clock)
    {
        for (var watch = Stopwatch.StartNew(); deffFrame > 0 && watch.ElapsedMilliseconds < MaxSimulationMilliseconds; deffFrame--)
        {
            var before = clock.GameTime;
            session.LogicUpdate(Player.Instance!);
            // The battle hasn't advanced, for example because something is loading: simulate the rest later.
            if (clock.GameTime == before)
                return;
        }
    }

    /// <summary>The progress of a battle against another player.</summary>
    private enum Phase
    {
        None,
        OpponentRequested,
        OpponentFound,

        /// <summary>The battle's screen is open, so that missed frames can be simulated.</summary>
        ScreenOpen,
    }
}
