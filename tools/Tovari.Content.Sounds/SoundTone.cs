using Tovari.Engine;

namespace Tovari.Content;

/// <summary>A tone of a sound, or several similar ones. Times are in seconds, pitches in Hz.</summary>
[TemplateRecord]
public sealed class SoundTone
{
    private const int MaxCount = 200;

    /// <summary>Samples between two adjustments of the filter.</summary>
    private const int Step = 16;

    public Timbre Instrument { get; set; }

    public float Start { get; set; }

    public float Length { get; set; } = 0.2f;

    /// <summary>Time until the tone reaches its volume.</summary>
    public float Attack { get; set; } = 0.001f;

    /// <summary>The pitch at the start; 0 for the natural pitch of the instrument.</summary>
    public float Pitch { get; set; } = 440;

    /// <summary>The pitch at the end of the tone; 0 for a constant pitch. Plucked strings and percussion ignore it.</summary>
    public float EndPitch { get; set; }

    public float Volume { get; set; } = 1;

    /// <summary>How hard the instrument is struck or blown, up to 1. Lower values sound softer, and darker with most instruments.</summary>
    public float Force { get; set; } = 1;

    /// <summary>Maximum time the instrument sounds beyond the length; negative for its natural duration. Waveforms and voices ignore it.</summary>
    public float Decay { get; set; } = -1;

    /// <summary>From -1 (left) to 1 (right).</summary>
    public float Pan { get; set; }

    /// <summary>The letters that a voice speaks: a e i o u, h y w n and s t k.</summary>
    public string Letters { get; set; } = "a";

    /// <summary>The pitches that the filter lets through: all, those below or above the cutoff, or those near it.</summary>
    public FilterType Filter { get; set; }

    public float Cutoff { get; set; } = 1000;

    /// <summary>The cutoff at the end of the tone; 0 for a constant one.</summary>
    public float EndCutoff { get; set; }

    /// <summary>0.7 is neutral. Higher values emphasize the pitches near the cutoff, up to a whistle.</summary>
    public float Resonance { get; set; } = 0.7f;

    /// <summary>The number of similar tones, distributed over the time <see cref="Within"/>, for sounds such as coins, grain or rubble.</summary>
    public int Count { get; set; } = 1;

    /// <summary>Time during which the <see cref="Count"/> tones start.</summary>
    public float Within { get; set; }

    /// <summary>1 distributes the tones evenly. With higher values, most of them come early.</summary>
    public float Skew { get; set; } = 1.5f;

    /// <summary>The greatest random deviation in pitch, in octaves.</summary>
    public float PitchVariation { get; set; }

    /// <summary>How often the tones are played, for rhythms such as steps.</summary>
    public int Beats { get; set; } = 1;

    /// <summary>Time from one beat to the next.</summary>
    public float Interval { get; set; }

    public string? FindMistake(float maxLength)
    {
        if (this is not { Start: >= 0, Length: > 0, Attack: >= 0, Pitch: >= 0, EndPitch: >= 0, Within: >= 0, Interval: >= 0 }
            || Start + Length + Within + (Beats - 1) * Interval > maxLength)
            return $"A tone needs a length above 0, can't have negative times or pitches, and must end within {maxLength} seconds";
        if (Count is < 1 or > MaxCount || Beats is < 1 or > MaxCount)
            return $"The count and the number of beats must be from 1 to {MaxCount}";
        return HumanVoice.IsPronounceable(Letters) ? null : $"The voice can't say {Letters}. The valid letters are a e i o u, h y w n and s t k.";
    }

    internal IEnumerable<(float[] Sound, float Start, float Pan)> Render(Random random)
        => Enumerable.Range(0, Beats).SelectMany(beat => RenderBeat(Start + beat * Interval, random));

    private IEnumerable<(float[] Sound, float Start, float Pan)> RenderBeat(float start, Random random)
    {
        var instrument = Instruments.Get(Instrument);
        var pitch = Pitch > 0 ? Pitch : instrument.DefaultPitch;
        for (var grain = 0; grain < Count; grain++)
        {
            var delay = Count == 1 ? 0 : Within * MathF.Pow((grain + random.NextSingle()) / Count, Skew);
            var pitchFactor = MathF.Pow(2, PitchVariation * (2 * random.NextSingle() - 1));
            var force = Count == 1 ? Force : Force * (0.5f + 0.5f * random.NextSingle());
            var sound = instrument.Render(new Note(pitch * pitchFactor, Length, force) { EndPitch = EndPitch * pitchFactor, ReleaseTime = Decay, Letters = Letters }, random).ToArray();
            ApplyFilterAndVolume(sound, pitchFactor);
            yield return (sound, start + delay, Count == 1 ? Pan : Math.Clamp(Pan + random.NextSingle() - 0.5f, -1, 1));
        }
    }

    private void ApplyFilterAndVolume(float[] sound, float pitchFactor)
    {
        var filter = new Filter(Cutoff);
        // At least 1, because the loop divides by this number.
        var attackSamples = Attack * Recording.Rate + 1;
        for (var i = 0; i < sound.Length; i++)
        {
            if (Filter != FilterType.All && i % Step == 0)
            {
                var progress = Math.Min(i / (Length * Recording.Rate), 1);
                filter.Tune((EndCutoff > 0 ? Cutoff * MathF.Pow(EndCutoff / Cutoff, progress) : Cutoff) * pitchFactor, Resonance);
            }
            sound[i] = filter.Apply(sound[i], Filter) * Math.Min(i / attackSamples, 1) * Volume;
        }
    }
}
