namespace Tovari;

/// <summary>A general that the player has unlocked.</summary>
public class General : IFlatSerializable<GeneralData>, IBaseFlatSerializable
{
    private Dictionary<GeneralPassiveParamatersKey, GeneralPassiveParamaters> passiveParamaters = [];

    public General()
    {
    }

    public General(int typeId) : this(typeId, 1)
    {
    }

    /// <summary>With the abilities that all of the type have.</summary>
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

    /// <summary>The branches that gain something under the general.</summary>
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

    /// <summary>The hit points that the general gives his headquarters.</summary>
    public int MaxHp(Player player) => MaxHp(player, Level);

    /// <summary>On another level, with what he knows today.</summary>
    public int MaxHp(Player player, int level) =>
        player.GetGeneralPassiveParamaters(this, GeneralAbilityLogicType.HqHpUp, CardBranch.None).Calculate(Type.GetMaxHp(level));

    /// <summary>The general's own bonus; of 0 when there is none.</summary>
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

    /// <summary>Abilities that the masters lack by now are forgotten, and so are slots without a learned ability.</summary>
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

    /// <summary>Of what always counts the greater bonus is taken; what is in a slot comes on top.</summary>
    private void RefreshCache()
    {
        passiveParamaters = [];
        var types = UnlockedAbilities.Values.Select(static ability => ability.Type).ToList();
        foreach (var type in types.Where(static type => type.Timing == GeneralAbilityTiming.SET_TEAM))
            type.AddBonuses(passiveParamaters, true);
        foreach (var type in types.Where(type => type.Timing == GeneralAbilityTiming.EQUIPMENT && IsEquipmentAbility(type.Id)))
            type.AddBonuses(passiveParamaters, false);
    }

    // What the general has learned, and what he takes into battle.

    public const int MAX_ABILITY_SLOT_COUNT = 1;

    /// <summary>Always holds the call for reinforcements.</summary>
    public const int FIXED_ABILITY_SLOT_INDEX = 0;

    /// <summary>Empties a slot.</summary>
    public const int ABILITY_SLOT_EMPTY_ID = -1;

    /// <summary>The slot of an ability that is in none.</summary>
    public const int ABILITY_UNEQUIP_SLOT_INDEX = -1;

    /// <summary>By the id of their type. Of each line there is only the latest.</summary>
    public Dictionary<int, GeneralAbility> UnlockedAbilities { get; } = [];

    public Dictionary<int, int> EquipmentAbilityIds { get; } = [];

    /// <summary>What the ability screen shows: the learned ones, and those with which a line can begin.</summary>
    public List<GeneralAbilityType> VisibleAbilityTypes => [.. Master<GeneralAbilityType>.GetList()
        .Where(type => IsUnlockedAbility(type.Id) || !type.HasParent && IsUnlockableAbility(type)).OrderBy(static type => type.SortOrder)];

    /// <summary>By slot; null for an empty one.</summary>
    public Dictionary<int, GeneralAbility?> EquipmentAbilities => Enumerable.Range(0, MAX_ABILITY_SLOT_COUNT)
        .ToDictionary(static slot => slot, slot => HasEquipmentAbility(slot) ? GetEquipmentAbility(slot) : null);

    public bool IsUnlockedAbility(int abilityId) => UnlockedAbilities.ContainsKey(abilityId);

    /// <summary>The ability is the next of its line for this general, whatever his level.</summary>
    public bool IsUnlockableAbility(GeneralAbilityType abilityType) => abilityType.UnlockableGeneralTypeId == TypeId
        && !IsUnlockedAbility(abilityType.Id) && !IsUnlockedChildrenAbility(abilityType.Id)
        && (!abilityType.HasParent || IsUnlockedAbility(abilityType.ParentId));

    /// <summary>A later ability of the line was learned.</summary>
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

    /// <summary>Learns an ability for its price. It takes the place of the one before it, and reloads as long as that one did.</summary>
    public void UnlockAbility(int abilityId, Player player)
    {
        if (!CanUnlockAbility(abilityId))
            throw new VokCommonException("開放条件を満たしていません。");
        var type = Master<GeneralAbilityType>.Get(abilityId);
        if (!type.GetIsReleased())
            throw new VokCommonException("リリース前のアビリティです。");
        var reason = type.HasParent ? ResourceChangeReason.GENERAL_ABILITY_UPGRADE : ResourceChangeReason.GENERAL_ABILITY_UNLOCK;
        player.Resources.GeneralResource.Subtract(type.UnlockCost, reason, "::総大将アビリティのアンロックに使用", "");
        Learn(type);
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

    /// <summary>A line whose first abilities are free is learned up to the last of them.</summary>
    private void CheckInitialAbilities()
    {
        while (Master<GeneralAbilityType>.GetList().Find(
            type => type.IsInitialAbility && IsUnlockableAbility(type) && type.GetIsReleased()) is { } type)
        {
            Learn(type);
            if (type.Usage == GeneralAbilityUsage.Reinforce)
                EquipmentAbilityIds[FIXED_ABILITY_SLOT_INDEX] = type.Id;
        }
    }

    private void Learn(GeneralAbilityType type)
    {
        var ability = new GeneralAbility(type.Id);
        if (type.HasParent && UnlockedAbilities.Remove(type.ParentId, out var parent))
        {
            ability.ReloadedTime = parent.ReloadedTime;
            if (GetEquipmentAbilitySlot(type.ParentId) is not ABILITY_UNEQUIP_SLOT_INDEX and var slot)
                EquipmentAbilityIds[slot] = type.Id;
        }
        UnlockedAbilities.Add(type.Id, ability);
    }
}
