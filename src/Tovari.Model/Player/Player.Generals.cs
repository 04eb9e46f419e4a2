namespace Tovari;

/// <summary>The player's generals and their bonuses.</summary>
public partial class Player
{
    private const int INITIAL_GENERAL_ID = 101;
    private const int TUTORIAL_GENERAL_ID = 999;

    // The unlocked generals, by type id.
    private Dictionary<int, General> unlockedGenerals = [];
    private General? tutorialGeneral;
    private Dictionary<GeneralPassiveParamatersKey, GeneralPassiveParamaters> generalAlwaysPassiveParamaters = [];

    public event Action? RefreshGeneralPassiveParametersObservers;

    public void InitializeGenerals()
    {
        unlockedGenerals = [];
        var id = Master<GeneralType>.Exists(INITIAL_GENERAL_ID) ? INITIAL_GENERAL_ID : Master<GeneralType>.GetList().Min(static type => type.Id);
        CreateGeneral(id, 1);
        Teams.ForEach(team => team.SetGeneral(id, this));
    }

    public void CreateGeneral(int typeId, int level)
    {
        if (IsUnlockedGeneral(typeId))
            throw new VokCommonException("すでに開放済みです。");
        unlockedGenerals.Add(typeId, new General(typeId, level));
        RefreshGeneralPassiveParameters();
    }

    public bool IsUnlockedGeneral(int generalId) => unlockedGenerals.ContainsKey(generalId);

    /// <summary>Returns the general with this id. Until the tutorial is over, always returns the tutorial's general.</summary>
    /// <param name="forceGetLockedGeneral">Whether to return a locked general, too, in order to show him. Otherwise he causes an exception.</param>
    public General GetGeneral(int generalId, bool forceGetLockedGeneral = false)
    {
        if (TutorialData.IsNotOver)
            return tutorialGeneral ??= new General(TUTORIAL_GENERAL_ID);
        if (unlockedGenerals.TryGetValue(generalId, out var general))
            return general;
        return forceGetLockedGeneral ? new General(generalId) : throw new VokCommonException("未開放です。");
    }

    public General CurrentTeamGeneral() => SelectedTeam.GetGeneral(this);

    public List<General> GetUnlockedGenerals() => [.. unlockedGenerals.Values];

    /// <summary>Unlocks the general, or raises his level.</summary>
    public void UpgradeGeneral(int typeId)
    {
        var resource = Resources.GeneralResource;
        if (!unlockedGenerals.TryGetValue(typeId, out var general))
        {
            var type = Master<GeneralType>.Get(typeId);
            resource.Subtract(type.UnlockCost, ResourceChangeReason.GENERAL_UNLOCK, "::総大将アンロックに使用");
            CreateGeneral(typeId, 1);
            return;
        }
        // At the maximum level nothing is deducted, because LevelUp throws an exception.
        if (!general.IsMaxLevel)
            resource.Subtract(general.LevelUpCost, ResourceChangeReason.GENERAL_UPGRADE, "::総大将レベルアップに使用");
        general.LevelUp();
    }

    /// <summary>Sums up those bonuses of the unlocked generals that apply to all teams, even if another general leads them.</summary>
    public void RefreshGeneralPassiveParameters()
    {
        generalAlwaysPassiveParamaters = [];
        foreach (var type in unlockedGenerals.Values.SelectMany(static general => general.UnlockedAbilities.Values).Select(static ability => ability.Type))
        {
            if (type.Timing == GeneralAbilityTiming.ALWAYS)
                type.AddBonuses(generalAlwaysPassiveParamaters, false);
        }
        RefreshGeneralPassiveParametersObservers?.Invoke();
    }

    /// <summary>Returns the sum of all bonuses of one kind: those that always apply, and those of the team's general.</summary>
    public GeneralPassiveParamaters GetGeneralPassiveParamaters(Team? team, GeneralAbilityLogicType logicType, CardBranch branch) =>
        GetGeneralPassiveParamaters(team?.GetGeneral(this), logicType, branch, AbilityEnemyCategory.None);

    public GeneralPassiveParamaters GetGeneralPassiveParamaters(
        Team? team, GeneralAbilityLogicType logicType, AbilityEnemyCategory enemyCategory) =>
        GetGeneralPassiveParamaters(team?.GetGeneral(this), logicType, CardBranch.None, enemyCategory);

    public GeneralPassiveParamaters GetGeneralPassiveParamaters(General? general, GeneralAbilityLogicType logicType, CardBranch branch) =>
        GetGeneralPassiveParamaters(general, logicType, branch, AbilityEnemyCategory.None);

    public GeneralPassiveParamaters GetGeneralPassiveParamaters(
        General? general, GeneralAbilityLogicType logicType, CardBranch branch, AbilityEnemyCategory enemyCategory)
    {
        var sum = GeneralPassiveParamaters.Create(logicType, branch, enemyCategory, 0);
        if (generalAlwaysPassiveParamaters.TryGetValue(new(logicType, branch, enemyCategory), out var always))
            sum.Add(always, false);
        if (general != null)
            sum.Add(general.GetPassiveParamaters(logicType, branch, enemyCategory), false);
        return sum;
    }
}
