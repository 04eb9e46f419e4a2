using System.Collections;
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Shows one of the cards that the player gets at the end of the tutorial, and plays its greeting.</summary>
public class TutorialRewardSingleCardUIAction : GUISharedViewAction<TutorialRewardSingleCardUIView>
{
    /// <summary>Delay before the greeting. The window has opened by then.</summary>
    private static readonly WaitSeconds VoiceDelay = new(0.36f);

    private readonly Action? okAction;
    private Coroutine? waitRoutine;
    private AudioSourceWrapper? audioSourceWrapper;

    public TutorialRewardSingleCardUIAction(int cardId, Action? okAction)
    {
        this.okAction = okAction;
        View.CardId = cardId;
        OnClick("OkButton", CloseAllWindowsAndContinue);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        waitRoutine = GameLogicComponent.StartCoroutine(PlayGreeting());
    }

    private IEnumerator PlayGreeting()
    {
        yield return VoiceDelay;
        if (Master<CardType>.GetOrDefault(View.CardId) is { } type)
            audioSourceWrapper = SoundManager.StopAndPlay(type, UnitSEType.Get);
    }

    private void CloseAllWindowsAndContinue()
    {
        GameLogicComponent.StopCoroutine(waitRoutine);
        audioSourceWrapper?.Stop(0, null);
        GUIView.CloseByPredicate(view => view is GUIWindowedView && view != View, destroyImmediate: true);
        View.Close();
        okAction?.Invoke();
    }
}
