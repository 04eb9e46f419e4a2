using Tovari.Engine;

namespace Tovari.Content;

/// <summary>A tone of a sound, or several similar ones. Times are in seconds, pitches in Hz.</summary>
[TemplateRecord]
public sealed class SoundTone
{
    private const int MostGrains = 200;

    /// <summary>Samples between two adjustments of the filter.</summary>
    private const int Step = 16;

    public Timbre Wave { get; set; }

    public float Start { get; set; }

    public float Length { get; set; } = 0.2f;

    /// <summary>Time until the tone reaches its volume.</summary>
    public float Attack { get; set; } = 0.001f;

    /// <summary>The pitch at the start; 0 for the natural pitch of the instrument.</summary>
    public float Pitch { get; set; } = 440;

    /// <summary>The pitch at the end of the tone; 0 for a constant pitch.</summary>
    public float EndPitch { get; set; }

    public float Volume { get; set; } = 1;

    /// <summary>How hard the instrument is struck or blown, up to 1. Lower values sound softer and darker.</summary>
    public float Force { get; set; } = 1;

    /// <summary>Time that the instrument sounds beyond the length; negative for its natural duration.</summary>
    public float Ring { get; set; } = -1;

    /// <summary>From -1 (left) to 1 (right).</summary>
    public float Place { get; set; }

    /// <summary>The letters that a voice speaks: a e i o u, h y w n and s t k.</summary>
    public string Says { get; set; } = "a";

    /// <summary>The pitches that the filter lets through: all, those below or above the cutoff, or those near it.</summary>
    public Passing Pass { get; set; }

    public float Cutoff { get; set; } = 1000;

    /// <summary>The cutoff at the end of the tone; 0 for a constant one.</summary>
    public float EndCutoff { get; set; }

    /// <summary>Resonance of the filter: 0.7 is flat, more whistles at the cutoff.</summary>
    public float Sharpness { get; set; } = 0.7f;

    /// <summary>The number of similar tones, distributed over the time <see cref="Over"/>, for sounds such as coins, grain or rubble.</summary>
    public int Grains { get; set; } = 1;

    public float Over { get; set; }

    /// <summary>1 distributes the tones evenly. With higher values, most of them come early.</summary>
    public float Rush { get; set; } = 1.5f;

    /// <summary>The greatest random deviation in pitch, in octaves.</summary>
    public float Stray { get; set; }

    public string? FindMistake(float longest)
    {
        if (this is not { Start: >= 0, Length: > 0, Attack: >= 0, Pitch: >= 0, EndPitch: >= 0, Over: >= 0 } || Start + Length + Over > longest)
            return $"A tone needs a length above 0, can't have negative times or pitches, and must end within {longest} seconds";
        if (Grains is < 1 or > MostGrains)
            return $"Grains go from 1 to {MostGrains}";
        return HumanVoice.CanSay(Says) ? null : $"The voice can't say {Says}. The valid letters are a e i o u, h y w n and s t k.";
    }

    internal IEnumerable<(float[] Sound, float Start, float Place)> Play(Random chance)
    {
        var instrument = Instruments.Of(Wave);
        var pitch = Pitch > 0 ? Pitch : instrument.OwnPitch;
        for (var grain = 0; grain < Grains; grain++)
        {
            var late = Grains == 1 ? 0 : Over * MathF.Pow((grain + chance.NextSingle()) / Grains, Rush);
            var stray = MathF.Pow(2, Stray * (2 * chance.NextSingle() - 1));
            var force = Grains == 1 ? Force : Force * (0.5f + 0.5f * chance.NextSingle());
            var sound = instrument.Play(new Note(pitch * stray, Length, force) { To = EndPitch * stray, Ring = Ring, Says = Says }, chance).ToArray();
            Shape(sound, stray);
            yield return (sound, Start + late, Grains == 1 ? Place : Math.Clamp(Place + chance.NextSingle() - 0.5f, -1, 1));
        }
    }

    private void Shape(float[] sound, float stray)
    {
        var filter = new Filter(Cutoff);
        var attack = Attack * Recording.Rate + 1;
        for (var i = 0; i < sound.Length; i++)
        {
            if (Pass != Passing.All && i % Step == 0)
            {
                var way = Math.Min(i / (Length * Recording.Rate), 1);
                filter.Tune((EndCutoff > 0 ? Cutoff * MathF.Pow(EndCutoff / Cutoff, way) : Cutoff) * stray, Sharpness);
            }
            sound[i] = filter.Pass(sound[i], Pass) * Math.Min(i / attack, 1) * Volume;
        }
    }
}
