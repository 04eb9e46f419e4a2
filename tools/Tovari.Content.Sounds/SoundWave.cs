namespace Tovari.Content;

/// <summary>What makes a tone. <see cref="Instruments"/> tells how each is built.</summary>
public enum SoundWave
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

    /// <summary>Breath in bamboo.</summary>
    Flute,

    /// <summary>Two strings on a small drum, bowed.</summary>
    Fiddle,

    /// <summary>Many bows.</summary>
    Strings,

    /// <summary>Low brass.</summary>
    Horn,

    /// <summary>A bundle of reeds that breathes all the time.</summary>
    Reeds,
    Choir,

    /// <summary>As large as a man, and felt more than heard.</summary>
    BigDrum,
    Drum,

    /// <summary>A small tight one for sticks.</summary>
    SmallDrum,

    /// <summary>Struck with the hand; its cords pull the pitch up.</summary>
    HandDrum,
    Wood,
    Clapper,

    /// <summary>Wooden bars for tunes.</summary>
    Bars,

    /// <summary>Small and clear, for tunes.</summary>
    Chime,

    /// <summary>That of a temple.</summary>
    Bell,
    Gong,
    Cymbal,
    Shaker,
    Steel,

    /// <summary>One who shouts.</summary>
    Voice,

    /// <summary>Somebody small.</summary>
    SmallVoice,

    /// <summary>A whole troop.</summary>
    Crowd,
}
