namespace Tovari;

/// <summary>A player's state in one score event.</summary>
public partial class ScoreEventPlayer : IFlatSerializable<ScoreEventPlayerData>, IBaseFlatSerializable
{
    /// <summary>The run that isn't over yet.</summary>
    public ScoreEventCourseResult? CurrentCourseResult;

    /// <summary>Adds a battle to the present run.</summary>
    /// <returns>Its score; null once the event is over.</returns>
    public long? ProcessBattleResult(Player player, int stageId, BattleResult battleResult) => throw new NotImplementedException();

    public Offset<ScoreEventPlayerData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(ScoreEventPlayerData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}

/// <summary>One run of a course.</summary>
public class ScoreEventCourseResult(int rngSeed)
{
    public int RngSeed { get; } = rngSeed;

    /// <param name="stageSubId">The stage's place in the event.</param>
    public int GetRngSeedForStage(int stageSubId) => (int)Math.Min((long)RngSeed + stageSubId, int.MaxValue);
}
