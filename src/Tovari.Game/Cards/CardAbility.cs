namespace Tovari;

/// <summary>The abilities that are unlocked on one card.</summary>
public partial class CardAbility : IFlatSerializable<CardAbilityData>, IBaseFlatSerializable
{
    /// <summary>Ids of <see cref="CardAbilityParamaterType"/>, in the order in which they were unlocked.</summary>
    public List<int> UnlockedCardAbilityIdList { get; private set; } = [];

    /// <summary>The value with the card's bonus for it.</summary>
    public int Calculate(int val, CardAbilityLogicType logicType, AbilityEnemyCategory enemyCategory) =>
        UnlockedCardAbilityIdList.Count == 0 ? val : throw new NotImplementedException();

    public Offset<CardAbilityData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var ability = CardAbilityData.CreateCardAbilityData(
            fbb, CardAbilityData.CreateUnlockedIdListVector(fbb, UnlockedCardAbilityIdList.ToArray()));
        if (finalize)
            CardAbilityData.FinishCardAbilityDataBuffer(fbb, ability);
        return ability;
    }

    public void Deserialize(CardAbilityData data) => UnlockedCardAbilityIdList = [.. FlatArray.ReadNumbers<int>(data.GetUnlockedIdListBytes())];

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
