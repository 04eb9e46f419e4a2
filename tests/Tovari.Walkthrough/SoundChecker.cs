using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// Checks in each frame that certain sounds don't start twice, no loop continues after its battle, and two pieces of music don't overlap for more
/// than a second.
/// </summary>
internal sealed class SoundChecker(World world)
{
    /// <summary>In seconds.</summary>
    private const float LongestCrossfade = 1;

    /// <summary>Sounds that may start several times in one frame, such as those of falling soldiers, finished buildings and won stars.</summary>
    private static readonly string[] RepeatableSounds = ["built", "card", "crash_stone", "crash_wood", "energy", "fall", "star"];

    private readonly AudioMixer mixer = world.Module<Sound>().Mixer;
    private List<Voice> lastPlayingVoices = [];
    private float musicOverlapSeconds;

    /// <param name="seconds">Time since the last frame.</param>
    public void Check(float seconds)
    {
        var sounding = mixer.GetPlayingVoices();
        var audibleVoices = sounding.FindAll(static voice => voice.Source.EffectiveVolume > 0);
        var session = GameEnvironment.GetGameLogicComponent();
        // Two fingers can press two buttons in the same frame.
        var fingers = Math.Max(1, Input.Touches.Count(static it => it.Phase is TouchPhase.Began or TouchPhase.Ended));
        var started = audibleVoices.Except(lastPlayingVoices).Where(voice => voice.IsOneShot && !MayRepeat(voice, session)).GroupBy(static voice => voice.Clip);
        if (started.FirstOrDefault(it => it.Count() > fingers) is { } doubled)
            throw new StepException($"The sound \"{doubled.Key.Name}\" starts twice in one frame");
        lastPlayingVoices = sounding;

        // Apart from music and ambience, only weapons have looping sounds.
        if (session is not { IsBattleMode: true } || session.LogicSpeed == FixedPoint.ZERO)
        {
            if (audibleVoices.Find(static voice => !voice.IsOneShot && voice.Source is { Loop: true, Group.Name: not ("Music" or "Ambience") }) is { } endlessLoop)
                throw new StepException($"The sound \"{endlessLoop.Clip.Name}\" still loops, although no battle is running");
        }

        // Ignores scheduled music that hasn't started yet: its position is 0.
        var music = audibleVoices.FindAll(static voice => voice.Source.Group?.Name == "Music" && voice.PositionSeconds > 0);
        musicOverlapSeconds = music.Count > 1 ? musicOverlapSeconds + seconds : 0;
        if (musicOverlapSeconds > LongestCrossfade)
            throw new StepException($"The music \"{music[0].Clip.Name}\" is still playing during \"{music[1].Clip.Name}\"");
    }

    /// <summary>
    /// Whether the sound may start several times in one frame. In a battle, all effects and voices may, because many units act at the same time.
    /// </summary>
    private static bool MayRepeat(Voice voice, GameLogicComponent? session)
        => RepeatableSounds.Contains(voice.Clip.Name) || session?.Field?.BattlePlayer != null && voice.Source.Group?.Name is "Effects" or "Voices";
}
