using Tovari.Engine;

namespace Tovari;

/// <summary>Controls the pictures of the opening. Their animation calls this component at each sentence and at the end.</summary>
public class StorySummaryComponent : Component, IStorySummaryEventHandler
{
    private const string DoneParameter = "done";
    private const string FadeOutParameter = "fadeout";

    private bool isDone;

    [TemplateField] private Animator animator;
    [TemplateField] private StorySummaryUIView? view;

    public void Initialize(StorySummaryUIView view) => this.view = view;

    public void PlayNarrationVoice1() => SoundManager.PlayScenarioVoice("v_narration_01");

    public void PlayNarrationVoice2() => SoundManager.PlayScenarioVoice("v_narration_02");

    public void PlayNarrationVoice3_1() => SoundManager.PlayScenarioVoice("v_narration_03-1");

    public void PlayNarrationVoice3_2() => SoundManager.PlayScenarioVoice("v_narration_03-2");

    public void PlayNarrationVoice4() => SoundManager.PlayScenarioVoice("v_narration_04");

    public void PlayNarrationVoice5() => SoundManager.PlayScenarioVoice("v_narration_05");

    public void OnFinished()
    {
        isDone = true;
        animator.SetBool(DoneParameter, true);
    }

    /// <summary>Closes the opening if all of it has been shown.</summary>
    public void OnPointerUp()
    {
        if (isDone)
            FadeOutAndClose();
    }

    public void Skip()
    {
        SoundManager.GetMainAudioSource(AudioSourceType.BASE_VOICE, AudioSourceMultiType.PRIMARY)?.Stop(0, null);
        FadeOutAndClose();
    }

    void IStorySummaryEventHandler.OnStateMachineExit() => view?.Close();

    /// <summary>Starts the music if the template was opened without its view.</summary>
    protected override void OnStart()
    {
        if (view != null)
            return;
        SoundManager.Create();
        SoundManager.Load();
        PlayMusic();
    }

    internal static void PlayMusic() => SoundManager.PlayBGM(BGMClips.Tutorial_StorySummary, SoundScene.TUTORIAL);

    /// <summary>Starts the fade-out. At its end, the animation calls <see cref="IStorySummaryEventHandler.OnStateMachineExit"/>.</summary>
    private void FadeOutAndClose()
    {
        SoundManager.PlayCommonSE(SEClips.Ok);
        animator.SetBool(FadeOutParameter, true);
    }

    protected override void OnCreate()
    {
        SceneObject.GetComponentInNamedChild<VKUIElementComponentNGUI>("Screen")!.ClickEvent += _ => OnPointerUp();
        SceneObject.GetComponentInNamedChild<VKUIElementComponentNGUI>("SkipButton")!.ClickEvent += _ => Skip();
    }
}
