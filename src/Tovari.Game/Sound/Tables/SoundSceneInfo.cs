namespace Tovari;

public enum SoundScene
{
    TITLE,
    FIELD,
    BATTLE,
    BATTLE_RESULT,
    SCENARIO,
    GACHA,
    TUTORIAL,
}

/// <summary>How the mixer stands in a scene, and how it falls silent when the scene ends.</summary>
public record SoundSceneInfo(SoundScene Scene, string MainSnapShot, string StopAllSnapShot, float TimeToReach, float TimeToReach2)
{
    public static SoundSceneInfo Read(CSVReader.CSVLine line)
    {
        // An empty time is just below 0: no time at all.
        line.GetInt32("TimeToReach", out var time);
        line.GetInt32("TimeToReach2", out var time2);
        return new(Enum.Parse<SoundScene>(line.GetString("Scene")), line.GetString("MainSnapShot"), line.GetString("StopAllSnapShot"),
            time / 1000f, time2 / 1000f);
    }
}
