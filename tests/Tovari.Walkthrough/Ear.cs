using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>Notices in each frame what no picture shows.</summary>
internal sealed class Ear(World world)
{
    /// <summary>In seconds.</summary>
    private const float LongestCrossfade = 1;

    /// <summary>
    /// Soldiers and houses fall, works are done, stars and cards are won together. How many of them are heard, the tables of sounds say.
    /// </summary>
    private static readonly string[] Shared = ["built", "card", "crash_stone", "crash_wood", "energy", "fall", "star"];

    private readonly AudioMixer mixer = world.Module<Sound>().Mixer;
    private List<Voice> known = [];
    private float overlap;

    /// <param name="seconds">Since the last frame.</param>
    public void Listen(float seconds)
    {
        var sounding = mixer.FindSounding();
        var heard = sounding.FindAll(static voice => voice.Source.Gain > 0);
        var session = GameEnvironment.GetGameLogicComponent();
        // Two of them can press two buttons at once.
        var fingers = Math.Max(1, Input.Touches.Count(static it => it.Phase is TouchPhase.Began or TouchPhase.Ended));
        var begun = heard.Except(known).Where(voice => voice.IsOneShot && !IsShared(voice, session)).GroupBy(static voice => voice.Clip);
        if (begun.FirstOrDefault(it => it.Count() > fingers) is { } twice)
            throw new StepException($"The sound \"{twice.Key.Name}\" begins twice in one frame");
        known = sounding;

        // Only weapons have loops.
        if (session is not { IsBattleMode: true } || session.LogicSpeed == FixedPoint.ZERO)
        {
            if (heard.Find(static voice => !voice.IsOneShot && voice.Source is { Loop: true, Group.Name: not ("Music" or "Ambience") }) is { } left)
                throw new StepException($"The sound \"{left.Clip.Name}\" goes on, but no battle does");
        }

        // One that is to follow another has only been planned.
        var music = heard.FindAll(static voice => voice.Source.Group?.Name == "Music" && voice.Seconds > 0);
        overlap = music.Count > 1 ? overlap + seconds : 0;
        if (overlap > LongestCrossfade)
            throw new StepException($"The music \"{music[0].Clip.Name}\" plays on under \"{music[1].Clip.Name}\"");
    }

    /// <summary>On the field of a battle, many do the same at once.</summary>
    private static bool IsShared(Voice voice, GameLogicComponent? session)
        => Shared.Contains(voice.Clip.Name) || session?.Field?.BattlePlayer != null && voice.Source.Group?.Name is "Effects" or "Voices";
}
