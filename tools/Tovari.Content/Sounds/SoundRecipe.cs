using Tovari.Engine;

namespace Tovari.Content;

/// <summary>What a `.sound` file may tell.</summary>
public interface ISoundRecipe
{
    float Volume { get; }

    /// <summary>What is wrong with it; null for nothing.</summary>
    string? FindMistake();

    /// <summary>A WAV file.</summary>
    byte[] ToWave();
}

/// <summary>A short sound, told as the tones that it is made of.</summary>
[TemplateRecord]
public sealed class SoundRecipe : ISoundRecipe
{
    private const int Rate = 44100;

    /// <summary>Seconds; a slip in a number must not fill the disk.</summary>
    private const float Longest = 60;

    /// <summary>That of the loudest moment, up to 1.</summary>
    public float Volume { get; set; } = 0.5f;

    public List<SoundTone> Tones { get; set; } = [];

    public string? FindMistake() =>
        Tones.Count > 0
        && Tones.TrueForAll(t => t is { Start: >= 0, Length: > 0, Attack: >= 0, Pitch: > 0, EndPitch: >= 0 } && t.Start + t.Length <= Longest)
            ? null
            : $"Tones need a pitch and a length, and end within {Longest} seconds";

    public byte[] ToWave()
    {
        var samples = new float[(int)(Tones.Max(t => t.Start + t.Length) * Rate) + 1];
        foreach (var tone in Tones)
            tone.AddTo(samples, Rate);
        return WaveFile.Write(samples, Rate, Volume);
    }
}
