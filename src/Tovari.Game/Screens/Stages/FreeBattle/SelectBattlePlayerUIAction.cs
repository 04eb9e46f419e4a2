using Tovari.Engine;

namespace Tovari;

/// <summary>Lists opponents from whom the player can win the selected kind of materials.</summary>
public class SelectBattlePlayerUIAction : GUISharedViewAction<SelectBattlePlayerUIView>
{
    /// <summary>
    /// Time for which the search button ignores further taps, in seconds. Prevents a double tap from paying for two searches.
    /// </summary>
    private const double TapIgnoreTime = 0.5;

    private List<BattleTargetInfo>? tempTargetList;
    private double lastSearchTime = double.NegativeInfinity;

    /// <param name="targetList">Opponents that were found before, or null to search for new ones.</param>
    public SelectBattlePlayerUIAction(EvolutionMaterialKind selectedMaterialType, List<BattleTargetInfo>? targetList)
    {
        tempTargetList = targetList;
        View.SelectedMaterialType = selectedMaterialType;
        OnClick("ButtonSingle", SearchAgain);
    }

    /// <summary>
    /// Returns the opponents of the last search, for whom the player doesn't have to pay again. Null if none are available, or if that search was for
    /// another kind.
    /// </summary>
    public static List<BattleTargetInfo>? GetPaidOpponents(EvolutionMaterialKind kind)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        return session.SelectedEvolutionMaterialKind == kind && session.BattleTargetInfos?.Exists(static opponent => opponent.Available) == true
            ? session.BattleTargetInfos
            : null;
    }

    /// <summary>If the session still has a list of opponents, reopens it, or the list of materials if no opponent is left.</summary>
    public static void ReturnFromBattle()
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        if (session.BattleTargetInfos is not { } opponents)
            return;
        session.BattleTargetInfos = null;
        CheckAttackMenuUIAction.TryPerform(Player.Instance!, AttackMenuUIView.Tab.Normal, null);
        new SelectEvolutionMaterialTypeUIAction().Perform();
        if (opponents.Exists(static opponent => opponent.Available))
            new SelectBattlePlayerUIAction(session.SelectedEvolutionMaterialKind, opponents).Perform();
    }

    protected override void OnPerform(SceneObject? sender)
    {
        (GameLogicComponent.SelectedEvolutionMaterialKind, GameLogicComponent.BattleTargetInfos) = (View.SelectedMaterialType, null);
        View.Create();
        if (tempTargetList != null)
            View.UpdateWithBattleTargets(tempTargetList);
        else
            View.SearchBattleTargets(View.SelectedMaterialType);
        tempTargetList = null;
    }

    private void SearchAgain()
    {
        if (Time.ClampedRealNow - lastSearchTime < TapIgnoreTime)
            return;
        lastSearchTime = Time.ClampedRealNow;
        var (type, price) = Player.CalculateSearchBattleTargetsResource();
        if (Player.Resources.GetResourceByType(type)!.CanAfford(price))
            View.SearchBattleTargets(View.SelectedMaterialType);
        else
            View.VisibleNeedMoreResource();
    }
}

