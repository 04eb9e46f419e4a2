using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>A map that players attack together, including the current player's progress on it.</summary>
public class RaidBossEventMap : IFlatSerializable<RaidBossEventMapData>, IEndDate, IBaseFlatSerializable
{
    /// <summary>Minimum time between two requests for help.</summary>
    public static readonly TimeSpan MIN_REQUEST_SPAN = TimeSpan.FromMinutes(20);

    private RaidBossEventMapType? mapType;

    public long MapId { get; private set; }

    public int MapTypeId { get; private set; }

    /// <summary>The player who planned the map.</summary>
    public long OwnerPlayerId { get; private set; }

    public string? OwnerUserName { get; private set; }

    public int Level { get; private set; }

    public int EventId { get; private set; }

    public int MaxHp { get; private set; }

    /// <summary>Hit points left after the attacks of all players.</summary>
    public int Hp { get; private set; }

    public DateTime CreateDate { get; private set; }

    public DateTime EndDate { get; private set; }

    public int Stage1TypeId { get; private set; }

    public int Stage2TypeId { get; private set; }

    public int Stage3TypeId { get; private set; }

    /// <summary>Stage type ids of the three forts, by difficulty.</summary>
    public Dictionary<Difficulty, int>? StageTypeIdDictionary { get; private set; }

    public Difficulty LastAttackedDifficulty { get; private set; }

    public int MembersCount { get; private set; }

    /// <summary>Number of members to display. Includes the planner before his first attack, when <see cref="MembersCount"/> is still 0.</summary>
    public int DisplayedMembersCount => Math.Max(1, MembersCount);

    public bool Joined { get; private set; } = true;

    /// <summary>Time of the last request for help. Before the first request, a time so long ago that the planner needn't wait.</summary>
    public DateTime LastRequestDate { get; private set; } = TimeService.UtcNow - MIN_REQUEST_SPAN;

    public bool GotReward { get; private set; }

    /// <summary>Whether the player hasn't attacked the map yet.</summary>
    public bool FirstTimeAttack { get; private set; } = true;

    /// <summary>Null if the masters don't contain the type.</summary>
    public RaidBossEventMapType? MapType => mapType ??= Master<RaidBossEventMapType>.GetOrDefault(MapTypeId);

    public void CreateStageTypeIdDictionary() => StageTypeIdDictionary = new(3)
    {
        [Difficulty.Easy] = Stage1TypeId,
        [Difficulty.Normal] = Stage2TypeId,
        [Difficulty.Hard] = Stage3TypeId,
    };

    /// <summary>Creates a newly planned map with full hit points and without members.</summary>
    public static RaidBossEventMap CreatePlannedMap(
        long mapId, RaidBossEventMapType type, int level, long ownerUserId, string? ownerUserName, DateTime createDate)
    {
        var forts = Master<RaidBossEventStageType>.GetList().Where(fort => fort.OwnerMapTypeId == type.Id).ToDictionary(static fort => fort.Difficulty, static fort => fort.Id);
        var map = new RaidBossEventMap
        {
            MapId = mapId,
            MapTypeId = type.Id,
            EventId = type.EventId,
            Level = level,
            OwnerPlayerId = ownerUserId,
            OwnerUserName = ownerUserName,
            CreateDate = createDate,
            EndDate = createDate + type.LifeTimeSpan,
            LastRequestDate = createDate - MIN_REQUEST_SPAN,
            Stage1TypeId = forts[Difficulty.Easy],
            Stage2TypeId = forts[Difficulty.Normal],
            Stage3TypeId = forts[Difficulty.Hard],
        };
        map.CreateStageTypeIdDictionary();
        map.SetMaxHp();
        return map;
    }

    /// <summary>Applies a notification from the server if it concerns this map.</summary>
    public void UpdateFromNotify(RaidBossChangeNotify notify)
    {
        if (notify.MapId == MapId)
            (Hp, MembersCount) = (notify.Hp, notify.MembersCount);
    }

    /// <summary>Copies all values from <paramref name="target"/>, except the id, type and level.</summary>
    public void CopyFromMap(RaidBossEventMap target)
    {
        (CreateDate, EndDate, EventId) = (target.CreateDate, target.EndDate, target.EventId);
        (FirstTimeAttack, GotReward, Joined) = (target.FirstTimeAttack, target.GotReward, target.Joined);
        (LastAttackedDifficulty, LastRequestDate) = (target.LastAttackedDifficulty, target.LastRequestDate);
        (Hp, MaxHp, MembersCount) = (target.Hp, target.MaxHp, target.MembersCount);
        (OwnerPlayerId, OwnerUserName) = (target.OwnerPlayerId, target.OwnerUserName);
        (Stage1TypeId, Stage2TypeId, Stage3TypeId) = (target.Stage1TypeId, target.Stage2TypeId, target.Stage3TypeId);
        StageTypeIdDictionary = target.StageTypeIdDictionary;
    }

