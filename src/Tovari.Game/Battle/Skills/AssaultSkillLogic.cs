namespace Tovari;

/// <summary>Makes the units of an assault stronger and faster the further they have run.</summary>
public partial class AssaultSkillLogic : SkillLogic
{
    /// <summary>Percent of speed for each cell that a late unit has run, as are the next two: where it starts and ends.</summary>
    public int SpeedUpRateLate => 10;

    public int SpeedUpRateLateMin => 0;

    public int SpeedUpRateLateMax => 200;

    /// <summary>Frames between two changes.</summary>
    public int UpdateTimeSpan => 10;

    public static AssaultSkillLogic Create(BattlePlayer battlePlayer) => new();
}
