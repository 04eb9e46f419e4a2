namespace Tovari;

/// <summary>Produces and stores spells. They aren't serialized with the building, but in <see cref="LocalPlayerData"/>.</summary>
public class MagicLaboratory : Building
{
    public const ResourceType resourceType = ResourceType.Wheat;

    private static readonly SpellLogicType[] RELEASED_SPELL_LOGIC_TYPES =
        [SpellLogicType.Heal, SpellLogicType.Rage, SpellLogicType.Flare, SpellLogicType.Freeze, SpellLogicType.Jump];

    /// <summary>In the order in which they were unlocked.</summary>
    private List<Spell> spells = [];

    private IReadOnlyList<SpellLogicType> creatableSpellLogicTypes = [];
    private MagicLaboratoryMaster? laboMaster;

    private event Action? changeSpellObservers;

    public MagicLaboratory() => TimedMagicProducer = new TimedMagicProducer(this);

    /// <summary>Raised for each completed spell.</summary>
    public event Action? FinishCreationObservers;

    /// <summary>
    /// Raised when spells are completed, when the first spell of a kind is added to the queue, and when the last one is removed from it. Adding a
    /// handler also calls all handlers.
    /// </summary>
    public event Action? ChangeSpellObservers
    {
        add
        {
            changeSpellObservers += value;
            ExecuteChangeSpellObservers();
        }
        remove => changeSpellObservers -= value;
    }

    public int CompleteAllSpellsAlertId { get; set; }

    public TimedMagicProducer TimedMagicProducer { get; private set; }

    /// <summary>One entry for each kind of spell that was ever unlocked, even if none is in stock.</summary>
    public List<Spell> SpellList => [.. spells];

    public int MaxSpellNum => laboMaster!.MaxSpellNum;

    public int CompletedSpellNum => spells.Sum(static spell => spell.Num);

    /// <summary>Includes the spells in the queue.</summary>
    public int SpellNum => CompletedSpellNum + TimedMagicProducer.TotalProduceNum;

    public bool IsFull => SpellNum >= MaxSpellNum;

    public bool CanCreateSpell => !IsFull;

    public bool CanFinishByGems => TimedMagicProducer.IsWorking && Field.User!.Resources.Gems!.CanAfford(TimedMagicProducer.FinishAllSpellGems);

    public override MapType MapType => MapType.MagicLaboratory;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.MagicLaboratoryMaster;

    public override BuildingInfo BuildingInfo
    {
        get
        {
            var info = base.BuildingInfo;
            (info.curCost, info.maxMagicCost) = (SpellNum, MaxSpellNum);
            return info;
        }
    }

    public static int GetUnlockLaboratoryLevel(SpellType type) =>
        RELEASED_SPELL_LOGIC_TYPES.Contains(type.SpellLogicType) ? type.CreatableLaboratoryLevel : int.MaxValue;

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_6_6;

    public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

    public bool IsCreatable(SpellLogicType type) => creatableSpellLogicTypes.Contains(type);

    public Spell? GetSpellBy(SpellLogicType type) => spells.Find(spell => spell.SpellLogicType == type);

    public void RegisterSpell(SpellType type)
    {
        if (GetSpellBy(type.SpellLogicType) == null)
            spells.Add(new Spell(type));
    }

    /// <summary>Unlocks all spells that the laboratory can produce at its level. Doesn't change the stock.</summary>
    public void InitializeSpells()
    {
        RefreshCreatableSpellLogicTypes();
        foreach (var type in Master<SpellType>.GetList())
        {
            if (type.Level == 1 && IsCreatable(type.SpellLogicType))
                RegisterSpell(type);
        }
    }

    public void RefreshCreatableSpellLogicTypes() => creatableSpellLogicTypes =
        [.. Master<SpellType>.GetList().Where(type => type.IsFirstEvolution && Level >= GetUnlockLaboratoryLevel(type)).Select(static type => type.SpellLogicType)];

    /// <summary>Replaces the stock and the queue by those of a saved game.</summary>
    /// <param name="time">Time up to which the saved progress of the queue has been calculated.</param>
    public void Restore(IEnumerable<Spell> stock, IEnumerable<ProduceMagic> magics, DateTime time)
    {
        spells = [.. stock];
        TimedMagicProducer.Restore(magics, time);
    }

    public override void ResetFutureStartTimes(DateTime now)
    {
        base.ResetFutureStartTimes(now);
        TimedMagicProducer.ResetFutureStartTimes(now);
    }

    /// <summary>Called for each spell that the queue has completed.</summary>
    public void OnCompleteProduce(SpellLogicType type)
    {
        if (MaxSpellNum < SpellNum + 1)
            throw new VokCommonException("魔法がいっぱいです！");
        GetSpellBy(type)!.AddNum();
        ExecuteFinishCreationObservers();
    }

