namespace Tovari;

/// <summary>The purpose of a sound. It determines the sound's group in the mixer and when the sound is stopped.</summary>
public enum AudioSourceType
{
    BASE_BGM,
    BASE_AMBIENCE,
    BASE_SE,
    BASE_VOICE,
    PERFORMANCE_SE,
    PERFORMANCE_VOICE,
    PERFORMANCE_JINGLE,
    PERFORMANCE_CUTIN,
    SYSTEM_SE,
    REINFORCE_BASE_SE,
    REINFORCE_ADD_SE01,
    REINFORCE_ADD_SE02,
    REINFORCE_ADD_SE03,
    BASE_LOOP_SE,
    SYSTEM_VOICE,
    PERFORMANCE_EVENTJINGLE,
}

/// <summary>The second channel plays the loops of music and ambient sounds. The first one plays everything else, such as their intros.</summary>
public enum AudioSourceMultiType
{
    PRIMARY,
    SECONDARY,
}

public record AudioSourceInfo(AudioSourceType Type, string MixerGroup, float Volume)
{
    public static AudioSourceInfo Read(CSVReader.CSVLine line)
    {
        line.GetFloat("Volume", out var volume);
        return new(Enum.Parse<AudioSourceType>(line.GetString("AudioSource")), line.GetString("AudioMixerGroup"), volume);
    }
}
