namespace Tovari.Content;

/// <summary>The instrument or waveform of a tone. <see cref="Instruments"/> defines how each one sounds.</summary>
public enum Timbre
{
    Sine,
    Triangle,
    Square,
    Noise,

    /// <summary>A zither of silk strings.</summary>
    Pluck,

    /// <summary>A short-necked lute, struck with a plectrum.</summary>
    Lute,

    /// <summary>The thick strings of a large lute.</summary>
    Bass,

    /// <summary>A flute of bamboo.</summary>
    Flute,

    /// <summary>A bowed instrument with two strings over a small drum.</summary>
    Fiddle,

    /// <summary>A group of bowed instruments.</summary>
    Strings,

    /// <summary>Three brass horns that play together.</summary>
    Horn,

    /// <summary>A mouth organ, which plays without vibrato.</summary>
    Reeds,
    Choir,

    /// <summary>A drum as large as a man.</summary>
    BigDrum,
    Drum,

    /// <summary>A small, tight drum that is played with sticks.</summary>
    SmallDrum,

    /// <summary>A drum that is struck with the hand, and whose pitch rises after the stroke.</summary>
    HandDrum,

    /// <summary>A struck piece of wood.</summary>
    Wood,
    Clapper,

    /// <summary>Wooden bars for melodies.</summary>
    Bars,

    /// <summary>A small, clear chime for melodies.</summary>
    Chime,

    /// <summary>The bell of a temple.</summary>
    Bell,
    Gong,
    Cymbal,
    Shaker,

    /// <summary>A struck piece of steel.</summary>
    Steel,

    /// <summary>A single person who shouts.</summary>
    Voice,

    /// <summary>A small person who shouts.</summary>
    SmallVoice,

    /// <summary>A whole troop that shouts.</summary>
    Crowd,
}
