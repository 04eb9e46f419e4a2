/*
 * Holds the settings of one fort and converts them to and from a FlatBuffers table. Serialize
 * writes the grades and bonus settings as nested tables into the same buffer, and Deserialize
 * replaces both with new objects and throws if either table is missing. Through IStoryStage, the
 * fort also acts as a story stage whose chapter is the event.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>One of a map's three forts.</summary>
public class RaidBossEventStageType : IFlatSerializable<RaidBossEventStageTypeData>, IBaseFlatSerializable, IStoryStage
{
    public int Id { get; set; }

    public int EventId { get; set; }

    public int OwnerMapTypeId { get; set; }

    public string? Name { get; set; }

    public Difficulty Difficulty { get; set; }

    /// <summary>The set of masters for the fort's buildings.</summary>
    public MapElementMasterType MapElementMasterType { get; set; }

    /// <summary>Factor for the points of a player's first attack on a map, in percent.</summary>
    public int FirstClearBonus { get; set; }

    public ScoreEventGradeInfo GradeInfo { get; set; } = new();

    public ScoreEventBonusSetting BonusSettings { get; set; } = new();

    public StageLevel Level { get; set; }

    int IStoryStage.ChapterId => EventId;

    /// <summary>
    /// Not serialized: Deserialize leaves it unchanged, and a new object has 0 until it is set
    /// through IStoryStage.
    /// </summary>
    int IStoryStage.StoryNumber { get; set; }

    int IStoryStage.VisualCardId => 0;

    string IStoryStage.Title => Name ?? "";

    // Battles for forts earn event points instead of rewards for medals and clear times.
    StoryMedalReward[] IStoryStage.MedalRewards => [];

    ClearTimeReward[] IStoryStage.ClearTimeRewards => [];

    public Offset<RaidBossEventStageTypeData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // The arguments are evaluated first, so the string and nested tables are complete before
        // this table starts; FlatBuffers can't build one inside another.
        var stageType = RaidBossEventStageTypeData.CreateRaidBossEventStageTypeData(
            fbb, Id, EventId, OwnerMapTypeId, fbb.CreateString(Name), Difficulty, MapElementMasterType, FirstClearBonus,
            GradeInfo.Serialize(fbb, false), BonusSettings.Serialize(fbb, false), Level);
        // Finishing closes the buffer, so a caller that embeds this table in another must pass
        // false.
        if (finalize)
            RaidBossEventStageTypeData.FinishRaidBossEventStageTypeDataBuffer(fbb, stageType);
        return stageType;
    }

    public void Deserialize(RaidBossEventStageTypeData data)
    {
        (Id, EventId, OwnerMapTypeId, Name) = (data.Id, data.EventId, data.MapTypeId, data.Name);
        (Difficulty, MapElementMasterType, Level) = (data.Difficulty, data.MapElementMasterType, data.Level);
        FirstClearBonus = data.FirstClearBonus;
        (GradeInfo, BonusSettings) = (new ScoreEventGradeInfo(), new ScoreEventBonusSetting());
        // Id must be set before this step, because the error for a missing table contains it.
        GradeInfo.Deserialize(data.GradeInfo ?? throw CreateMissingFieldError(nameof(GradeInfo)));
        BonusSettings.Deserialize(data.BonusSettings ?? throw CreateMissingFieldError(nameof(BonusSettings)));
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    private InvalidDataException CreateMissingFieldError(string field) => RecordVerifier.CreateError($"{field} of stage type {Id}", "is missing");
}