    /// <summary>Takes one spell from the stock.</summary>
    public void SubtractSpell(SpellLogicType logicType)
    {
        Synchronize();
        var spell = GetSpellBy(logicType);
        if (spell is not { Num: > 0 })
        {
            LogService.LogError((spell == null ? "Don't have spell type: " : "Spell num is zero. ") + logicType);
            throw new VokCommonException("魔法がありません！");
        }
        spell.SubtractNum();
    }

    public void ExecuteFinishCreationObservers() => FinishCreationObservers?.Invoke();

    public void ExecuteChangeSpellObservers() => changeSpellObservers?.Invoke();

    public override void Synchronize() => TimedMagicProducer.Synchronize();

    public override void InitializeCommonContext()
    {
        InitializeSpells();
        TimedMagicProducer.UpdateMagicLaboratory(this);
        DestroyObservers -= DestroyEvent;
        DestroyObservers += DestroyEvent;
        base.InitializeCommonContext();
    }

    public override void InitializeForUpgradePage()
    {
        base.InitializeForUpgradePage();
        InitializeSpells();
    }

    /// <summary>Moves the stock and the queue to the new building when an upgrade starts, ends or is cancelled.</summary>
    public override void InheritExceptMaster(MapElement father)
    {
        base.InheritExceptMaster(father);
        if (father is not MagicLaboratory old)
            return;
        spells = old.spells;
        TimedMagicProducer = old.TimedMagicProducer;
        TimedMagicProducer.UpdateMagicLaboratory(this);
        InitializeSpells();
    }

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        CompleteAllSpellsAlertId = data.GetSpecialization(new MagicLaboratoryData())?.CompleteAllSpellsAlertId ?? 0;
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.MagicLaboratoryData;
        offset = MagicLaboratoryData.CreateMagicLaboratoryData(fbb, CompleteAllSpellsAlertId).Value;
    }

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        (changeSpellObservers, FinishCreationObservers) = (null, null);
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref laboMaster);
    }

    private void DestroyEvent()
    {
        DestroyObservers -= DestroyEvent;
        changeSpellObservers = null;
    }
}

/// <summary>Adds one spell to the queue and pays for it with wheat.</summary>
[WireType]
public class AddProduceSpellCommand : BuildingCommand<MagicLaboratory>
{
    public SpellLogicType Type { get; set; }

    protected override void Execute(Player player, MagicLaboratory labo)
    {
        if (!labo.CanCreateSpell)
            throw new VokCommonException("魔法がいっぱいです！");
        var price = CommandUtils.GetSpell(player, Type).SpellType.CreateCost;
        var wheat = player.Resources.GetResourceByType(MagicLaboratory.resourceType)!;
        if (!wheat.CanAfford(price))
            throw new VokCommonException("資源が足りません！");
        labo.TimedMagicProducer.AddProduceMagic(Type);
        wheat.Subtract(price, ResourceChangeReason.UNKNOWN, "::魔法生産に使用");
    }
}

/// <summary>Removes one spell from the queue and refunds its price.</summary>
[WireType]
public class RemoveProduceSpellCommand : BuildingCommand<MagicLaboratory>
{
    public SpellLogicType Type { get; set; }

    protected override void Execute(Player player, MagicLaboratory labo)
    {
        if (!labo.TimedMagicProducer.IsWorking)
            throw new VokCommonException("魔法が生産中ではありません。");
        if (labo.TimedMagicProducer.GetBy(Type) == null)
            return;
        var price = CommandUtils.GetSpell(player, Type).SpellType.CreateCost;
        labo.TimedMagicProducer.CancelProduce(Type);
        player.Resources.GetResourceByType(MagicLaboratory.resourceType)!.Add(
            price, ResourceChangeReason.UNKNOWN, "::魔法生産の返却(RemoveProduceSpellCommand)");
    }
}

/// <summary>Finishes the whole queue immediately. Costs gems.</summary>
[WireType]
public class FinishProduceSpellsByGemsCommand : BuildingCommand<MagicLaboratory>
{
    protected override void Execute(Player player, MagicLaboratory labo)
    {
        if (!labo.TimedMagicProducer.IsWorking)
        {
            LogService.LogWarning("No magic being built");
            return;
        }
        var gems = player.Resources.Gems!;
        var price = labo.TimedMagicProducer.FinishAllSpellGems;
        if (!gems.CanAfford(price))
            throw new VokCommonException(NameUtils.GetDisplayName(ResourceType.Gems) + "が足りません！");
        labo.TimedMagicProducer.FinishAllSpellsByGems();
        gems.Subtract(price, ResourceChangeReason.UNKNOWN, "::魔法生産の即時完了に使用");
    }
}

[WireType]
public class SubtractSpellNumCommand : BuildingCommand<MagicLaboratory>
{
    public SpellLogicType Type { get; set; }

    protected override void Execute(Player player, MagicLaboratory labo)
    {
        _ = CommandUtils.GetSpell(player, Type);
        labo.SubtractSpell(Type);
    }
}
