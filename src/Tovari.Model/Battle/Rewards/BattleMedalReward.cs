/*
 * Pairs material ids with amounts for one medal and moves them in and out of FlatBuffers.
 * Serialize splits the pairs into two parallel vectors, and Deserialize joins them again by index,
 * so both vectors must keep the same order. GetBattleMedalRewardSets turns the current pairs into
 * reward elements, each marked as not yet received.
 */
using Velmora;

namespace Tovari;

/// <summary>The evolution materials that a battle offers for one of its medals.</summary>
public class BattleMedalReward : IFlatSerializable<BattleMedalRewardData>
{
    public BattleMedalReward()
    {
    }

    public BattleMedalReward(RewardEvolutionMaterialData[] rewards) => Rewards = rewards;

    public RewardEvolutionMaterialData[] Rewards { get; private set; } = [];

    public static BattleMedalReward[] CreateSample() =>
        [Create((80000101, 1)), Create((80000102, 2), (80000101, 2)), Create((80000104, 3), (80000103, 1))];

    public BattleMedalRewardSet[] GetBattleMedalRewardSets() =>
        [.. Rewards.Select(static reward => new BattleMedalRewardSet(new EvolutionMaterial(reward.TypeId, reward.Value), false))];

    public Offset<BattleMedalRewardData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // The table can only be nested in another buffer, so a request to finish it as a root
        // fails before anything is written.
        if (finalize)
            throw new NoIdentifierException();
        // Both vectors must be complete before the table that refers to them is started.
        var types = BattleMedalRewardData.CreateTypeIdsVector(fbb, [.. Rewards.Select(static reward => reward.TypeId)]);
        var values = BattleMedalRewardData.CreateValuesVector(fbb, [.. Rewards.Select(static reward => reward.Value)]);
        return BattleMedalRewardData.CreateBattleMedalRewardData(fbb, types, values);
    }

    public void Deserialize(BattleMedalRewardData data)
    {
        // Without any amounts, every material gets 0. A partial list is rejected: three ids with
        // two amounts throw, while surplus amounts are ignored.
        var values = FlatArray.ToNumbers<int>(data.GetValuesBytes());
        if (values.Length > 0 && values.Length < data.TypeIdsLength)
            throw RecordVerifier.CreateError("a medal's reward", "has materials without an amount");
        Rewards = [.. FlatArray.ToNumbers<int>(data.GetTypeIdsBytes())
            .Select((type, i) => new RewardEvolutionMaterialData(type, values.ElementAtOrDefault(i)))];
    }

    public override string ToString() => "BattleMedalReward:" + string.Concat<RewardEvolutionMaterialData>(Rewards);

    private static BattleMedalReward Create(params (int Type, int Amount)[] materials) =>
        new([.. materials.Select(static material => new RewardEvolutionMaterialData(material.Type, material.Amount))]);
}

/// <param name="IsGot">Whether the player has already received the reward.</param>
public readonly record struct BattleMedalRewardSet(IBattleRewardElement Reward, bool IsGot);
