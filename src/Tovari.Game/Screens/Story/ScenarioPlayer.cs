using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Plays a scene step by step. Texts (pages) and full-screen pictures wait for the player, or for a certain time in automatic mode. All other
/// steps are executed immediately.
/// </summary>
public class ScenarioPlayer : Component, IBackHandler
{
    private const float FadeOutSeconds = 0.6f;

    private readonly Queue<ScenarioStep> steps = new();
    private ScenarioAssets? assets;

    public ScenarioStage? Stage { get; set; }

    public ScenarioWindow? Window { get; set; }

    public ScenarioLog? BackLog { get; set; }

    /// <summary>Plays the scene's sounds. While it is null, the scene is silent.</summary>
    public IScenarioSoundSystem? SoundSystem { get; set; }

    public bool IsEnded { get; private set; }

    /// <summary>Whether the current page or picture is the last one.</summary>
    public bool IsOnLastPage => !steps.Any(static step => step is ScenarioPage or ScenarioPicture);

    public event Action? LogClosed;

    public event Action? LogOpened;

    /// <summary>Raised when the player skips the scene.</summary>
    public event Action? SkipTapped;

    /// <summary>Raised at the end of each page and each full-screen picture, but not when the player skips the scene.</summary>
    public event Action? PageEnded;

    /// <summary>Starts a scene. If it doesn't exist or can't be read, it ends immediately.</summary>
    public void Jump(string label)
    {
        (IsEnded, isWaiting) = (false, false);
        steps.Clear();
        BackLog!.Clear();
        Guard.Run(() =>
        {
            assets ??= new ScenarioAssets(static path => Resources2.Load<TextAsset>(path, allowNull: false)!.Text);
            foreach (var step in StoryManager.Load(label)?.Steps ?? [])
                steps.Enqueue(step);
        });
        Advance();
    }

    /// <summary>Removes the pictures, so that their memory can be freed.</summary>
    public void Clear() => Stage!.Clear();

    /// <summary>Executes the steps up to the next page or picture, which waits for the player. Ends the scene if there is none.</summary>
    private void Advance()
    {
        isWaiting = false;
        // Ends the scene if its view has been closed.
        while (!isWaiting && this.Exists() && steps.TryDequeue(out var step))
            Guard.Run(step, Execute);
        IsEnded = !isWaiting;
    }

    private void Execute(ScenarioStep step)
    {
        switch (step)
        {
            case ScenarioPage page:
                BackLog!.Add(page);
                Stage!.ShowSpeaker(page, assets!.Speakers.GetValueOrDefault(page.Speaker));
                Window!.Show(page);
                WaitForPlayer(page.Text.Length);
                break;
            case ScenarioPicture picture:
                Stage!.ShowPicture(picture.Name);
                Window!.Hide();
                WaitForPlayer(PictureLetterCount);
                break;
            case ScenarioPlace place:
                Stage!.SetPlace(place);
                break;
            case ScenarioEntrance entrance:
                Stage!.ShowCharacter(entrance.Speaker, entrance.Side, assets!.Speakers.GetValueOrDefault(entrance.Speaker));
                break;
            case ScenarioExit exit:
                Stage!.HideCharacters(exit.Speaker);
                break;
            case ScenarioSound sound:
                Play(sound);
                break;
        }
    }

    private void Play(ScenarioSound sound)
    {
        var group = sound.Group.ToString();
        if (sound.Label.Length == 0)
        {
            SoundSystem?.Stop(group, "", FadeOutSeconds);
            return;
        }
        var file = assets!.FindSoundPath(sound.Group, sound.Label) is { } path
            ? new ScenarioSoundFile(path, sound.Group == ScenarioSoundGroup.Voice ? null : sound.Label, Resources2.LoadAsync<AudioClip>(path, allowNull: true))
            : null;
        SoundSystem?.Play(group, sound.Label, new ScenarioSoundData(sound.Label, file), 0, FadeOutSeconds);
    }

    // Taps, keys, automatic mode and skipping:

