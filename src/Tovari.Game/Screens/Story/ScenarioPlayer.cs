using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Plays a scene step by step. Pages and cards wait for the player, or lead on by themselves when he wants that; all else
/// happens between them.
/// </summary>
public partial class ScenarioPlayer : Component, IBackHandler
{
    private const float MusicFadeTime = 0.6f;

    private readonly Queue<ScenarioStep> steps = new();
    private ScenarioStock? stock;

    public ScenarioStage? Stage { get; set; }

    public ScenarioWindow? Window { get; set; }

    public ScenarioLog? BackLog { get; set; }

    /// <summary>Null plays a silent scene.</summary>
    public IScenarioSoundSystem? SoundSystem { get; set; }

    /// <summary>Nothing more will come.</summary>
    public bool IsEnded { get; private set; }

    /// <summary>What the player sees is the last of the scene.</summary>
    public bool IsEndReserved => !steps.Any(static step => step is ScenarioPage or ScenarioCard);

    /// <summary>The player leaves the back log.</summary>
    public event Action? BackTapped;

    public event Action? BackLogTapped;

    /// <summary>The player has seen enough of this scene.</summary>
    public event Action? SkipTapped;

    /// <summary>The player has read a page.</summary>
    public event Action? PageEnded;

    /// <summary>Begins a scene. One that doesn't exist or can't be read is over at once.</summary>
    public void Jump(string label)
    {
        (IsEnded, isWaiting) = (false, false);
        steps.Clear();
        BackLog!.Clear();
        Guard.Run(() =>
        {
            stock ??= new ScenarioStock(static path => Resources2.Load<TextAsset>(path, allowNull: false)!.Text);
            foreach (var step in StoryManager.Load(label)?.Steps ?? [])
                steps.Enqueue(step);
        });
        Advance();
    }

    /// <summary>Takes the pictures away, so that their memory can be used again.</summary>
    public void Clear() => Stage!.Clear();

    private void Advance()
    {
        isWaiting = false;
        while (!isWaiting && steps.TryDequeue(out var step))
            Guard.Run(step, Do);
        IsEnded = !isWaiting;
    }

    private void Do(ScenarioStep step)
    {
        switch (step)
        {
            case ScenarioPage page:
                BackLog!.Add(page);
                Stage!.Speak(page, stock!.Speakers.GetValueOrDefault(page.Speaker));
                Window!.Show(page);
                WaitForPlayer(page.Text.Length);
                break;
            case ScenarioCard card:
                Stage!.ShowCard(card.Name);
                Window!.Hide();
                WaitForPlayer(CardLetters);
                break;
            case ScenarioPlace place:
                Stage!.SetPlace(place);
                break;
            case ScenarioEntrance entrance:
                Stage!.Enter(entrance.Speaker, entrance.Side, stock!.Speakers.GetValueOrDefault(entrance.Speaker));
                break;
            case ScenarioExit exit:
                Stage!.Leave(exit.Speaker);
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
            SoundSystem?.Stop(group, "", MusicFadeTime);
            return;
        }
        var file = stock!.FindSound(sound.Group, sound.Label) is { } path
            ? new ScenarioSoundFile(path, sound.Group == ScenarioSoundGroup.Voice ? null : sound.Label, Resources2.LoadAsync<AudioClip>(path, allowNull: true))
            : null;
        SoundSystem?.Play(group, sound.Label, new ScenarioSoundData(sound.Label, file), 0, MusicFadeTime);
    }
}
