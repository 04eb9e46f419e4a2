namespace Tovari;

/// <summary>A general that the player has unlocked.</summary>
public partial class General : IFlatSerializable<GeneralData>, IBaseFlatSerializable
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
}
