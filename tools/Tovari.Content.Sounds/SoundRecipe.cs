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
    IReadOnlyList<Recording> Render();
}

/// <summary>An effect, voice or ambient sound that consists of tones.</summary>
[TemplateRecord]
public sealed class SoundRecipe : ISoundRecipe
{
    /// <summary>The maximum length of a loop, and the latest end of a tone, in seconds.</summary>
    private const float MaxLength = 60;

    private const int MaxVariants = 8;

    /// <summary>The highest amplitude, as a multiple of <see cref="Recording.Loudness"/>.</summary>
    private const float PeakHeadroom = 4.5f;

    public float Volume { get; set; } = 0.5f;

    /// <summary>The name of a sound in the same folder, whose tones this sound uses; empty if it has its own.</summary>
    public string BasedOn { get; set; } = "";

    /// <summary>The speed of the whole sound, which also changes its pitch. The times in the recipe are those at speed 1.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Length of the loop in seconds; 0 for a sound that is played once.</summary>
    public float LoopLength { get; set; }

    /// <summary>The number of variants. Frequent sounds need several, because repetitions of the same one are tiring.</summary>
    public int Variants { get; set; } = 1;

    /// <summary>The volume of the reverberation.</summary>
    public float Reverb { get; set; }

    /// <summary>Duration of the reverberation, in seconds.</summary>
    public float ReverbTime { get; set; } = 0.8f;

    public bool IsStereo { get; set; }

    public List<SoundTone> Tones { get; set; } = [];

    /// <summary>Copies the tones and all settings of the other sound except volume and speed.</summary>
    internal void CopyTonesFrom(SoundRecipe other)
        => (Tones, Variants, Reverb, ReverbTime, IsStereo, LoopLength) = (other.Tones, other.Variants, other.Reverb, other.ReverbTime, other.IsStereo, other.LoopLength);

    public string? FindMistake()
    {
        if (Tones.Count == 0)
            return "A sound needs at least one tone";
        if (Variants is < 1 or > MaxVariants)
            return $"The number of variants must be from 1 to {MaxVariants}";
        if (Speed is not (>= 0.25f and <= 4) || LoopLength is not (>= 0 and <= MaxLength))
            return $"The speed must be from 0.25 to 4, and the length of a loop at most {MaxLength} seconds";
        return Tones.Select(static tone => tone.FindMistake(MaxLength)).FirstOrDefault(static mistake => mistake != null);
    }

    public IReadOnlyList<Recording> Render()
    {
        var variants = Enumerable.Range(1, Variants).Select(variant => new Random(variant)).Select(random => Tones.SelectMany(tone => tone.Render(random)).ToList()).ToList();
        var end = variants.Max(static tones => tones.Max(static tone => tone.Start + (float)tone.Sound.Length / Recording.Rate));
        if (LoopLength > 0 || Reverb == 0)
            return variants.ConvertAll(tones => Mix(tones, LoopLength > 0 ? LoopLength : end));
        var mixed = variants.ConvertAll(tones => Mix(tones, end + ReverbTime));
        var audibleLength = mixed.Max(static variant => variant.FindAudibleEnd());
        return mixed.ConvertAll(variant => variant.Trim(audibleLength));
    }

    private Recording Mix(List<(float[] Sound, float Start, float Pan)> tones, float length)
    {
        var recording = new Recording(length, LoopLength > 0, IsStereo ? 2 : 1);
        foreach (var (sound, start, pan) in tones)
            recording.Add(sound, start, 1, pan);
        if (Reverb > 0)
            recording.Add(Content.Reverberation.ReplaceByReverberation(recording.Copy(), ReverbTime), Reverb);
        recording.CompressPeaks(PeakHeadroom);
        return Speed == 1 ? recording : recording.WithSpeed(Speed);
    }
}