    public Offset<RaidBossEventMapData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var map = RaidBossEventMapData.CreateRaidBossEventMapData(
            fbb, MapId, OwnerPlayerId, fbb.CreateString(OwnerUserName), MapTypeId, Level, EventId, MaxHp, Hp, CreateDate.ToBinary(),
            EndDate.ToBinary(), Stage1TypeId, Stage2TypeId, Stage3TypeId, LastAttackedDifficulty, MembersCount, Joined,
            LastRequestDate.ToBinary(), GotReward, FirstTimeAttack);
        if (finalize)
            RaidBossEventMapData.FinishRaidBossEventMapDataBuffer(fbb, map);
        return map;
    }

    public void Deserialize(RaidBossEventMapData data)
    {
        (MapId, MapTypeId, Level, EventId) = (data.Id, data.MapTypeId, data.Level, data.EventId);
        (OwnerPlayerId, OwnerUserName) = (data.OwnerUserId, data.OwnerUserName);
        (MaxHp, Hp, MembersCount) = (data.MaxHp, data.Hp, data.MembersCount);
        CreateDate = DateTime.FromBinary(data.CreateDate);
        EndDate = DateTime.FromBinary(data.EndDate);
        LastRequestDate = DateTime.FromBinary(data.LastRequestDate);
        (Stage1TypeId, Stage2TypeId, Stage3TypeId) = (data.Stage1TypeId, data.Stage2TypeId, data.Stage3TypeId);
        LastAttackedDifficulty = data.LastAttackdedDifficulty;
        (Joined, GotReward, FirstTimeAttack) = (data.Joined, data.GotReward, data.FirstTimeAttack);
        CreateStageTypeIdDictionary();
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public bool IsAlive() => Hp > 0;

    /// <summary>Returns whether the map's time isn't over. The map may already be defeated.</summary>
    public bool IsActive() => !this.IsEnd();

    /// <summary>Returns whether the map is undefeated and its time isn't over. Doesn't check whether it is full.</summary>
    public bool CanJoin() => IsAlive() && IsActive();

    public bool IsOver() => this.IsEnd() || GotReward;

    /// <summary>Returns whether there is still time to attack. Members of a defeated map can attack its boss until the event ends.</summary>
    public bool CanInteract() => IsActive() || !IsAlive() && Joined && !GetEventOverStatus();

    public bool IsActiveParticipant() => Joined && !GotReward && CanInteract();

    /// <summary>Returns whether the map's event can't be played now.</summary>
    public bool GetEventOverStatus() => Master<RaidBossEventMaster>.GetOrDefault(EventId)?.IsPlayable() != true;

    /// <summary>Sets the maximum and the current hit points to the value for the map's level.</summary>
    public void SetMaxHp()
    {
        if (MapType is { } type)
            MaxHp = Hp = type.MaxHp.GetValue(Level);
        else
            LogService.LogWarning($"MapTypeId: {MapTypeId} は見つかりませんでした");
    }

    /// <param name="totalHpReduction">Hit points that the map has lost in all battles so far.</param>
    public void SubtractHp(int totalHpReduction) => Hp = Math.Max(0, MaxHp - totalHpReduction);

    public void SetLastAttackdedDifficulty(Difficulty difficulty) => LastAttackedDifficulty = difficulty;

    public void SetFirstTimeAttack(bool firstTimeAttack) => FirstTimeAttack = firstTimeAttack;

    public void SetMembersCount(int membersCount, bool joined, bool gotReward) =>
        (MembersCount, Joined, GotReward) = (membersCount, joined, gotReward);

    public void SetLastRequestDate(DateTime date) => LastRequestDate = date;

    /// <summary>Returns whether the player can request help now, or the reason why not.</summary>
    /// <param name="wait">Time until the next possible request; zero unless the result is <see cref="RaidBossRequestResult.WAIT_COOLDOWN"/>.</param>
    public RaidBossRequestResult CheckHelpRequest(long userId, DateTime now, out TimeSpan wait)
    {
        wait = TimeSpan.Zero;
        if (OwnerPlayerId != userId)
            return RaidBossRequestResult.NOT_OWNED;
        if (!CanJoin())
            return RaidBossRequestResult.ALREADY_OVER;
        if (!Joined || MembersCount == 0)
            return RaidBossRequestResult.ATTACK_FIRST;
        var elapsed = now - TimeService.ConvertServerDateToUtc(LastRequestDate);
        // The time is negative if the clock was set back. This must not block the player.
        if (elapsed < TimeSpan.Zero || elapsed >= MIN_REQUEST_SPAN)
            return RaidBossRequestResult.SUCCESS;
        wait = MIN_REQUEST_SPAN - elapsed;
        return RaidBossRequestResult.WAIT_COOLDOWN;
    }
}
