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

    /// <summary>False for battles that wait for the player.</summary>
    private bool enabled;

    private bool isFound;

    /// <summary>Whether there is a display to make up for it.</summary>
    private bool isOpen;

    /// <summary>Frames still to be made up for.</summary>
    private int deffFrame;

    /// <summary>The server is asked for an opponent. From then on the battle goes on there, whenever the answer comes.</summary>
    public void Ask() => (enabled, isFound, isOpen, deffFrame) = (true, false, false, 0);

    /// <summary>The opponent is known. He doesn't wait until his town is loaded.</summary>
    public void Begin()
    {
        if (!enabled)
            Ask();
        isFound = true;
    }

    /// <summary>The answer has come. It may have been a refusal.</summary>
    public void EndQuestion()
    {
        if (!isFound)
            Clear();
    }

    public void Open() => isOpen = true;

    public void Clear() => (enabled, isFound, isOpen, deffFrame) = (false, false, false, 0);

    /// <returns>False when the battle would be over by now.</returns>
    public bool TryResume(TimeSpan missed)
    {
        if (!enabled)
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
        if (deffFrame == 0 || !isOpen || session.Field?.BattlePlayer is not { } battle)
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
}
