namespace Tovari;

/// <summary>What the general has learned, and what he takes into battle.</summary>
public partial class General
{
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
