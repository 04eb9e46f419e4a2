namespace Tovari.Content;

/// <summary>
/// Synthesizes shouts. The mouth, whose shape depends on the letter, filters the
/// sound of the throat. The letters are a e i o u, h y w n and s t k.
/// </summary>
internal sealed class HumanVoice : IInstrument
{
    /// <summary>Samples between two updates of the mouth's shape and the volumes.</summary>
    private const int Step = 32;

    /// <summary>Placeholder for the mouth shape of the next vowel, or of 'a' if no vowel follows.</summary>
    private const char ShapeOfNextVowel = ' ';

    /// <summary>How fast the mouth changes its shape: a time constant in seconds.</summary>
    private const float MouthTimeConstant = 0.022f;

    /// <summary>The resonances (formants) of the mouth for each vowel, in Hz, and the volume of the throat.</summary>
    private static readonly Dictionary<char, (float[] Pitches, float Buzz)> vowelShapes = new()
    {
        ['a'] = ([760, 1180, 2600], 1),
        ['e'] = ([480, 1850, 2550], 0.85f),
        ['i'] = ([290, 2250, 3000], 0.5f),
        ['o'] = ([480, 860, 2450], 0.85f),
        ['u'] = ([320, 950, 2300], 0.55f),
    };

    /// <summary>
    /// For each consonant: the vowel with the same shape of the mouth, the duration relative to a vowel, and the volumes of throat, breath and hiss.
    /// </summary>
    private static readonly Dictionary<char, Letter> consonants = new()
    {
        ['y'] = new('i', 0.3f, 0.45f, 0, 0),
        ['w'] = new('u', 0.3f, 0.5f, 0, 0),
        ['n'] = new('u', 0.4f, 0.4f, 0, 0),
        ['h'] = new(ShapeOfNextVowel, 0.35f, 0.05f, 0.7f, 0.03f),
        ['s'] = new(ShapeOfNextVowel, 0.4f, 0, 0.05f, 0.3f),
        ['t'] = new(ShapeOfNextVowel, 0.12f, 0, 0.4f, 0.4f),
        ['k'] = new(ShapeOfNextVowel, 0.15f, 0, 0.7f, 0.15f),
    };

    /// <summary>
    /// The volumes of the resonances. Their signs alternate, because two neighbouring resonances would otherwise cancel each other out at the
    /// frequencies between them.
    /// </summary>
    private static readonly float[] resonanceVolumes = [1, -0.7f, 0.4f];

    /// <summary>Factor for the frequencies of the resonances: 1 for a grown man, more for small characters.</summary>
    public float ResonanceFactor { get; init; } = 1;

    public int VoiceCount { get; init; } = 1;

    /// <summary>How rough the voice is, from 0 to 1.</summary>
    public float Roughness { get; init; } = 0.25f;

    public static bool IsPronounceable(string text) => text.Length > 0 && text.All(static letter => vowelShapes.ContainsKey(letter) || consonants.ContainsKey(letter));

    public Span<float> Render(Note note, Random random)
    {
        var sound = SampleBuffer.GetSilent((int)((note.Duration + 0.12f) * Recording.Rate));
        for (var voice = 0; voice < VoiceCount; voice++)
            AddVoice(note, sound, voice == 0 ? 0 : random.NextSingle(), random);
        return sound;
    }

    /// <param name="variation">From 0 to 1. A voice with a greater value is higher and starts later.</param>
    private void AddVoice(Note note, Span<float> sound, float variation, Random random)
    {
        var letters = ParseLetters(note.Letters).ToArray();
        var totalTime = letters.Sum(static letter => letter.RelativeDuration);
        var resonanceFactor = ResonanceFactor * (1 + 0.14f * (variation - 0.5f));
        var pitch = note.Pitch * (1 + 0.09f * (variation - 0.5f));
        var first = (int)(variation * 0.05f * Recording.Rate);
        var (shape, buzz, air, hiss) = (vowelShapes[letters[0].Shape].Pitches.ToArray(), 0f, 0f, 0f);
        var resonances = new Filter[3];
        var hissFilter = new Filter(4800, 1);
        var (phase, soft, pulseVolume, pitchWobble) = (0f, 0f, 1f, 0f);
        var move = 1 - MathF.Exp(-Step / (MouthTimeConstant * Recording.Rate));
        for (var i = 0; i + first < sound.Length; i++)
        {
            var t = (float)i / Recording.Rate;
            if (i % Step == 0)
            {
                var letter = FindLetter(letters, t / note.Duration * totalTime);
                for (var f = 0; f < 3; f++)
                {
                    shape[f] += (vowelShapes[letter.Shape].Pitches[f] - shape[f]) * move;
                    resonances[f].Tune(shape[f] * resonanceFactor, 5 + 2 * f);
                }
                buzz += (letter.Buzz - buzz) * move;
                air += (letter.Air - air) * Math.Min(move * 4, 1);
                hiss += (letter.Hiss - hiss) * Math.Min(move * 4, 1);
                pitchWobble += (random.NextSingle() - 0.5f - pitchWobble) * 0.08f;
            }
            // The pitch of a shout rises and then falls.
            var arch = 0.86f + 0.14f * MathF.Sin(MathF.PI * Math.Clamp(t / note.Duration * 0.9f + 0.1f, 0, 1));
            phase += pitch * note.GetPitchFactor(t) * arch * (1 + 0.08f * pitchWobble) / Recording.Rate;
            if (phase >= 1)
            {
                phase--;
                pulseVolume = 1 - Roughness * random.NextSingle();
            }
            var noise = random.NextSingle() * 2 - 1;
            soft += ((1 - 2 * phase) * pulseVolume - soft) * 0.35f;
            var source = soft * buzz + noise * (0.03f * buzz + air * 0.5f);
            var sample = hissFilter.ApplyBandPass(noise) * hiss;
            for (var f = 0; f < 3; f++)
                sample += resonances[f].ApplyBandPass(source) * resonanceVolumes[f];
            var end = Math.Clamp(1 - (t - note.Duration) / 0.1f, 0, 1);
            sound[i + first] += sample * Math.Min(t / 0.015f, 1) * end * end * note.Force / MathF.Sqrt(VoiceCount);
        }
    }

    private static IEnumerable<Letter> ParseLetters(string text)
    {
        for (var i = 0; i < text.Length; i++)
        {
            if (!consonants.TryGetValue(text[i], out var letter))
                yield return new Letter(text[i], 1, vowelShapes[text[i]].Buzz, 0, 0);
            else
                yield return letter.Shape == ShapeOfNextVowel ? letter with { Shape = text[i..].FirstOrDefault(vowelShapes.ContainsKey, 'a') } : letter;
        }
    }

    private static Letter FindLetter(Letter[] letters, float relativeTime)
    {
        foreach (var letter in letters)
        {
            relativeTime -= letter.RelativeDuration;
            if (relativeTime < 0)
                return letter;
        }
        return letters[^1];
    }

    /// <param name="Shape">The vowel with the same shape of the mouth, or <see cref="ShapeOfNextVowel"/>.</param>
    /// <param name="Buzz">Volume of the throat.</param>
    /// <param name="Air">Volume of the breath through the open mouth.</param>
    /// <param name="Hiss">Volume of the breath at the teeth.</param>
    private readonly record struct Letter(char Shape, float RelativeDuration, float Buzz, float Air, float Hiss);
}
