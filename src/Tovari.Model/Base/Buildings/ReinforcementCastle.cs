namespace Tovari;

/// <summary>
/// Stores the owner's reinforcements. Only a limited number of them can fight in the same attack. The owner can request more from other players every
/// 20 minutes.
/// </summary>
public class ReinforcementCastle : Building
{
    /// <summary>The castle counts as full if less capacity than this is free.</summary>
    private const int MIN_AVAILABLE_SPACE = 20;

    public static readonly TimeSpan REQUEST_SPAN = TimeSpan.FromMinutes(20);

    private ReinforcementCastleMaster? reinforcementMaster;
    private DateTime lastRequestDate;
    private event Action? changeUnitObservers;

    public event Action? RequestReinforcementObservers;

    /// <summary>
    /// Raised when the units have changed, and whenever a handler is added, so that a new view immediately shows the current units.
    /// </summary>
    public event Action? ChangeUnitObservers
    {
        add
        {
            changeUnitObservers += value;
            ExecuteChangeUnitObservers();
        }
        remove => changeUnitObservers -= value;
    }

    /// <summary>One entry for each delivery of units, in order of arrival.</summary>
    public List<UnsummonedUnit<Card>> Contents { get; private set; } = [];

    /// <summary>Number of units of the entry with the same index in <see cref="Contents"/>.</summary>
    public List<int> UnitCounts { get; private set; } = [];

    /// <summary>In local time; <c>default</c> before the first request.</summary>
    public DateTime LastRequestDate
    {
        get => lastRequestDate;
        set
        {
            lastRequestDate = value;
            RequestReinforcementObservers?.Invoke();
        }
    }

    /// <summary>Maximum number of units that can fight in one battle.</summary>
    public int SquadNumber => reinforcementMaster!.SquadNumber;

    /// <summary>Maximum of <see cref="TotalCost"/>, not of the number of units.</summary>
    public int MaxCapacity => reinforcementMaster!.UnitCapacity;

    /// <summary>Damage that the player must take in an attack before he can call the units.</summary>
    public int AvailableDamage => reinforcementMaster!.Damage;

    public int TotalUnitCount => UnitCounts.Sum();

    /// <summary>Number of units that can fight in the next battle.</summary>
    public int AvailableUnitCount => Math.Min(TotalUnitCount, SquadNumber);

    public int TotalCost => Contents.Zip(UnitCounts, (unit, count) => CardTypeExtension.GetUnitCost(unit.Prototype.Type) * count).Sum();

    public bool IsFull => MaxCapacity - TotalCost < MIN_AVAILABLE_SPACE;

    public bool IsEmpty => Contents.Count == 0;

    public bool IsReinforcementAvailable => TimeService.UtcNow >= GetAvailableRequestTime();

    public override MapType MapType => MapType.ReinforcementCastle;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.ReinforcementCastleMaster;

    public override BuildingInfo BuildingInfo
    {
        get
        {
            var info = base.BuildingInfo;
            info.maxCost = MaxCapacity;
            info.curCost = TotalCost;
            info.squadNumber = SquadNumber;
            info.unitCount = TotalUnitCount;
            info.parameterPercentage = GetParameterPercentage();
            return info;
        }
    }

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_6_6;

    public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

    public void ExecuteChangeUnitObservers() => changeUnitObservers?.Invoke();

    public void AddUnit(Card card, int count)
    {
        AddEntry(card, count);
        ExecuteChangeUnitObservers();
    }

    /// <summary>Replaces all units, for example by those that the server has sent. Null removes all.</summary>
    public void UpdateContents(Card[]? cards, int[]? unitCounts)
    {
        ReplaceUnits(cards ?? [], unitCounts ?? []);
        ExecuteChangeUnitObservers();
    }

    public void ClearUnits() => UpdateContents(null, null);

    /// <summary>Returns the time of the next possible request, in UTC.</summary>
    public DateTime? GetAvailableRequestTime() => lastRequestDate.Ticks == 0
        ? DateTime.SpecifyKind(lastRequestDate + REQUEST_SPAN, DateTimeKind.Utc)
        // Adds the span after the conversion, because local time skips or repeats an hour at changes of daylight saving time.
        : TimeService.ConvertToUtc(lastRequestDate) + REQUEST_SPAN;

    /// <param name="now">Current local time.</param>
    public bool IsWithinRequestSpan(DateTime now) => now - lastRequestDate < REQUEST_SPAN;

    /// <summary>Returns the units that can fight in the next battle.</summary>
    public List<(Card Card, int Count)> GetAvailableContents()
    {
        var available = new List<(Card, int)>();
        var remaining = AvailableUnitCount;
        for (var i = 0; i < Contents.Count; i++)
        {
            var count = Math.Min(remaining, UnitCounts[i]);
            available.Add((Contents[i].Prototype, count));
            remaining -= count;
            if (remaining == 0)
                break;
        }
        return available;
    }

