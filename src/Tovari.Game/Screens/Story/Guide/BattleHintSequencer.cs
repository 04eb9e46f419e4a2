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
/// Explains a stage's base on the field, before the player attacks it. A script tells what to say, where to look and which
/// buildings to point at. An error in it is logged, and the battle begins.
/// </summary>
public partial class BattleHintSequencer
{
    private readonly GameLogicComponent session = GameEnvironment.GetGameLogicComponent()!;
    private readonly List<IBattleHintItem> items = [];
    private readonly Action<bool> endCallback;
    private int count;
    private TutorialPartButtonsUIAction? buttonsUIAction;
    private NavigationUIAction? navigationUIAction;

    /// <param name="callback">Told whether the player skipped the rest.</param>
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

    /// <summary>For good.</summary>
    public bool IsStoped { get; private set; }

    private static Running Own => World.Current.State<Running>();

    /// <summary>A stage of the stories counts as explained even when there is nothing to say about it.</summary>
    public static void StartHint(CampaignData.Stage stage, Action<BattleHintEndState> callback)
    {
        if (GetScriptPath(stage) is not { } path || IsKnown(stage))
        {
            callback(BattleHintEndState.NoHint);
            return;
        }
        StopHint();
        var hint = new BattleHintSequencer(path, isSkip =>
        {
            StopHint();
            Own.ToldStages.Add(GetKey(stage.id));
            callback(isSkip ? BattleHintEndState.Skipped : BattleHintEndState.Read);
        });
        Own.Hint = hint;
        hint.Start();
    }

    /// <summary>Ends the explanation without telling whoever waits for it.</summary>
    public static void StopHint()
    {
        var hint = Own.Hint;
        Own.Hint = null;
        hint?.Stop();
    }

    /// <summary>Who has fought there may have learnt what the explanation means, and hears it again.</summary>
    public static void Forget(int stageId) => Own.ToldStages.Remove(GetKey(stageId));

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
        // Without a question: there are only a few sentences, and whoever loses hears them again.
        buttonsUIAction.SetSkipButtonAction(Skip, "", "");
        buttonsUIAction.SetBackButtonAction(Restart, "確認", "最初に戻りますか？");
        // Behind the loading cover there is nothing to point at yet.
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
        var goesOn = true;
        while (goesOn && !IsStoped && count < items.Count)
            goesOn = TryPlay(items[count++]);
        if (goesOn && !IsStoped)
            Finish(isSkip: false);
    }

    public void Finish(bool isSkip)
    {
        Stop();
        endCallback(isSkip);
    }

    /// <summary>From the first sentence on.</summary>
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

    /// <summary>Who only looked at the town and comes back has heard it, and who has won all stars needs it no more.</summary>
    private static bool IsKnown(CampaignData.Stage stage)
        => GameEnvironment.GetVokSettings().IsSkipTutorial
            || Own.ToldStages.Contains(GetKey(stage.id)) || GameEnvironment.GetGameLogicComponent()!.SingleStageInfo is { StageResults.stars: BattleResult.MAX_STARS };

    /// <summary>Another account may begin while the program runs.</summary>
    private static (long PlayerId, int StageId) GetKey(int stageId) => (Player.Instance!.Id, stageId);

    /// <returns>Whether the next item may follow at once.</returns>
    private bool TryPlay(IBattleHintItem item)
    {
        try
        {
            return Play(item);
        }
        catch (Exception error)
        {
            LogService.LogError(error.Message);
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
        session.StartCoroutine(Look());
        return false;

        IEnumerator Look()
        {
            yield return GuideCamera.Show(target, rate / 100f);
            yield return null;
            PlayNext();
        }
    }

    private class Running
    {
        public BattleHintSequencer? Hint { get; set; }

        public HashSet<(long PlayerId, int StageId)> ToldStages { get; } = [];
    }
}
