namespace Tovari;

/// <summary>The elements of a battle that are explained once.</summary>
[Flags]
public enum BattleLesson
{
    None = 0,

    /// <summary>The numbers above buildings: the skill power that the player gets for destroying them.</summary>
    Marks = 1,

    /// <summary>The line that marks the range of the headquarters' ability.</summary>
    Camp = 2,

    /// <summary>The gauge that shows how much skill power the player has.</summary>
    Gauge = 4,
    Skill = 8,
    Spell = 16,
}

/// <summary>Stores on this device which lessons the player has seen.</summary>
[WireType]
public class BattleLessons
{
    /// <summary>The lessons that the player has seen.</summary>
    public BattleLesson Told { get; set; }

    public static BattleLessons Load()
        => FileUtils.LoadLatestFile(GameLogicComponent.battleLessonFilenames) is { } data
            && SerializeUtils.DeserializeObject(new MemoryStream(data), out BattleLessons? lessons) ? lessons! : new();

    /// <returns>False if the player has already seen the lesson. Otherwise, it counts as seen from now on.</returns>
    public bool TryMarkAsSeen(BattleLesson lesson)
    {
        if (Told.HasFlag(lesson))
            return false;
        Told |= lesson;
        FileUtils.SaveLatestFile(GameLogicComponent.battleLessonFilenames, SerializeUtils.GetByteArray(this));
        return true;
    }
}
