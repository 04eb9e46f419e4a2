namespace Tovari;

/// <summary>A general with his level and abilities.</summary>
public class General : IFlatSerializable<GeneralData>, IBaseFlatSerializable
{
    private Dictionary<GeneralPassiveParamatersKey, GeneralPassiveParamaters> passiveParamaters = [];

    public General()
    {
    }

    public General(int typeId) : this(typeId, 1)
    {
    }

    /// <summary>Creates a general with the initial abilities of his type.</summary>
    public General(int typeId, int level)
    {
        (TypeId, Level) = (typeId, level);
        CheckInitialAbilities();
        RefreshCache();
    }

    public int TypeId { get; private set; }

    public int Level { get; private set; }

    public GeneralType Type => Master<GeneralType>.Get(TypeId);

    public int LevelUpCost => Type.GetLevelUpCost(Level);

    public bool IsMaxLevel => Level >= Type.MaxLevel;

    /// <summary>The branches with a bonus that only applies to teams of this general.</summary>
    public HashSet<CardBranch> EnablePassiveBranches =>
        [.. passiveParamaters.Keys.Select(static key => key.Branch).Where(static branch => branch != CardBranch.None)];

    public void LevelUp()
    {
        if (IsMaxLevel)
            throw new VokCommonException("すでに最大レベルです。");
        Level++;
    }

    public void LevelDown()
    {
        if (Level <= 1)
            throw new VokCommonException("これ以上下げられません。");
        Level--;
    }

    public void Overwrite(int level) => Level = level;

    /// <summary>Returns the hit points of the general's headquarters.</summary>
    public int MaxHp(Player player) => MaxHp(player, Level);

    /// <summary>Returns the hit points that the headquarters would have at another level of the general, with his current abilities.</summary>
    public int MaxHp(Player player, int level) =>
        player.GetGeneralPassiveParamaters(this, GeneralAbilityLogicType.HqHpUp, CardBranch.None).Calculate(Type.GetMaxHp(level));

    /// <summary>Returns the bonus that only applies to teams of this general, or a bonus of 0 if there is none.</summary>
    public GeneralPassiveParamaters GetPassiveParamaters(GeneralAbilityLogicType logicType, CardBranch branch, AbilityEnemyCategory enemyCategory) =>
        passiveParamaters.GetValueOrDefault(new(logicType, branch, enemyCategory))
        ?? GeneralPassiveParamaters.Create(logicType, branch, enemyCategory, 0);

