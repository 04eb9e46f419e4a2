using Tovari.Engine;

namespace Tovari.Content;

/// <summary>One tone of a sound, or a handful of them. Times are seconds, pitches are waves a second.</summary>
[TemplateRecord]
public sealed class SoundTone
{
    private const int MostGrains = 200;

    /// <summary>Samples between two turns at the filter.</summary>
    private const int Step = 16;

    public SoundWave Wave { get; set; }

    public float Start { get; set; }

    public float Length { get; set; } = 0.2f;

    /// <summary>Seconds until it is there.</summary>
    public float Attack { get; set; } = 0.001f;

    /// <summary>0 is the instrument's own.</summary>
    public float Pitch { get; set; } = 440;

    /// <summary>The pitch that it glides to; 0 keeps it.</summary>
    public float EndPitch { get; set; }

    public float Volume { get; set; } = 1;

    /// <summary>How hard it is struck or blown, up to 1: less is softer and darker.</summary>
    public float Force { get; set; } = 1;

    /// <summary>Seconds that an instrument sounds on beyond the length; below 0 as long as it does.</summary>
    public float Ring { get; set; } = -1;

    /// <summary>-1 is left, 1 is right.</summary>
    public float Place { get; set; }

    /// <summary>What a voice says: letters a e i o u, h y w n and s t k.</summary>
    public string Says { get; set; } = "a";

    /// <summary>Lets through only what is lower or higher than the cutoff, or near it.</summary>
    public Passing Pass { get; set; }

    public float Cutoff { get; set; } = 1000;

    /// <summary>Where the cutoff has moved in the end; 0 keeps it.</summary>
    public float EndCutoff { get; set; }

    /// <summary>0.7 is even; more whistles at the cutoff.</summary>
    public float Sharpness { get; set; } = 0.7f;

    /// <summary>So many tones like this one, strewn over some seconds: coins, grain, rubble.</summary>
    public int Grains { get; set; } = 1;

    public float Over { get; set; }

    /// <summary>1 strews them evenly; with more of it most come first, and the last ones alone.</summary>
    public float Rush { get; set; } = 1.5f;

    /// <summary>The part of its pitch by which each strays.</summary>
    public float Stray { get; set; }

    public string? FindMistake(float longest)
    {
        if (this is not { Start: >= 0, Length: > 0, Attack: >= 0, Pitch: >= 0, EndPitch: >= 0, Over: >= 0 } || Start + Length + Over > longest)
            return $"Tones need a pitch and a length, and end within {longest} seconds";
        if (Grains is < 1 or > MostGrains)
            return $"Grains go from 1 to {MostGrains}";
        return HumanVoice.CanSay(Says) ? null : $"Nobody can say {Says}: there are a e i o u, h y w n and s t k";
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
