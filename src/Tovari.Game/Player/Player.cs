namespace Tovari;

/// <summary>The whole state of one player.</summary>
public partial class Player : IFlatSerializable<PlayerData>, IBaseFlatSerializable
{
    public Player()
    {
    }

    public Player(long userId, string name, bool fillField)
    {
        (Id, Name) = (userId, name);
        Resources = new UserResources(userId);
        Field = fillField ? Field.CreateInitialField(userId) : new Field();
        Teams.Add(new Team());
    }

    /// <summary>The player of this session; null before the record is there.</summary>
    public static Player? Instance { get; set; }

    public long Id { get; set; }

    /// <summary>The home base.</summary>
    public Field Field { get; set; } = null!;

    public UserResources Resources { get; set; } = null!;

    public StageResultDatabase StageResults { get; } = new();

    public QuestData QuestData { get; } = new();

    /// <summary>Teams take as many cards as the castle's level allows.</summary>
    public void OnChangeCastleLevel()
    {
    }

    public string Name { get; set; } = "";

    /// <summary>The set of masters that the home base is built from.</summary>
    public MapElementMasterType MapElementMasterType { get; set; }

    public UserSettings Settings { get; set; } = new();

    public int Trophy => Resources.GetResourceAmountByType(ResourceType.Trophy);

    public List<Card> Cards { get; } = [];

    public List<Team> Teams { get; } = [];

    public int SelectedTeamIndex { get; set; }

    public Team SelectedTeam => Teams[SelectedTeamIndex];

    public Card? LeaderCard => SelectedTeam.GetLeaderCard();

    public TutorialData TutorialData { get; } = new();

    public List<int> GotCardTypeIdList { get; } = [];

    public Velmora.ItemBox ItemBox { get; } = new();

    public bool IsAprilFools => false;

    public bool CanAddCard(int num) => throw new NotImplementedException();

    public void AddCard(Card addCard, ResourceChangeReason reason, string comm, long presentId) => throw new NotImplementedException();

    public void UpdateGotCardInfos(int cardTypeId) => throw new NotImplementedException();

    public bool HasEnoughLimitBreakingMaterial(Card baseCard) => throw new NotImplementedException();

    /// <summary>What a boost multiplies the experience of battles by.</summary>
    public FixedPoint BoostBattleExpRate => throw new NotImplementedException();

    public bool IsBoostBattleExp(DateTime utcTime) => false;

    /// <summary>What the wheat storages of the home base hold for battles.</summary>
    public int GetMaxMana() => Field.MapElements.OfType<ResourceStoreBuilding>().Sum(static storage => storage.MaxMana);

    /// <summary>What battles are paid with.</summary>
    public BaseResource GetBattleResource() => Resources.GetResourceByType(ResourceType.Wheat)!;

    public General GetGeneral(int generalId, bool forceGetLockedGeneral) => new(generalId);

    public bool IsUnlockedGeneral(int generalId) => Master<GeneralType>.Exists(generalId);

    /// <summary>The sum of all bonuses of the kind: those of the player and of the team's general.</summary>
    public GeneralPassiveParamaters GetGeneralPassiveParamaters(Team? team, GeneralAbilityLogicType logicType, CardBranch branch) =>
        GeneralPassiveParamaters.Create(logicType, branch, 0);

    public GeneralPassiveParamaters GetGeneralPassiveParamaters(
        Team? team, GeneralAbilityLogicType logicType, AbilityEnemyCategory enemyCategory) =>
        GeneralPassiveParamaters.Create(logicType, CardBranch.None, enemyCategory, 0);

    public GeneralPassiveParamaters GetGeneralPassiveParamaters(General general, GeneralAbilityLogicType logicType, CardBranch branch) =>
        GeneralPassiveParamaters.Create(logicType, branch, 0);

    /// <summary>The attacker's change of trophies, at least that of the limits.</summary>
    public int CalculateGetTrophy(int stars, Player defender, Dictionary<int, int> trophyDownLimits)
    {
        var expectation = FixedPoint.Exp10(FixedPoint.Create(defender.Trophy - Trophy) / 400).GetRaw();
        var chance = (256 << 16) / (expectation + 256);
        var change = stars > 0 ? stars * 20 * (65536 - chance) : 40 * -chance;
        change = (change + 128 >> 8) + 128 >> 8;
        return Math.Max(trophyDownLimits[stars], stars > 0 ? Math.Clamp(change, 0, 59) : Math.Clamp(change, -39, 0));
    }

    /// <summary>The cards of the reinforcement castle that are ready, each with its number of units.</summary>
    public List<Pair<Card, int>> GetAvailableReinforcementContents() => throw new NotImplementedException();

    public List<Pair<Card, int>> GetTutorialReinforcementContents() => throw new NotImplementedException();

    public int GetTutorialReinforcementDamage() => throw new NotImplementedException();

    /// <summary>The damage that calls the reinforcements; 0 without a castle for them.</summary>
    public int GetAvailableReinforcementDamage() => Field.GetAnyMapElement<ReinforcementCastle>()?.AvailableDamage ?? 0;

    public int GetAvailableReinforcementUnitCount() => throw new NotImplementedException();

    public void PayForTeam() => throw new NotImplementedException();

    public void TriggerOnSkillUsed() => throw new NotImplementedException();

    public void TriggerOnGeneralAbilityUsed() => throw new NotImplementedException();

    public Offset<PlayerData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(PlayerData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