    /// <summary>Returns the rows for a list of all units. Splits an entry if only some of its units can fight in the next battle.</summary>
    /// <param name="notAvailableIndex">Index of the first row that can't fight in the next battle; −1 for none.</param>
    public (List<Card> Cards, List<int> Counts) GetContentsForCardList(out int notAvailableIndex)
    {
        var cards = new List<Card>();
        var counts = new List<int>();
        notAvailableIndex = -1;
        var remaining = AvailableUnitCount;
        for (var i = 0; i < Contents.Count; i++)
        {
            var count = UnitCounts[i];
            if (remaining > 0 && remaining < count)
            {
                AddRow(i, remaining);
                count -= remaining;
                remaining = 0;
            }
            if (remaining == 0 && notAvailableIndex == -1)
                notAvailableIndex = cards.Count;
            AddRow(i, count);
            remaining = Math.Max(remaining - count, 0);
        }
        return (cards, counts);

        void AddRow(int entry, int count)
        {
            cards.Add(CopyCardWithId(Contents[entry].Prototype, cards.Count));
            counts.Add(count);
        }
    }

    /// <summary>Returns copies of the cards, with the indices of their entries as IDs.</summary>
    public List<Card> GetIndexedIdCards() => [.. Contents.Select((unit, index) => CopyCardWithId(unit.Prototype, index))];

    public Card[] GetAllContentsCardArray() => [.. Contents.Select(unit => unit.Prototype)];

    public string GetContentsString() => CommandUtils.ListToString(Contents);

    public override void InitializeForUpgradePage()
    {
        base.InitializeForUpgradePage();
        ReplaceUnits([], []);
    }

    /// <summary>Moves the units to the new building.</summary>
    public override void InheritExceptMaster(MapElement father)
    {
        base.InheritExceptMaster(father);
        if (father is not ReinforcementCastle old)
            return;
        Contents.AddRange(old.Contents);
        UnitCounts.AddRange(old.UnitCounts);
        lastRequestDate = old.lastRequestDate;
        old.ReplaceUnits([], []);
        old.lastRequestDate = default;
    }

    public override MapElement Clone()
    {
        var clone = (ReinforcementCastle)base.Clone();
        clone.Contents = Contents.ConvertAll(unit => new UnsummonedUnit<Card>(unit.Prototype.Clone()));
        clone.UnitCounts = [.. UnitCounts];
        return clone;
    }

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        if (data.GetSpecialization(new ReinforcementCastleData()) is not { } record)
            return;
        lastRequestDate = DateTime.FromBinary(record.LastRequestDate);
        ReplaceUnits(
            [.. Enumerable.Range(0, record.ContentsLength).Select(i => CommandUtils.GetCardFromData(player, record.GetContents(i))!)],
            FlatArray.ToNumbers<int>(record.GetUnitCountsBytes()));
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.ReinforcementCastleData;
        var cards = FlatArray.Serialize(fbb, GetAllContentsCardArray());
        var contents = IsEmpty ? default : ReinforcementCastleData.CreateContentsVector(fbb, cards);
        var counts = IsEmpty ? default : ReinforcementCastleData.CreateUnitCountsVector(fbb, [.. UnitCounts]);
        offset = ReinforcementCastleData.CreateReinforcementCastleData(fbb, contents, lastRequestDate.ToBinary(), counts).Value;
    }

    protected override void OnCreation()
    {
        base.OnCreation();
        ReplaceUnits([], []);
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref reinforcementMaster);
    }

    /// <summary>
    /// Returns the strength of the units that the selected team's general calls, in percent; −1 if he can't call them or the teams are unknown.
    /// </summary>
    private int GetParameterPercentage()
    {
        if (Field?.User is not { Teams.Count: > 0 } player || player.SelectedTeam.GetGeneral(player) is not { } general || !general.HasEquipmentAbility(General.FIXED_ABILITY_SLOT_INDEX))
            return -1;
        return general.GetEquipmentReinforcementAbility().Type.Paramaters is GeneralCallSkillParamaters call
            && call.GetSkillLogicOwner(player, call.GetSkillType()) is SkillLogicOwnerGeneralForReinforce owner ? owner.ParameterPercentage : -1;
    }

    private static Card CopyCardWithId(Card card, int id) =>
        new(card.OwnerId, card.Type, card.Exp, card.LimitBreakCount, card.CardAbility.UnlockedCardAbilityIdList, id);

    /// <summary>If the arrays have different lengths, ignores the surplus entries.</summary>
    private void ReplaceUnits(Card[] cards, int[] counts)
    {
        Contents.Clear();
        UnitCounts.Clear();
        for (var i = 0; i < Math.Min(cards.Length, counts.Length); i++)
            AddEntry(cards[i], counts[i]);
    }

    private void AddEntry(Card card, int count)
    {
        Contents.Add(new UnsummonedUnit<Card>(card));
        UnitCounts.Add(count);
    }
}
