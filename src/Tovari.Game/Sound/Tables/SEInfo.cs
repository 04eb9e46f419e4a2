namespace Tovari;

/// <summary>Skills sound otherwise the second time.</summary>
public enum SoundMultipleType
{
    FIRST,
    SECOND,
}

/// <summary>One effect or voice. Sped up units have a higher variant.</summary>
public class SEInfo
{
    private const int DEFAULT_PLAY_LIMIT = 4;

    /// <param name="labelColumn">Names the file.</param>
    /// <param name="folder">Where the file lies.</param>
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

    /// <summary>Real seconds before it sounds.</summary>
    public float Delay { get; }

    public float PitchUpDelay { get; }

    /// <summary>It is heard at least so long before it may fade.</summary>
    public float GuaranteeTime { get; }

    public float FadeOutTime { get; }

    /// <summary>It came with the program and not with a download.</summary>
    public bool IsInternal { get; }

    public bool IsLoop { get; }

    /// <summary>So many of them may sound at once.</summary>
    public int PlayLimit { get; }

    public AudioSourceType AudioSourceType { get; }

    public SoundMultipleType MultipleType { get; }

    /// <summary>Whether the row says that nothing sounds. Some tables only.</summary>
    public static bool IsMute(CSVReader.CSVLine line) => line.GetString("FileName") == "_mute";

    private static float GetSeconds(CSVReader.CSVLine line, string column, float otherwise) =>
        line.GetInt32(column, out var milliseconds) ? milliseconds / 1000f : otherwise;
}
