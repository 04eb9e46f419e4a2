using Tovari.Engine;

namespace Tovari;

/// <summary>How the player reads: by taps and keys, by himself or not at all.</summary>
public partial class ScenarioPlayer
{
    private const float AutomaticPause = 1.2f;
    private const float SecondsPerLetter = 0.06f;

    /// <summary>A card takes as long to see as a page of so many letters to read.</summary>
    private const int CardLetters = 30;

    private bool isWaiting;

    /// <summary>Seconds until automatic play leads on.</summary>
    private float patience;

    public VKUIButtonComponent? LogButton { get; set; }

    public VKUIButtonComponent? AutomaticButton { get; set; }

    /// <summary>What shows that pages turn by themselves.</summary>
    public SceneObject? AutomaticSign { get; set; }

    /// <summary>Takes the taps that lead on.</summary>
    public VKUIElementComponentNGUI? Screen { get; set; }

    /// <summary>Stays as it was for the next scene.</summary>
    private static bool IsAutomatic
    {
        get => World.Current.State<Habits>().IsAutomatic;
        set => World.Current.State<Habits>().IsAutomatic = value;
    }

    /// <summary>Shows the whole page, or goes on when it shows already.</summary>
    public void Next()
    {
        if (!isWaiting || BackLog!.IsOpen)
            return;
        if (Window!.IsTyping)
        {
            Window.ShowAll();
            return;
        }
        Stage!.HideCard();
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
        else if (Window!.SkipButton.Exists())
            Skip();
        return true;
    }

    protected override void OnCreate()
    {
        Screen!.ClickEvent += _ => Next();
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
        if (!isWaiting || BackLog!.IsOpen)
            return;
        if (Input.IsKeyPressed(Key.Enter) || Input.IsKeyPressed(Key.Space))
        {
            Next();
            return;
        }
        if (!IsAutomatic || Window!.IsTyping)
            return;
        patience -= Time.UnscaledDelta;
        if (patience <= 0)
            Next();
    }

    private void WaitForPlayer(int letters) => (isWaiting, patience) = (true, AutomaticPause + letters * SecondsPerLetter);

    private void OpenLog()
    {
        BackLogTapped?.Invoke();
        BackLog!.Open();
    }

    private void CloseLog()
    {
        BackTapped?.Invoke();
        BackLog!.Close();
    }

    private class Habits
    {
        public bool IsAutomatic { get; set; }
    }
}
