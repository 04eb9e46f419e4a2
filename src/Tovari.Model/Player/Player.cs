using Velmora;

namespace Tovari;

/// <summary>
/// The state of one player. The user's own player has private data, too, and is changed by player commands. Other players only have their public
/// data.
/// </summary>
public partial class Player : IFlatSerializable<PlayerData>, IBaseFlatSerializable
{
    private static readonly DateTime AprilFoolsStart = new(2018, 3, 31, 15, 0, 0, DateTimeKind.Utc);

    private const int TEAM_COUNT = 5;

    private int selectedTeamIndex;

    /// <summary>For deserialization, and for tests that only need some of the data.</summary>
    public Player()
    {
    }

    /// <summary>Creates a new player.</summary>
    /// <param name="fillField">Whether to create the initial base. Otherwise the field is empty.</param>
    public Player(long userId, string name, bool fillField)
    {
        (Id, Name) = (userId, name);
        Resources = new UserResources(userId);
        Field = fillField ? Field.CreateInitialField(userId) : new Field();
        TutorialData = new TutorialData(TutorialStep.OPENING, false);
        CreateEmptyTeams();
        InitializeRank();
        LastReadNewsListDate = LastReadDirectMessageDate = TimeService.UtcNow;
        serializedMasterVersion = Masters.VERSION;
        UpdateRating();
        InitializeGenerals();
        InitializeReinforcements();
    }

    /// <summary>The player of the current session; null until his record is loaded.</summary>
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

    /// <summary>Progress in the tutorial. For other players, whose records don't contain it, the tutorial counts as over.</summary>
    public TutorialData TutorialData { get; private set; } = new(TutorialStep.END, true);

    public StorageData StorageData { get; private set; } = new();

    public StampDatabase StampDatabase => stampDatabase ??= new StampDatabase();

    public UserSettings Settings { get; set; } = new();

    public AlertIdAllocator AlertIdAllocator { get; private set; } = new();

    /// <summary>Whether this is another player, whose private data is missing.</summary>
    public bool IsAnonymous { get; set; }

    /// <summary>The set of masters from which the buildings of the base are taken. For the opponent in a stage, it depends on the stage.</summary>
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

    /// <summary>The teams that have cards.</summary>
    public List<Team> ActiveTeam => Teams.FindAll(static team => team.IsActive);

    /// <summary>The leader of the first team.</summary>
    public Card? LeaderCard
    {
        get
        {
            GuaranteeTeamsSane();
            return Teams.FirstOrDefault()?.GetLeaderCard();
        }
    }

    public int MaxFriend => 50;

    /// <summary>The stock of each kind of spell that the laboratory has unlocked, even if it is 0.</summary>
    public List<Spell> Spells => Field.GetAnyMapElement<MagicLaboratory>()?.SpellList ?? [];

    public bool IsAprilFools => IsAprilFoolsDay;

    /// <summary>
    /// Whether it is April 1, 2018 in Japan, regardless of the local time zone. On that day, some pictures differ, and units that stroll through a
    /// base also jump short distances that they otherwise walk.
    /// </summary>
    public static bool IsAprilFoolsDay => TimeService.CommandTimeOrUtcNow is var now && now >= AprilFoolsStart && now < AprilFoolsStart.AddDays(1);

    public void CreateEmptyTeams() => Teams = [.. Enumerable.Range(0, TEAM_COUNT).Select(static _ => new Team())];

    /// <summary>
    /// Fills the selected team with the player's first cards. Of several cards of the same type, evolved or not, only the first is taken, because a
    /// team with two of them can't fight.
    /// </summary>
    public void ClearAndFillSelectedTeam()
    {
        var cards = SelectedTeam.CardList;
        cards.Clear();
        cards.AddRange(Cards.DistinctBy(static card => card.Type.FirstCardTypeId()).Take(GetMaxCardNumberOfTeam()));
    }

    public bool HasTeamError() => SelectedTeam.GetErrorType(this) != TeamErrorType.None;

    public int GetBattleCost() => SelectedTeam.TotalCost(this);

    /// <summary>Makes sure that the selected team has a card. Doesn't charge the player anything, despite its name.</summary>
    public void PayForTeam() => GuaranteeTeamsSane();

    /// <summary>Returns the resource that battles cost.</summary>
    public BaseResource GetBattleResource() => Resources.Wheat;

    public bool CanAffordBattle() => GetBattleResource().CanAfford(GetBattleCost());

    /// <summary>Adjusts the size of the teams to the castle's level.</summary>
    public void OnChangeCastleLevel() => Teams.ForEach(team => team.UpdateMaxCard(GetMaxCardNumberOfTeam()));

    public int GetMaxCardNumberOfTeam()
    {
        if (Field.Castle is { } castle)
            return castle.MaxCardNum;
        LogService.LogWarning("this.Field.Castle == null");
        return Team.MAX_MEMBER_COUNT;
    }

    /// <summary>Returns how much mana the storages of the home base provide for battles.</summary>
    public int GetMaxMana() => Field.MapElements.OfType<ResourceStoreBuilding>().Sum(static storage => storage.MaxMana);

    public Spell? GetSpellBy(SpellLogicType logicType) => Spells.Find(spell => spell.SpellLogicType == logicType);

    public void TriggerOnSkillUsed() => OnSkillUsed?.Invoke();

    public void TriggerOnGeneralAbilityUsed() => OnGeneralAbilityUsed?.Invoke();

    /// <summary>Returns a copy for simulating a battle again. Copies the base, cards, teams and resources, and shares all other data.</summary>
    public Player CloneForReplay()
    {
        var clone = (Player)MemberwiseClone();
        clone.Field = Field.Clone();
        clone.Cards = Cards.ConvertAll(static card => card.Clone());
        clone.Teams = Teams.ConvertAll(team => team.Clone(clone));
        clone.Resources = Resources.Clone();
        return clone;
    }

    /// <summary>Removes the data that attackers don't need.</summary>
    public void OptimizeBattleTarget() => (Cards, Teams, questData, StageResults, IsAnonymous) = ([], [], null, new(), true);

    public override string ToString() => $"Player[{Name}::{Id}]";

    /// <summary>Makes sure that the selected team has a card. For other players no teams or cards are created.</summary>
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
