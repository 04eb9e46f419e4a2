using System.Collections;
using Tovari.Engine;

namespace Tovari;

public enum BattleHintEndState
{
    NoHint,
    Read,
    Skipped,
}

/// <summary>
/// Explains the base of a stage on the field, before the player attacks it. A script defines the texts, the camera movements and the highlighted
/// buildings. An error in the script is logged and ends the explanation.
/// </summary>
public partial class BattleHintSequencer
{
    private readonly GameLogicComponent session = GameEnvironment.GetGameLogicComponent()!;
    private readonly List<IBattleHintItem> items = [];
    private readonly Action<bool> endCallback;
    /// <summary>Index of the next item.</summary>
    private int count;
    private TutorialPartButtonsUIAction? buttonsUIAction;
    private NavigationUIAction? navigationUIAction;

    /// <param name="callback">Called at the end, with true if the player has skipped the rest.</param>
    public BattleHintSequencer(string path, Action<bool> callback)
    {
        endCallback = callback;
        try
        {
            LoadHintData(path);
        }
        catch (Exception error)
        {
            LogService.LogError($"{path}: {error.Message}");
            items.Clear();
        }
    }

    /// <summary>Whether the explanation has ended.</summary>
    public bool IsStoped { get; private set; }

    private static SequencerState CurrentState => World.Current.State<SequencerState>();

    /// <summary>Starts a stage's explanation if there is one and the player needs it.</summary>
    public static void StartHint(CampaignData.Stage stage, Action<BattleHintEndState> callback)
    {
        if (GetScriptPath(stage) is not { } path || NeedsNoExplanation(stage))
        {
            callback(BattleHintEndState.NoHint);
            return;
        }
        StopHint();
        var hint = new BattleHintSequencer(path, isSkip =>
        {
            StopHint();
            CurrentState.ExplainedStages.Add(GetKey(stage.id));
            callback(isSkip ? BattleHintEndState.Skipped : BattleHintEndState.Read);
        });
        CurrentState.CurrentSequencer = hint;
        hint.Start();
    }

    /// <summary>Ends the explanation without calling the callback.</summary>
    public static void StopHint()
    {
        var hint = CurrentState.CurrentSequencer;
        CurrentState.CurrentSequencer = null;
        hint?.Stop();
    }

    /// <summary>Called when the assault begins, so that the explanation can be shown again before the next attempt.</summary>
    public static void ResetExplanation(int stageId) => CurrentState.ExplainedStages.Remove(GetKey(stageId));

    public void Start()
    {
        if (items.Count == 0)
        {
            Finish(isSkip: false);
            return;
        }
        SoundManager.PlayBGM(session.Field!.EventId != null ? BGMClips.EventPreBattle : BGMClips.PreBattle, SoundScene.BATTLE);
        TouchSystem.Lock(this);
        buttonsUIAction = new TutorialPartButtonsUIAction(ChangeNavigationVisible);
        // No confirmation, because the explanation is short and is shown again after a defeat.
        buttonsUIAction.SetSkipButtonAction(Skip, "", "");
        buttonsUIAction.SetBackButtonAction(Restart, "確認", "最初に戻りますか？");
        // Waits for the end of loading, because the loading screen hides the buildings.
        session.RegisterLoadEndAction(() =>
        {
            if (IsStoped)
                return;
            buttonsUIAction.Perform();
            PlayNext();
        });
    }

    public void PlayNext()
    {
        navigationUIAction = null;
        var canContinue = true;
        while (canContinue && !IsStoped && count < items.Count)
            canContinue = PlayAndCatchErrors(items[count++]);
        if (canContinue && !IsStoped)
            Finish(isSkip: false);
    }

    public void Finish(bool isSkip)
    {
        Stop();
        endCallback(isSkip);
    }

    /// <summary>Starts the explanation again from the beginning.</summary>
    public void Restart()
    {
        StopAllEffect();
        navigationUIAction?.Close();
        count = 0;
        PlayNext();
    }

    public void Stop()
    {
        if (IsStoped)
            return;
        IsStoped = true;
        items.Clear();
        StopAllEffect();
        buttonsUIAction?.Close();
        navigationUIAction?.Close();
        TouchSystem.Unlock(this);
    }

    public void Skip() => session.StartCoroutine(session.DelayAction(() =>
    {
        if (!IsStoped)
            Finish(isSkip: true);
    }));

    public void ChangeNavigationVisible(bool visible) => navigationUIAction?.ChangeVisibility(visible);

    /// <summary>
    /// Returns whether to skip the explanation: if the player has seen it and hasn't attacked the stage since, if he has won all stars, or if the
    /// settings skip tutorials.
    /// </summary>
    private static bool NeedsNoExplanation(CampaignData.Stage stage)
        => GameEnvironment.GetVokSettings().IsSkipTutorial
            || CurrentState.ExplainedStages.Contains(GetKey(stage.id)) || GameEnvironment.GetGameLogicComponent()!.SingleStageInfo is { StageResults.stars: BattleResult.MAX_STARS };

    /// <summary>The key includes the player, because another account may log in while the program runs.</summary>
    private static (long PlayerId, int StageId) GetKey(int stageId) => (Player.Instance!.Id, stageId);

    /// <returns>Whether the next item may follow immediately.</returns>
    private bool PlayAndCatchErrors(IBattleHintItem item)
    {
        try
        {
            return Play(item);
        }
        catch (Exception error)
        {
            LogService.LogError(error.Message);
            // Ends the explanation: no item is left.
            count = items.Count;
            return true;
        }
    }

    private bool Play(IBattleHintItem item)
    {
        switch (item)
        {
            case TalkHintItem talk:
                buttonsUIAction!.Show();
                navigationUIAction = new NavigationUIAction(talk.CreateNavigationTextInfo(), PlayNext);
                navigationUIAction.Perform();
                return false;
            case ScrollHintItem scroll:
                return PlayScroll(scroll);
            case StartEffectHintItem effect:
                PlayStartEffect(effect);
                return true;
            case StartEffectsHintItem effects:
                PlayStartEffects(effects);
                return true;
            case EndEffectHintItem end:
                PlayEndEffect(end);
                return true;
            default:
                return true;
        }
    }

    private bool PlayScroll(ScrollHintItem item)
    {
        var castle = session.Field!.Castle!.Position;
        var (target, rate) = item.Mode switch
        {
            ScrollMode.ZoomInCastle => (castle, ScrollHintItem.DEFAULT_ZOOM_IN_RATE),
            ScrollMode.ZoomOutCastle => (castle, ScrollHintItem.DEFAULT_ZOOM_OUT_RATE),
            _ => (new VectorFixedPoint2(2 * item.X, 2 * item.Y), item.Rate),
        };
        if (!item.Wait)
        {
            GuideCamera.Move(target, rate / 100f);
            return true;
        }
        buttonsUIAction!.Hide();
        session.StartCoroutine(MoveCameraAndContinue());
        return false;

        IEnumerator MoveCameraAndContinue()
        {
            yield return GuideCamera.MoveAndWait(target, rate / 100f);
            yield return null;
            PlayNext();
        }
    }

    private class SequencerState
    {
        public BattleHintSequencer? CurrentSequencer { get; set; }

        public HashSet<(long PlayerId, int StageId)> ExplainedStages { get; } = [];
    }
}