    // In automatic mode, a complete page remains visible for this time, plus a time for each of its letters.
    private const float AutomaticPauseSeconds = 1.2f;
    private const float SecondsPerLetter = 0.06f;

    /// <summary>In automatic mode, a picture is shown as long as a complete page with this number of letters.</summary>
    private const int PictureLetterCount = 30;

    private bool isWaiting;

    /// <summary>Whether the dialog that confirms skipping is open. Keys are then handled by the dialog.</summary>
    private bool isConfirmingSkip;

    /// <summary>Time until automatic mode continues, in seconds.</summary>
    private float automaticTimeout;

    public VKUIButtonComponent? LogButton { get; set; }

    public VKUIButtonComponent? AutomaticButton { get; set; }

    /// <summary>An object that is visible in automatic mode.</summary>
    public SceneObject? AutomaticSign { get; set; }

    /// <summary>The element that receives the taps that continue the scene.</summary>
    public VKUIElementComponentNGUI? Screen { get; set; }

    /// <summary>Whether automatic mode is on. Applies to the next scenes, too.</summary>
    private static bool IsAutomatic
    {
        get => World.Current.State<ReadingSettings>().IsAutomatic;
        set => World.Current.State<ReadingSettings>().IsAutomatic = value;
    }

    /// <summary>Shows the whole page, or continues if it is already shown.</summary>
    public void Next()
    {
        if (!isWaiting || BackLog!.IsOpen)
            return;
        if (Window!.IsTyping)
        {
            Window.ShowAll();
            return;
        }
        Stage!.HidePicture();
        PageEnded?.Invoke();
        Advance();
    }

    public void Skip()
    {
        if (IsEnded)
            return;
        SkipTapped?.Invoke();
        steps.Clear();
        (isWaiting, IsEnded) = (false, true);
    }

    bool IBackHandler.OnBack()
    {
        if (BackLog!.IsOpen)
            CloseLog();
        else if (Window!.SkipButton.Exists() && !IsEnded)
            ConfirmSkip();
        return true;
    }

    protected override void OnCreate()
    {
        Screen!.AdvancesTextOnTap = true;
        Screen.ClickEvent += _ => Next();
        Window!.SkipButton!.ClickEvent += _ => Skip();
        LogButton!.ClickEvent += _ => OpenLog();
        BackLog!.CloseButton!.ClickEvent += _ => CloseLog();
        AutomaticButton!.ClickEvent += _ => AutomaticSign!.SetActive(IsAutomatic = !IsAutomatic);
        AutomaticSign!.SetActive(IsAutomatic);
    }

    protected override void OnEnable() => World.Module<BackKey>().Add(this);

    protected override void OnDisable() => World.Module<BackKey>().Remove(this);

    protected override void OnUpdate()
    {
        if (!isWaiting || isConfirmingSkip || BackLog!.IsOpen || Loader.IsActiveEffect)
            return;
        if (Input.WasKeyPressed(Key.Enter) || Input.WasKeyPressed(Key.Space))
        {
            Next();
            return;
        }
        if (!IsAutomatic || Window!.IsTyping)
            return;
        automaticTimeout -= Time.RealDelta;
        if (automaticTimeout <= 0)
            Next();
    }

    /// <summary>Asks before skipping, because Escape is easily pressed by mistake. The skip button doesn't ask.</summary>
    private void ConfirmSkip()
    {
        isConfirmingSkip = true;
        var question = new MessageBoxUIAction("スキップ確認", "この場面をスキップしますか？", Skip, null, MessageBoxType.YesNo);
        question.View.CloseObservers += () => isConfirmingSkip = false;
        question.Perform();
    }

    private void WaitForPlayer(int letters) => (isWaiting, automaticTimeout) = (true, AutomaticPauseSeconds + letters * SecondsPerLetter);

    private void OpenLog()
    {
        LogOpened?.Invoke();
        BackLog!.Open();
    }

    private void CloseLog()
    {
        LogClosed?.Invoke();
        BackLog!.Close();
    }

    private class ReadingSettings
    {
        public bool IsAutomatic { get; set; }
    }
}
