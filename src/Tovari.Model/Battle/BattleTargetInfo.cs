namespace Tovari;

/// <summary>Summary of an opponent for the list from which the player selects one.</summary>
public class BattleTargetInfo : IFlatSerializable<BattleTargetInfoData>
{
    public BattleTargetInfo()
    {
    }

    /// <param name="trophyDownLimits">Lower limits for the change of trophies, by stars won.</param>
    public BattleTargetInfo(Player targetPlayer, Player ownPlayer, Dictionary<int, int> trophyDownLimits)
        : this(targetPlayer, ownPlayer, null, trophyDownLimits)
    {
    }

    public BattleTargetInfo(Player targetPlayer, Player ownPlayer, BattleMedalReward[]? medalRewards, Dictionary<int, int> trophyDownLimits)
    {
        var field = targetPlayer.Field;
        (UserId, Name, Trophy) = (targetPlayer.Id, targetPlayer.Name, targetPlayer.Trophy);
        (CastleLevel, Element) = (field.GetCastleLevel(), field.Element);
        Gold = field.MaxPotentialResourcesLooted.GetValueOrDefault(ResourceType.Gold);
        Wheat = field.MaxPotentialResourcesLooted.GetValueOrDefault(ResourceType.Wheat);
        Milk = field.MaxPotentialResourcesLooted.GetValueOrDefault(ResourceType.Milk);
        LeaderCard = targetPlayer.Teams == null ? null : targetPlayer.LeaderCard;
        WinTrophy = ownPlayer.CalculateGetTrophy(BattleResult.MAX_STARS, targetPlayer, trophyDownLimits);
        LoseTrophy = ownPlayer.CalculateGetTrophy(0, targetPlayer, trophyDownLimits);
        MedalRewards = medalRewards;
    }

    public long UserId { get; set; }

    public string Name { get; set; } = "";

    public int CastleLevel { get; set; }

    public CardElement Element { get; set; }

    public int Trophy { get; set; }

    /// <summary>Largest possible loot of gold. <see cref="Wheat"/> and <see cref="Milk"/> are the same for their resources.</summary>
    public int Gold { get; private set; }

    public int Wheat { get; private set; }

    public int Milk { get; private set; }

    public Card? LeaderCard { get; set; }

    /// <summary>Change of the player's trophies if he wins all stars.</summary>
    public int WinTrophy { get; set; }

    /// <summary>Change of the player's trophies if he wins no star.</summary>
    public int LoseTrophy { get; set; }

    public BattleMedalReward[]? MedalRewards { get; set; }

    /// <summary>Whether the player can still select this opponent.</summary>
    public bool Available { get; set; } = true;

    public Offset<BattleTargetInfoData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        if (finalize)
            throw new NoIdentifierException();
        var rewards = FlatArray.Serialize(fbb, MedalRewards ?? []);
        var name = fbb.CreateString(Name);
        var leader = LeaderCard?.Serialize(fbb, false) ?? default;
        return BattleTargetInfoData.CreateBattleTargetInfoData(fbb, UserId, name, CastleLevel, Element, Trophy, Gold, Wheat, Milk, leader,
            WinTrophy, LoseTrophy, BattleTargetInfoData.CreateMedalRewardsVector(fbb, rewards));
    }

    public void Deserialize(BattleTargetInfoData data)
    {
        (UserId, Name, CastleLevel, Element, Trophy) = (data.UserId, data.Name ?? "", data.CastleLevel, data.Element, data.Trophy);
        (Gold, Wheat, Milk) = (data.Gold, data.Wheat, data.Milk);
        LeaderCard = null;
        if (data.LeaderCard is { } leader)
            (LeaderCard = new()).Deserialize(leader);
        (WinTrophy, LoseTrophy) = (data.WinTrophy, data.LoseTrophy);
        MedalRewards = FlatArray.Deserialize<BattleMedalReward, BattleMedalRewardData>(data.MedalRewardsLength, data.GetMedalRewards);
        Available = true;
    }

    public override string ToString() => $"BattleTargetInfo[UserId:{UserId} Name:{Name} Trophy:{Trophy}]";
}
