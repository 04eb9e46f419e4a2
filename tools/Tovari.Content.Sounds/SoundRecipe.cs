using Tovari.Engine;

namespace Tovari.Content;

/// <summary>The contents of a ".sound" file.</summary>
public interface ISoundRecipe
{
    /// <summary>The volume of the loudest moment, up to 1.</summary>
    float Volume { get; }

    /// <summary>Returns a description of the first mistake, or null.</summary>
    string? FindMistake();

    /// <summary>Renders the sound. Several recordings are variants, which the game plays in turn. All have the same length.</summary>
    IReadOnlyList<Recording> Play();
}

/// <summary>A short sound that consists of tones.</summary>
[TemplateRecord]
public sealed class SoundRecipe : ISoundRecipe
{
    /// <summary>The maximum length in seconds. Limits the size of the file if a number is mistyped.</summary>
    private const float Longest = 60;

    private const int MostTakes = 8;

    /// <summary>How much louder a peak may be than the loudest tenth of a second.</summary>
    private const float Punch = 4.5f;

    public float Volume { get; set; } = 0.5f;

    /// <summary>The name of a sound in the same folder whose tones are used.</summary>
    public string Like { get; set; } = "";

    /// <summary>The speed of the whole sound, which also changes its pitch.</summary>
    public float Pace { get; set; } = 1;

    /// <summary>Length of the loop in seconds; 0 for a sound that is played once.</summary>
    public float Round { get; set; }

    /// <summary>The number of variants. Frequent sounds need several, because repetitions of the same one are tiring.</summary>
    public int Takes { get; set; } = 1;

    /// <summary>The volume of the reverberation.</summary>
    public float Room { get; set; }

    /// <summary>Duration of the reverberation, in seconds.</summary>
    public float Hall { get; set; } = 0.8f;

    /// <summary>Whether the sound is stereo. This doubles the size of the file, so it is only for important moments.</summary>
    public bool Wide { get; set; }

    public List<SoundTone> Tones { get; set; } = [];

    /// <summary>Copies everything except volume and pace.</summary>
    internal void TakeFrom(SoundRecipe other)
        => (Tones, Takes, Room, Hall, Wide, Round) = (other.Tones, other.Takes, other.Room, other.Hall, other.Wide, other.Round);

    public string? FindMistake()
    {
        if (Tones.Count == 0)
            return "A sound needs at least one tone";
        if (Takes is < 1 or > MostTakes)
            return $"Takes go from 1 to {MostTakes}";
        if (Pace is not (>= 0.25f and <= 4) || Round is not (>= 0 and <= Longest))
            return $"The pace goes from 0.25 to 4, and a round takes up to {Longest} seconds";
        return Tones.Select(static tone => tone.FindMistake(Longest)).FirstOrDefault(static mistake => mistake != null);
    }

    public IReadOnlyList<Recording> Play()
    {
        var takes = Enumerable.Range(1, Takes).Select(take => new Random(take)).Select(chance => Tones.SelectMany(tone => tone.Play(chance)).ToList()).ToList();
        var end = takes.Max(static tones => tones.Max(static tone => tone.Start + (float)tone.Sound.Length / Recording.Rate));
        if (Round > 0 || Room == 0)
            return takes.ConvertAll(tones => Mix(tones, Round > 0 ? Round : end));
        var mixed = takes.ConvertAll(tones => Mix(tones, end + Hall));
        var heard = mixed.Max(static take => take.FindEnd());
        return mixed.ConvertAll(take => take.CutOff(heard));
    }

    private Recording Mix(List<(float[] Sound, float Start, float Place)> tones, float length)
    {
        var near = new Recording(length, Round > 0, Wide ? 2 : 1);
        foreach (var (sound, start, place) in tones)
            near.Add(sound, start, 1, place);
        if (Room > 0)
            near.Add(Content.Room.Answer(near.Copy(), Hall), Room);
        near.Soften(Punch);
        return Pace == 1 ? near : near.Faster(Pace);
    }
}
