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

/// <summary>The mixer's settings for a scene, and how the scene fades out at its end.</summary>
/// <param name="TimeToReach">Duration of the fade-out, in seconds.</param>
/// <param name="TimeToReach2">Duration of the fade-out after the player has stopped a battle, in seconds.</param>
public record SoundSceneInfo(SoundScene Scene, string MainSnapShot, string StopAllSnapShot, float TimeToReach, float TimeToReach2)
{
    public static SoundSceneInfo Read(CSVReader.CSVLine line)
    {
        // An empty cell is read as -1 ms, which means no fade-out.
        line.GetInt32("TimeToReach", out var time);
        line.GetInt32("TimeToReach2", out var time2);
        return new(Enum.Parse<SoundScene>(line.GetString("Scene")), line.GetString("MainSnapShot"), line.GetString("StopAllSnapShot"),
            time / 1000f, time2 / 1000f);
    }
}