    public Offset<GeneralData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var abilities = GeneralData.CreateUnlockedAbilitiesVector(fbb, FlatArray.Serialize(fbb, UnlockedAbilities.Values.ToArray()));
        var slots = EquipmentAbilityIds.Select(
            slot => GeneralAbilityEquipmentData.CreateGeneralAbilityEquipmentData(fbb, slot.Key, slot.Value)).ToArray();
        var general = GeneralData.CreateGeneralData(fbb, TypeId, Level, abilities, GeneralData.CreateEquipmentAbilitiesVector(fbb, slots));
        if (finalize)
            GeneralData.FinishGeneralDataBuffer(fbb, general);
        return general;
    }

    /// <summary>Skips abilities that the masters no longer contain, and slots whose ability isn't unlocked.</summary>
    public void Deserialize(GeneralData data)
    {
        (TypeId, Level) = (data.TypeId, data.Level);
        UnlockedAbilities.Clear();
        EquipmentAbilityIds.Clear();
        foreach (var ability in FlatArray.Deserialize<GeneralAbility, GeneralAbilityData>(data.UnlockedAbilitiesLength, data.GetUnlockedAbilities))
        {
            if (Master<GeneralAbilityType>.Exists(ability.TypeId))
                UnlockedAbilities[ability.TypeId] = ability;
        }
        for (var i = 0; i < data.EquipmentAbilitiesLength; i++)
        {
            if (data.GetEquipmentAbilities(i) is { } slot && IsUnlockedAbility(slot.AbilityTypeId))
                EquipmentAbilityIds[slot.SlotIndex] = slot.AbilityTypeId;
        }
        RefreshCache();
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    /// <summary>
    /// Recalculates the bonuses. Of all abilities with <see cref="GeneralAbilityTiming.SET_TEAM"/> only the greatest bonus of each kind counts.
    /// The bonuses of equipped abilities with <see cref="GeneralAbilityTiming.EQUIPMENT"/> are added to it.
    /// </summary>
    private void RefreshCache()
    {
        passiveParamaters = [];
        var types = UnlockedAbilities.Values.Select(static ability => ability.Type).ToList();
        foreach (var type in types.Where(static type => type.Timing == GeneralAbilityTiming.SET_TEAM))
            type.AddBonuses(passiveParamaters, true);
        foreach (var type in types.Where(type => type.Timing == GeneralAbilityTiming.EQUIPMENT && IsEquipmentAbility(type.Id)))
            type.AddBonuses(passiveParamaters, false);
    }

    public const int MAX_ABILITY_SLOT_COUNT = 1;

    /// <summary>The slot of the ability that calls reinforcements. <see cref="EquipAbility"/> rejects this slot.</summary>
    public const int FIXED_ABILITY_SLOT_INDEX = 0;

    /// <summary>Passed to <see cref="EquipAbility"/> instead of an ability's id to empty the slot.</summary>
    public const int ABILITY_SLOT_EMPTY_ID = -1;

    /// <summary>Used as the slot of abilities that aren't equipped.</summary>
    public const int ABILITY_UNEQUIP_SLOT_INDEX = -1;

    /// <summary>The unlocked abilities by id of their type. An upgrade replaces the ability that it improves.</summary>
    public Dictionary<int, GeneralAbility> UnlockedAbilities { get; } = [];

    /// <summary>Ids of the equipped abilities, by slot.</summary>
    public Dictionary<int, int> EquipmentAbilityIds { get; } = [];

    /// <summary>All unlocked abilities, and the unlockable ones that aren't upgrades.</summary>
    public List<GeneralAbilityType> VisibleAbilityTypes => [.. Master<GeneralAbilityType>.GetList()
        .Where(type => IsUnlockedAbility(type.Id) || !type.HasParent && IsUnlockableAbility(type)).OrderBy(static type => type.SortOrder)];

    /// <summary>The equipped abilities by slot; null for an empty slot.</summary>
    public Dictionary<int, GeneralAbility?> EquipmentAbilities => Enumerable.Range(0, MAX_ABILITY_SLOT_COUNT)
        .ToDictionary(static slot => slot, slot => HasEquipmentAbility(slot) ? GetEquipmentAbility(slot) : null);

    public bool IsUnlockedAbility(int abilityId) => UnlockedAbilities.ContainsKey(abilityId);

    /// <summary>Returns whether the general can unlock the ability next, regardless of level, price and release date.</summary>
    public bool IsUnlockableAbility(GeneralAbilityType abilityType) => abilityType.UnlockableGeneralTypeId == TypeId
        && !IsUnlockedAbility(abilityType.Id) && !IsUnlockedChildrenAbility(abilityType.Id)
        && (!abilityType.HasParent || IsUnlockedAbility(abilityType.ParentId));

    /// <summary>Returns whether an upgrade of the ability is unlocked.</summary>
    public bool IsUnlockedChildrenAbility(int abilityId)
    {
        for (var type = Master<GeneralAbilityType>.Get(abilityId); type.HasChild; type = type.ChildType)
        {
            if (IsUnlockedAbility(type.ChildId))
                return true;
        }
        return false;
    }

    public bool CanUnlockAbility(int abilityId) =>
        Master<GeneralAbilityType>.Get(abilityId) is var type && Level >= type.UnlockGeneralLevel && IsUnlockableAbility(type);

    /// <summary>
    /// Unlocks an ability and pays for it. An upgrade replaces the old ability, also in its slot, and takes over the remaining reload time.
    /// </summary>
    public void UnlockAbility(int abilityId, Player player)
    {
        if (!CanUnlockAbility(abilityId))
            throw new VokCommonException("開放条件を満たしていません。");
        var type = Master<GeneralAbilityType>.Get(abilityId);
        if (!type.GetIsReleased())
            throw new VokCommonException("リリース前のアビリティです。");
        var reason = type.HasParent ? ResourceChangeReason.GENERAL_ABILITY_UPGRADE : ResourceChangeReason.GENERAL_ABILITY_UNLOCK;
        player.Resources.GeneralResource.Subtract(type.UnlockCost, reason, "::総大将アビリティのアンロックに使用");
        AddUnlockedAbility(type);
        RefreshCache();
        player.RefreshGeneralPassiveParameters();
    }

    public GeneralAbility GetUnlockedAbility(int abilityId) =>
        UnlockedAbilities.GetValueOrDefault(abilityId) ?? throw new VokCommonException("未修得です。");

    public bool HasEquipmentAbility(int slot) => EquipmentAbilityIds.ContainsKey(slot);

    public GeneralAbility GetEquipmentAbility(int slot) => UnlockedAbilities[EquipmentAbilityIds[slot]];

    public GeneralAbility GetEquipmentReinforcementAbility() => GetEquipmentAbility(FIXED_ABILITY_SLOT_INDEX);

    public bool IsEquipmentAbility(int abilityId) => EquipmentAbilityIds.ContainsValue(abilityId);

    public int GetEquipmentAbilitySlot(int abilityId) =>
        EquipmentAbilityIds.Where(slot => slot.Value == abilityId).Select(static slot => slot.Key).DefaultIfEmpty(ABILITY_UNEQUIP_SLOT_INDEX).First();

    /// <summary>Returns whether the ability in the slot can be changed. Always false at present, because the only slot is fixed.</summary>
    public bool CanEquipAbility(int slot) =>
        slot < 0 && (!HasEquipmentAbility(slot) || GetEquipmentAbility(slot).IsReloaded(TimeService.CommandTime));

    public void EquipAbility(int abilityId, int slot)
    {
        if (slot >= MAX_ABILITY_SLOT_COUNT)
            throw new VokCommonException("未開放です。");
        if (slot == FIXED_ABILITY_SLOT_INDEX)
            throw new VokCommonException("固定枠は変更できません。");
        if (HasEquipmentAbility(slot) && !GetEquipmentAbility(slot).IsReloaded(TimeService.CommandTime))
            throw new VokCommonException("クールタイム中は変更できません。");
        if (abilityId == ABILITY_SLOT_EMPTY_ID)
        {
            EquipmentAbilityIds.Remove(slot);
            RefreshCache();
            return;
        }
        if (!IsUnlockedAbility(abilityId))
            throw new VokCommonException("未開放です。");
        if (!GetUnlockedAbility(abilityId).Type.IsEquipable)
            throw new VokCommonException("装備できません。");
        if (IsEquipmentAbility(abilityId))
            throw new VokCommonException("すでに装備中です。");
        EquipmentAbilityIds[slot] = abilityId;
        RefreshCache();
    }

    /// <summary>Unlocks the released initial abilities. One of them can be an upgrade of another, so the search is repeated after each.</summary>
    private void CheckInitialAbilities()
    {
        while (Master<GeneralAbilityType>.GetList().Find(
            type => type.IsInitialAbility && IsUnlockableAbility(type) && type.GetIsReleased()) is { } type)
        {
            AddUnlockedAbility(type);
            if (type.Usage == GeneralAbilityUsage.Reinforce)
                EquipmentAbilityIds[FIXED_ABILITY_SLOT_INDEX] = type.Id;
        }
    }

    private void AddUnlockedAbility(GeneralAbilityType type)
    {
        var ability = new GeneralAbility(type.Id);
        // An upgrade replaces its parent, also in the slot, and takes over the remaining reload time.
        if (type.HasParent && UnlockedAbilities.Remove(type.ParentId, out var parent))
        {
            ability.ReloadedTime = parent.ReloadedTime;
            if (GetEquipmentAbilitySlot(type.ParentId) is not ABILITY_UNEQUIP_SLOT_INDEX and var slot)
                EquipmentAbilityIds[slot] = type.Id;
        }
        UnlockedAbilities.Add(type.Id, ability);
    }
}
