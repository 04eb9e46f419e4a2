using Velmora;

namespace Tovari;

/// <summary>
/// The whole state of one player: his own record, or as much of somebody else's as others may see. Own records are changed
/// by player commands.
/// </summary>
public partial class Player : IFlatSerializable<PlayerData>, IBaseFlatSerializable
{
    private static readonly DateTime AprilFoolsStart = new(2018, 3, 31, 15, 0, 0, DateTimeKind.Utc);

    private const int TEAM_COUNT = 5;

    private int selectedTeamIndex;

    /// <summary>For records, and for somebody with nothing but a base.</summary>
    public Player()
    {
    }

    /// <summary>A newcomer.</summary>
    /// <param name="fillField">With the first base; else the field stays empty.</param>
    public Player(long userId, string name, bool fillField)
    {
        (Id, Name) = (userId, name);
        Resources = new UserResources(userId);
        Field = fillField ? Field.CreateInitialField(userId) : new Field();
        TutorialData = new TutorialData(TutorialStep.OPENING, false);
        CreateEmptyTeams();
        BeginRank();
        LastReadNewsListDate = LastReadDirectMessageDate = TimeService.UtcNow;
        serializedMasterVersion = Masters.VERSION;
        UpdateRating();
        InitializeGenerals();
        InitializeReinforcements();
    }

    /// <summary>The player of this session; null before the record is there.</summary>
    public static Player? Instance
    {
        get => SessionState.Current.Player;
        set => SessionState.Current.Player = value;
    }

    public event Action? OnSkillUsed;

    public event Action? OnGeneralAbilityUsed;

    public long Id { get; set; }

    public string Name { get; set; } = "";

    /// <summary>The home base.</summary>
    public Field Field { get; set; } = null!;

    public UserResources Resources { get; set; } = null!;

    public ItemBox ItemBox { get; private set; } = new();

    public QuestData QuestData => questData ??= new QuestData();

    public CampaignData.StageResultDatabase StageResults { get; private set; } = new();

    /// <summary>Over, unless the record says otherwise.</summary>
    public TutorialData TutorialData { get; private set; } = new(TutorialStep.END, true);

    public StorageData StorageData { get; private set; } = new();

    public StampDatabase StampDatabase => stampDatabase ??= new StampDatabase();

    public UserSettings Settings { get; set; } = new();

    public AlertIdAllocator AlertIdAllocator { get; private set; } = new();

    /// <summary>Somebody else's record, without what only its owner may know.</summary>
    public bool IsAnonymous { get; set; }

    /// <summary>Which buildings the base is made of: those of the stage that is played.</summary>
    public MapElementMasterType MapElementMasterType { get; set; }

    public List<Team> Teams { get; private set; } = [];

    public int SelectedTeamIndex
    {
        get
        {
            GuaranteeTeamsSane();
            return selectedTeamIndex;
        }
        set => selectedTeamIndex = value;
    }

    public Team SelectedTeam => Teams[SelectedTeamIndex];

    /// <summary>Those with cards.</summary>
    public List<Team> ActiveTeam => Teams.FindAll(static team => team.IsActive);

    /// <summary>Of the first team.</summary>
    public Card? LeaderCard
    {
        get
        {
            GuaranteeTeamsSane();
            return Teams.FirstOrDefault()?.GetLeaderCard();
        }
    }

    /// <summary>How many friends he can have.</summary>
    public int MaxFriend => 50;

    /// <summary>What the laboratory keeps.</summary>
    public List<Spell> Spells => Field.GetAnyMapElement<MagicLaboratory>()?.SpellList ?? [];

    public bool IsAprilFools => IsAprilFoolsDay;

    /// <summary>One day at the game's home. The same moment everywhere, since it changes how far units jump.</summary>
    public static bool IsAprilFoolsDay => TimeService.CommandTimeOrUtcNow is var now && now >= AprilFoolsStart && now < AprilFoolsStart.AddDays(1);

    public void CreateEmptyTeams() => Teams = [.. Enumerable.Range(0, TEAM_COUNT).Select(static _ => new Team())];

    /// <summary>With the first cards of the box. A team can't fight with two of one line.</summary>
    public void ClearAndFillSelectedTeam()
    {
        var cards = SelectedTeam.CardList;
        cards.Clear();
        cards.AddRange(Cards.DistinctBy(static card => card.Type.FirstCardTypeId()).Take(GetMaxCardNumberOfTeam()));
    }

    public bool HasTeamError() => SelectedTeam.GetErrorType(this) != TeamErrorType.None;

    public int GetBattleCost() => SelectedTeam.TotalCost(this);

    /// <summary>The battle begins with a sane team. It is paid for at its end.</summary>
    public void PayForTeam() => GuaranteeTeamsSane();

    /// <summary>What battles are paid with.</summary>
    public BaseResource GetBattleResource() => Resources.Wheat;

    public bool CanAffordBattle() => GetBattleResource().CanAfford(GetBattleCost());

    /// <summary>Teams take as many cards as the castle's level allows.</summary>
    public void OnChangeCastleLevel() => Teams.ForEach(team => team.UpdateMaxCard(GetMaxCardNumberOfTeam()));

    public int GetMaxCardNumberOfTeam()
    {
        if (Field.Castle is { } castle)
            return castle.MaxCardNum;
        LogService.LogWarning("this.Field.Castle == null");
        return Team.MAX_MEMBER_COUNT;
    }

    /// <summary>What the wheat storages of the home base hold for battles.</summary>
    public int GetMaxMana() => Field.MapElements.OfType<ResourceStoreBuilding>().Sum(static storage => storage.MaxMana);

    public Spell? GetSpellBy(SpellLogicType logicType) => Spells.Find(spell => spell.SpellLogicType == logicType);

    public void TriggerOnSkillUsed() => OnSkillUsed?.Invoke();

    public void TriggerOnGeneralAbilityUsed() => OnGeneralAbilityUsed?.Invoke();

    /// <summary>A copy on which a battle can be fought again. It shares what battles don't change.</summary>
    public Player CloneForReplay()
    {
        var clone = (Player)MemberwiseClone();
        clone.Field = Field.Clone();
        clone.Cards = Cards.ConvertAll(static card => card.Clone());
        clone.Teams = Teams.ConvertAll(team => team.Clone(clone));
        clone.Resources = Resources.Clone();
        return clone;
    }

    /// <summary>Leaves out what attackers don't need.</summary>
    public void OptimizeBattleTarget() => (Cards, Teams, questData, StageResults, IsAnonymous) = ([], [], null, new(), true);

    public override string ToString() => $"Player[{Name}::{Id}]";

    /// <summary>Makes sure that there is a selected team with a card in it. Others' records are left as they are.</summary>
    private void GuaranteeTeamsSane()
    {
        foreach (var team in Teams)
            team.GuaranteeSane(Cards);
        if (selectedTeamIndex < 0 || selectedTeamIndex >= Teams.Count)
            selectedTeamIndex = 0;
        if (Teams.Count > 0 && Teams[selectedTeamIndex].IsActive)
            return;
        if (Teams.FindIndex(static team => team.IsActive) is >= 0 and var active)
        {
            selectedTeamIndex = active;
            return;
        }
        if (IsAnonymous)
            return;

        if (Teams.Count == 0)
            CreateEmptyTeams();
        if (Cards.Count == 0)
        {
            LogService.LogWarning("Player has no cards?!");
            AddInitialCard();
        }
        Teams[selectedTeamIndex].CardList.Add(Cards[0]);
    }
}
