using System.Diagnostics;

namespace Tovari;

/// <summary>
/// A battle against others goes on while this machine sleeps: what the player missed is made up for afterwards, a slice in
/// each step so that the window stays alive.
/// </summary>
internal sealed class BattleSuspendSavaData(GameLogicComponent session)
{
    private const long SliceMilliseconds = 200;
    private const int FrameMilliseconds = 1000 / Scheduler.FIXED_FPS;

    private Stage stage;

    /// <summary>Frames still to be made up for.</summary>
    private int deffFrame;

    /// <summary>The server is asked for an opponent. From then on the battle goes on there, whenever the answer comes.</summary>
    public void Ask() => (stage, deffFrame) = (Stage.Asked, 0);

    /// <summary>The opponent is known. He doesn't wait until his town is loaded.</summary>
    public void Begin() => stage = Stage.Found;

    /// <summary>The answer has come. It may have been a refusal.</summary>
    public void EndQuestion()
    {
        if (stage == Stage.Asked)
            Clear();
    }

    public void Open() => stage = Stage.Shown;

    public void Clear() => (stage, deffFrame) = (Stage.None, 0);

    /// <returns>False when the battle would be over by now.</returns>
    public bool TryResume(TimeSpan missed)
    {
        if (stage == Stage.None)
            return true;
        LogService.Log("フリーバトル中のサスペンド対応処理");
        var frames = deffFrame + (long)missed.TotalMilliseconds / FrameMilliseconds;
        if ((session.Field?.BattlePlayer?.Scheduler.GameTime ?? 0) + frames >= BattleStatus.MATCH_DURATION)
            return false;
        deffFrame = (int)frames;
        return true;
    }

    public void CollectionSuspend()
    {
        // The player may leave in the middle of it.
        if (deffFrame == 0 || stage != Stage.Shown || session.Field?.BattlePlayer is not { } battle)
            return;
        if (session.IsPrebattleMode)
            deffFrame = GameLogicComponent.Screens.SkipPreparation(deffFrame);
        else
            PlayMissedFrames(battle.Scheduler);
    }

    private void PlayMissedFrames(Scheduler clock)
    {
        for (var watch = Stopwatch.StartNew(); deffFrame > 0 && watch.ElapsedMilliseconds < SliceMilliseconds; deffFrame--)
        {
            var before = clock.GameTime;
            session.LogicUpdate(Player.Instance!);
            // Behind the loading sign the battle stands still: the rest comes later.
            if (clock.GameTime == before)
                return;
        }
    }

    /// <summary>How far a battle has come that doesn't wait for the player.</summary>
    private enum Stage
    {
        None,
        Asked,
        Found,

        /// <summary>There is a display to make up for what he missed.</summary>
        Shown,
    }
}
