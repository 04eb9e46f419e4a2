/*
 * Maps each timbre to a ready-made instrument, so that a few kinds of synthesis, given different
 * numbers, cover plain waveforms, strings, winds, drums, bells and voices. A caller gets the
 * instrument for a timbre, puts pitch, duration and force into a `Note`, and passes it to `Render`
 * with a source of random numbers. The samples come back in the buffer of `SampleBuffer`, which
 * the instruments share per thread. They must therefore be mixed or copied before the next note is
 * rendered on that thread, even if another instrument plays it.
 */
namespace Tovari.Content;

/// <summary>
/// One instance per timbre serves all its notes, so whatever changes during a note has to live in
/// local variables of the rendering methods, as the phases and filters of `HumanVoice` and
/// `Percussion` do. State kept in a field of an instrument would leak from one note into the next.
/// </summary>
internal static class Instruments
{
    /// <summary>
    /// The strengths in `Percussion` are relative, because `Render` divides by the root of their
    /// summed squares. For `Timbre.Wood` that sum is 1 + 0.25 + 0.1225 for the modes plus 0.4 *
    /// 0.64 for the stick, about 1.63, which gives a scale of 0.6 / 1.28 = 0.47. Raising one
    /// strength thus makes the other parts quieter. Pitches of modes are factors: 1.59 in
    /// `Timbre.Drum` is 175 Hz for a note of 110 Hz. The triangle adds 0.25 to the phase to start
    /// at 0 like the sine, and peaks at phase 0.25. Assigning a key twice would silently keep only
    /// the later instrument.
    /// </summary>
    private static readonly Dictionary<Timbre, IInstrument> all = new()
    {
        [Timbre.Sine] = new PlainTone(static (phase, _) => MathF.Sin(phase * MathF.Tau)),
        [Timbre.Triangle] = new PlainTone(static (phase, _) => 1 - 4 * MathF.Abs((phase + 0.25f) % 1 - 0.5f)),
        [Timbre.Square] = new PlainTone(static (phase, _) => phase < 0.5f ? 1 : -1),
        [Timbre.Noise] = new PlainTone(static (_, random) => random.NextSingle() * 2 - 1),

        [Timbre.Pluck] = new PluckedString(),
        [Timbre.Lute] = new PluckedString { DecayTime = 1.6f, Damping = 0.22f, MaxFrequency = 9000, PluckNoise = 0.5f, Resonances = [260, 560, 1150] },
        // A string that is plucked at a fifth of its length lacks the fifth harmonic, which would often be outside the scale.
        [Timbre.Bass] = new PluckedString { DecayTime = 2.6f, Damping = 0.5f, PluckPosition = 0.2f, MaxFrequency = 500, PluckNoise = 0.1f, Resonances = [95, 180, 340] },

        [Timbre.Flute] = new SustainedTone { SoftOvertoneSlope = 3.4f, LoudOvertoneSlope = 1.9f, EvenHarmonicStrength = 0.8f, Attack = 0.07f, Release = 0.1f, VibratoDepth = 0.22f, VibratoSpeed = 4.9f, InitialPitchDrop = 0.5f, SlideTime = 0.025f, BreathVolume = 0.11f },
        [Timbre.Fiddle] = new SustainedTone
        {
            SoftOvertoneSlope = 1.5f, LoudOvertoneSlope = 0.9f, Resonances = [(520, 1, 0.5f), (1050, 0.9f, 0.45f), (2700, 0.7f, 0.5f)],
            Attack = 0.09f, Release = 0.12f, VibratoDepth = 0.32f, VibratoSpeed = 5.9f, InitialPitchDrop = 0.4f, SlideTime = 0.075f, BreathVolume = 0.012f,
        },
        [Timbre.Strings] = new SustainedTone
        {
            SoftOvertoneSlope = 1.9f, LoudOvertoneSlope = 1.15f, Resonances = [(300, 1, 0.8f), (900, 0.6f, 0.7f), (2200, 0.5f, 0.6f)],
            Attack = 0.16f, Release = 0.3f, VibratoDepth = 0.16f, InstrumentCount = 6, MaxDetuning = 0.13f, InitialPitchDrop = 0.1f, BreathVolume = 0.01f,
        },
        [Timbre.Horn] = new SustainedTone
        {
            SoftOvertoneSlope = 2.8f, LoudOvertoneSlope = 1.1f, Resonances = [(420, 1, 0.9f), (1250, 0.5f, 0.6f)],
            Attack = 0.07f, Release = 0.14f, VibratoDepth = 0.06f, InstrumentCount = 3, MaxDetuning = 0.07f, InitialPitchDrop = 0.6f, BreathVolume = 0.01f,
        },
        [Timbre.Reeds] = new SustainedTone { SoftOvertoneSlope = 1.5f, LoudOvertoneSlope = 1.1f, EvenHarmonicStrength = 0.45f, Attack = 0.3f, Release = 0.35f, VibratoDepth = 0, InstrumentCount = 2, MaxDetuning = 0.06f, InitialPitchDrop = 0, BreathVolume = 0.01f },
        [Timbre.Choir] = new SustainedTone
        {
            SoftOvertoneSlope = 1.7f, LoudOvertoneSlope = 1.3f, Resonances = [(620, 1, 0.45f), (1080, 0.6f, 0.35f), (2650, 0.25f, 0.4f)],
            Attack = 0.3f, Release = 0.45f, VibratoDepth = 0.2f, VibratoSpeed = 5.1f, InstrumentCount = 6, MaxDetuning = 0.16f, InitialPitchDrop = 0.25f, BreathVolume = 0.03f,
        },

        [Timbre.BigDrum] = new Percussion
        {
            DefaultPitch = 73, Modes = [(1, 1, 1.3f), (1.59f, 0.8f, 0.8f), (2.14f, 0.65f, 0.55f), (2.65f, 0.4f, 0.4f), (2.92f, 0.35f, 0.3f), (3.6f, 0.25f, 0.2f), (4.5f, 0.15f, 0.14f)],
            StrikePitchRise = 7, PitchSettleTime = 0.035f, StickNoise = (2.2f, 1100, 0.045f), Rattle = (0.4f, 300, 0.3f),
        },
        [Timbre.Drum] = new Percussion
        {
            DefaultPitch = 110, Modes = [(1, 1, 0.6f), (1.59f, 0.55f, 0.32f), (2.3f, 0.35f, 0.2f), (3.1f, 0.2f, 0.13f)],
            StrikePitchRise = 4, PitchSettleTime = 0.02f, StickNoise = (1.2f, 1700, 0.035f), Rattle = (0.15f, 600, 0.12f),
        },
        [Timbre.SmallDrum] = new Percussion
        {
            DefaultPitch = 330, Modes = [(1, 0.8f, 0.14f), (1.61f, 0.6f, 0.1f), (2.4f, 0.5f, 0.07f)], StrikePitchRise = 1.5f, StickNoise = (1.6f, 3400, 0.025f), Rattle = (0.35f, 2600, 0.07f),
        },
        [Timbre.HandDrum] = new Percussion
        {
            DefaultPitch = 220, Modes = [(1, 1, 0.38f), (2.02f, 0.3f, 0.16f), (3.1f, 0.15f, 0.09f)], StrikePitchRise = -3.5f, PitchSettleTime = 0.045f, StickNoise = (0.7f, 1400, 0.03f),
        },
        [Timbre.Wood] = new Percussion { DefaultPitch = 784, Modes = [(1, 1, 0.1f), (1.5f, 0.5f, 0.07f), (2.76f, 0.35f, 0.04f)], StickNoise = (0.8f, 2400, 0.012f) },
        [Timbre.Clapper] = new Percussion { DefaultPitch = 1568, Modes = [(1, 1, 0.14f), (1.52f, 0.7f, 0.1f), (2.71f, 0.5f, 0.06f)], StickNoise = (1.2f, 4200, 0.015f) },
        [Timbre.Bars] = new Percussion { Modes = [(1, 1, 0.7f), (4, 0.28f, 0.22f), (9.6f, 0.1f, 0.08f)], StickNoise = (0.3f, 1500, 0.02f) },
        [Timbre.Chime] = new Percussion { Modes = [(1, 1, 2.2f), (2.76f, 0.35f, 0.9f), (5.4f, 0.2f, 0.35f), (8.93f, 0.08f, 0.15f)], BeatDetuning = 0.0012f, StickNoise = (0.12f, 5200, 0.01f) },
        [Timbre.Bell] = new Percussion
        {
            Modes = [(0.5f, 0.6f, 5), (1, 1, 4), (1.5f, 0.3f, 2.4f), (2, 0.6f, 2.4f), (3, 0.35f, 1.4f), (4.2f, 0.2f, 0.8f), (5.4f, 0.12f, 0.5f)],
            BeatDetuning = 0.004f, ModeAttackFactor = 0.003f, StickNoise = (0.2f, 1800, 0.03f),
        },
        [Timbre.Gong] = new Percussion
        {
            DefaultPitch = 98, Modes = [(1, 1, 5), (1.5f, 0.5f, 4), (2.01f, 0.7f, 3.6f), (2.7f, 0.4f, 3), (3.37f, 0.4f, 2.6f), (4.1f, 0.35f, 2.2f), (5.3f, 0.3f, 1.8f), (6.8f, 0.3f, 1.6f), (8.4f, 0.3f, 1.4f), (10.7f, 0.25f, 1.2f), (13.6f, 0.2f, 1), (17.1f, 0.14f, 0.8f)],
            BeatDetuning = 0.006f, ModeAttackFactor = 0.025f, StrikePitchRise = -0.4f, PitchSettleTime = 0.4f, StickNoise = (0.25f, 500, 0.06f), Rattle = (0.05f, 3500, 1.6f),
        },
        [Timbre.Cymbal] = new Percussion
        {
            DefaultPitch = 520, Modes = [(1, 0.12f, 1), (2.41f, 0.2f, 0.9f), (3.93f, 0.2f, 0.8f), (5.27f, 0.2f, 0.7f), (7.13f, 0.2f, 0.6f), (9.7f, 0.2f, 0.5f)],
            BeatDetuning = 0.013f, StickNoise = (0.6f, 6000, 0.03f), Rattle = (1, 7500, 1),
        },
        [Timbre.Shaker] = new Percussion { DefaultPitch = 5000, Modes = [(1, 0.02f, 0.03f)], Rattle = (1.4f, 6800, 0.07f) },
        [Timbre.Steel] = new Percussion
        {
            DefaultPitch = 1400, Modes = [(1, 0.5f, 0.35f), (1.47f, 0.5f, 0.5f), (2.09f, 0.7f, 0.4f), (2.56f, 0.5f, 0.3f), (3.39f, 0.6f, 0.25f), (4.9f, 0.4f, 0.16f), (6.2f, 0.3f, 0.1f)],
            BeatDetuning = 0.009f, StickNoise = (1.2f, 5200, 0.02f),
        },

        [Timbre.Voice] = new HumanVoice(),
        [Timbre.SmallVoice] = new HumanVoice { ResonanceFactor = 1.28f, Roughness = 0.1f },
        [Timbre.Crowd] = new HumanVoice { VoiceCount = 7 },
    };

    /// <summary>
    /// Throws a `KeyNotFoundException` for a timbre without an entry, as there is no fallback: a
    /// new timbre needs its instrument in the dictionary before a note can use it. The result is
    /// typed as the interface, which also makes `DefaultPitch` available for instruments that don't
    /// declare it: `Timbre.Drum` gives its own 110 Hz, `Timbre.Lute` the 261.6 Hz of the interface.
    /// `Percussion` and `PluckedString` render with the pitch in the note and don't fill in the
    /// default themselves, so the caller has to put it there.
    /// </summary>
    public static IInstrument Get(Timbre timbre) => all[timbre];
}