public class SelectBattlePlayerUIView : BeforeBattleUIView
{
    public SelectBattlePlayerUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.SELECT_BATTLE_PLAYER_MENU);
        Properties.Add(Text("OtherSearchGoldLabel", UIUtils.ToAmount(Player.CalculateSearchBattleTargetsResource().Amount)));
        Properties.Add(Text("ScoreLabel", UIUtils.ToAmount(Player.Trophy)));
        Properties.Add(Text("InfoLabel", UIStrings.Get("SELECT_BATTLE_PLAYER")));
        Properties.Add(Text("SingleLabel", "探し直す"));
        // Hidden without a server, because trophies are for battles against other players.
        Properties.Add(Visible("Score", GameLogicComponent.UseNetwork()));
    }

    /// <summary>Raised when the list has been rebuilt.</summary>
    public event Action CreateItemEndObservers = static () => { };

    public BattlePlayerSelecterSubview? Subview { get; private set; }

    public List<BattleTargetInfo>? BattleTargetInfos { get; private set; }

    public EvolutionMaterialKind SelectedMaterialType { get; set; }

    /// <summary>The time when the opponents were displayed. Without a server, boosts that were active then apply to the battle.</summary>
    public DateTime DisplayTime { get; private set; }

    public override BeforeBattleCategory BeforeBattleCategory => BeforeBattleCategory.MultiBattle;

    /// <summary>Returns the text for a label, which depends on the label's name. Empty for unknown names.</summary>
    public static string GetParameter(Label label, BattleTargetInfo info) => label.SceneObject.Name switch
    {
        "NameLabel" => info.Name,
        "TrophyLabel" => $"{info.WinTrophy}/{info.LoseTrophy}",
        "GoldLabel" => UIUtils.ToAmount(info.Gold),
        "WheatLabel" => UIUtils.ToAmount(info.Wheat),
        "MilkLabel" => UIUtils.ToAmount(info.Milk),
        "LevelLabel" => $"レベル{info.CastleLevel + 1}",
        _ => "",
    };

    public void SearchBattleTargets(EvolutionMaterialKind? selectedMaterialType = null)
    {
        var session = GameLogicComponent;
        // Shortly before maintenance the player would pay for opponents whom he can't attack any more.
        if (session.IsMaintenanceCountdown)
            OnReceivedTargets(new BattleTargets(BattleTargetsError.MAINTENANCE));
        else if (session.UseNetwork())
            session.WhenAnswered(session.ExecuteBattleService(new GetBattleTargetsCommand(selectedMaterialType)), OnReceivedTargets);
        else
            OnReceivedTargets(FreeBattleRewards.FindOpponents(Player, selectedMaterialType ?? SelectedMaterialType, session.LoadFreeBattleTown));
    }

    public void OnReceivedTargets(BattleTargets targets)
    {
        if (targets.Error == BattleTargetsError.NONE)
        {
            // Subtracted even if the window is closed, because the server has already taken the price.
            var (type, price) = Player.CalculateSearchBattleTargetsResource();
            Player.Resources.GetResourceByType(type)!.Subtract(price, ResourceChangeReason.UNKNOWN);
        }
        if (!RootObject.Exists())
        {
            // Keeps the opponents that the player has paid for, so that they are shown when he returns.
            if (targets.Error == BattleTargetsError.NONE && GameLogicComponent.SelectedEvolutionMaterialKind == SelectedMaterialType)
                GameLogicComponent.BattleTargetInfos = targets.BattleTargetInfos;
            return;
        }
        switch (targets.Error)
        {
            case BattleTargetsError.NONE:
                UpdateWithBattleTargets(targets.BattleTargetInfos ?? []);
                break;
            case BattleTargetsError.NOT_ENOUGH_MONEY:
                VisibleNeedMoreResource();
                break;
            case BattleTargetsError.MAINTENANCE:
                Back();
                MessageBoxUIAction.CreatePopup("情報", UIUtils.ConversionBattleTargetErrorType(SelectBattleTargetErrorType.MAINTENANCE));
                break;
            case BattleTargetsError.TEAM_ERROR:
                Back();
                new TeamHasErrorUIAction(Player, null, -1, isEnableTransition: true).Perform();
                break;
            default:
                throw new InvalidOperationException("Unexpected BattleTargetsError type!");
        }
    }

    public void UpdateWithBattleTargets(List<BattleTargetInfo> list)
    {
        (BattleTargetInfos, DisplayTime) = (list, TimeService.UtcNow);
        Subview!.CreateItems();
        RefreshCaches();
        UpdateProperty(Text("InfoLabel", UIStrings.Get(list.Count == 0 ? "NO_BATTLE_PLAYER" : "SELECT_BATTLE_PLAYER")));
        CreateItemEndObservers();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Subview = new BattlePlayerSelecterSubview(
            this, FirstordefaultComponent<UISortedGrid>()?.SceneObject, ProcessElement, GUITemplatePaths.SELECT_BATTLE_PLAYER_ITEM);
        Subview.Create();
    }

    private void ProcessElement(VKUIDragPanelContentComponent element)
    {
        var info = BattleTargetInfos![element.Index];
        foreach (var label in element.SceneObject.GetComponentsInChildren<Label>())
        {
            if (GetParameter(label, info) is { Length: > 0 } text)
                label.Text = text;
        }
        element.SceneObject.GetComponent<SelectBattlePlayerItemComponent>()?.SetProperty(info, SelectedMaterialType);
    }
}
