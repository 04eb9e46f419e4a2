namespace Tovari;

/// <summary>Distinguishes the first use of a skill from the next ones, which can have a different sound.</summary>
public enum SoundMultipleType
{
    FIRST,
    SECOND,
}

/// <summary>An effect or a voice. It can have a second file with a higher pitch for units that are sped up.</summary>
public class SEInfo
{
    private const int DEFAULT_PLAY_LIMIT = 4;

    /// <param name="labelColumn">The column with the name of the file.</param>
    public SEInfo(CSVReader.CSVLine line, string labelColumn, string folder, bool isLoop)
    {
        const string PITCH_UP = "PitchUp";
        Name = folder + line.GetString(labelColumn);
        var pitchUp = line.GetString(PITCH_UP + labelColumn);
        PitchUpName = pitchUp == "" ? Name : folder + pitchUp;
        Volume = line.GetFloat("Volume", out var volume) ? volume : 0;
        PitchUpVolume = line.GetFloat(PITCH_UP + "Volume", out volume) ? volume : Volume;
        Delay = GetSeconds(line, "Delay", 0);
        PitchUpDelay = GetSeconds(line, PITCH_UP + "Delay", Delay);
        GuaranteeTime = GetSeconds(line, "GuaranteeTime", 0);
        FadeOutTime = GetSeconds(line, "FadeOutTime", 0);
        IsInternal = line.GetBool("Internal");
        IsLoop = isLoop;
        PlayLimit = line.GetInt32("PlayLimit", out var limit) && limit != 0 ? limit : DEFAULT_PLAY_LIMIT;
        AudioSourceType = Enum.Parse<AudioSourceType>(line.GetString("AudioSource"));
        MultipleType = line.GetString("Multiple") is { Length: > 0 } multiple ? Enum.Parse<SoundMultipleType>(multiple) : SoundMultipleType.FIRST;
    }

    public string Name { get; }
    public string PitchUpName { get; }
    public float Volume { get; }
    public float PitchUpVolume { get; }

    /// <summary>Delay before the sound, in seconds of real time.</summary>
    public float Delay { get; }

    public float PitchUpDelay { get; }

    /// <summary>Minimum time before the sound may fade out, in seconds.</summary>
    public float GuaranteeTime { get; }

    public float FadeOutTime { get; }

    /// <summary>Whether the file is in <c>LocalData</c>, which is available before any download.</summary>
    public bool IsInternal { get; }

    public bool IsLoop { get; }

    /// <summary>
    /// Maximum number of instances of the file that can play at the same time. If several sounds use the same file, the limit of the first one
    /// requested applies to all of them.
    /// </summary>
    public int PlayLimit { get; }

    public AudioSourceType AudioSourceType { get; }

    public SoundMultipleType MultipleType { get; }

    /// <summary>Returns whether the row marks an event as silent.</summary>
    public static bool IsMute(CSVReader.CSVLine line) => line.GetString("FileName") == "_mute";

    private static float GetSeconds(CSVReader.CSVLine line, string column, float defaultValue) =>
        line.GetInt32(column, out var milliseconds) ? milliseconds / 1000f : defaultValue;
}
