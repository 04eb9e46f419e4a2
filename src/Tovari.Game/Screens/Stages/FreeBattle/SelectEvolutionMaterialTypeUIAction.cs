/*
 * Leads from a choice of material kind to a list of opponents. Once the view is created, it asks
 * for the kinds, and OnReceivedResults either closes the window with a message or builds the
 * subview, whose tiles ProcessElement fills. A tap on an unlocked tile goes through OnClickEvent
 * to TrySearch, which checks the player's resources and opens the next window. The session's last
 * search, read through GetPaidOpponents, decides which kind is free, so prices are worked out
 * again whenever the player returns here.
 */
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Lets the player select which kind of materials he wants to win in a free battle.</summary>
public class SelectEvolutionMaterialTypeUIAction : GUISharedViewAction<SelectEvolutionMaterialTypeUIView>
{
    public SelectEvolutionMaterialTypeUIAction()
    {
        OnClick("BoostButton", static button => new BoostBattleMenuUIAction().Perform(button));
        Properties.Add(Visible("Boost", BoostBattleTicket.IsReleasedAny()));
    }
}

public class SelectEvolutionMaterialTypeUIView : BeforeBattleUIView
{
    /// <summary>Level of the player's castle, counted from 0.</summary>
    private readonly int playerLevel = Player.Instance!.Field.GetCastleLevel();
    /// <summary>
    /// Read once, when the view is constructed. Later refreshes reuse this amount and only decide
    /// again, for each kind, whether it is shown or replaced by 0.
    /// </summary>
    private readonly (ResourceType Type, int Amount) price = Player.Instance!.CalculateSearchBattleTargetsResource();
    /// <summary>
    /// Filled by ProcessElement and read by OnReturn. Locked tiles are left out because they show a
    /// castle level instead of a price.
    /// </summary>
    private readonly List<(EvolutionMaterialKind Kind, SelectEvolutionMaterialTypeItemComponent Tile)> unlockedTiles = [];

    public SelectEvolutionMaterialTypeUIView() => TemplatePathList.Add(GUITemplatePaths.SELECT_EVOLUTION_MATERIAL_TYPE_MENU);

    public EvolutionMaterialSelecterSubview? Subview { get; private set; }

    /// <summary>Called when the list has been created.</summary>
    public Action? CreateSubviewCallback { get; set; }

    public override BeforeBattleCategory BeforeBattleCategory => BeforeBattleCategory.MultiBattle;

    /// <summary>Queries the kinds of materials, and then creates the list.</summary>
    public void GetEvolutionMaterialTypes()
    {
        // Without a server the results are handled immediately, so the list is built while
        // OnCreated is still running. With one, Subview stays null until the answer arrives.
        if (GameLogicComponent.UseNetwork())
            GameLogicComponent.WhenAnswered(GameLogicComponent.ExecuteBattleService(new GetEvolutionMaterialTypesCommand()), OnReceivedResults);
        else
            OnReceivedResults(FreeBattleRewards.GetMaterialKinds());
    }

    public void OnReceivedResults(SelectEvolutionMaterialTypes types)
    {
        // The response may arrive after the player has left the window.
        if (!RootObject.Exists())
            return;
        switch (types.Error)
        {
            case SelectEvolutionMaterialTypes.ErrorType.NONE:
                CreateSubview(types);
                break;
            case SelectEvolutionMaterialTypes.ErrorType.EMPTY_LIST:
                CloseWithMessage("選択可能な素材リストがありません。");
                break;
            case SelectEvolutionMaterialTypes.ErrorType.MAINTENANCE:
                CloseWithMessage(UIUtils.ConversionBattleTargetErrorType(SelectBattleTargetErrorType.MAINTENANCE));
                break;
            default:
                throw new InvalidOperationException("Unexpected GetEvolutionMaterialTypesErrorType type!");
        }
    }

    /// <summary>Opens the list of opponents if the player can pay for the search and the battle. If not, offers him the missing resources.</summary>
    /// <returns>Whether the list was opened.</returns>
    public bool TrySearch(EvolutionMaterialKind kind)
    {
        // A list that isn't null has already been paid for, so the price of a search is then not
        // checked. The cost of the battle is checked in both cases.
        var (player, opponents) = (Player, SelectBattlePlayerUIAction.GetPaidOpponents(kind));
        if (opponents == null && !player.Resources.GetResourceByType(price.Type)!.CanAfford(price.Amount))
        {
            VisibleNeedMoreResource();
            return false;
        }
        if (player.CanAffordBattle())
        {
            // Nothing is subtracted here. If opponents is null, the next window searches, and its
            // view subtracts the price when the search succeeds.
            new SelectBattlePlayerUIAction(kind, opponents).Perform(RootObject);
            return true;
        }
        // The message names only the missing part: with a cost of 500 and 300 wheat, it says 200.
        var cost = player.GetBattleCost();
        NeedMoreResourceUIAction.Create(
            player, ResourceType.Wheat, cost, static () => { },
            UIStrings.Get("INSUFFICIENT_MANA_MESSAGE", UIUtils.ToAmount(cost - player.Resources.GetResourceAmountByType(ResourceType.Wheat))),
            UIUtils.IconType.Mana, UIStrings.Get("MAXIMUM_MANA"), null, null);
        return false;
    }

    protected override void CreateHeader()
    {
        base.CreateHeader();
        UpdateProperties([
            Text("InfoLabel", UIStrings.Get("SELECT_EVOLUTION_MATERIAL")),
            Text("SingleLabel", "財宝"),
            Visible("HeaderButton_Single", true),
            new GUIControllerInfo
            {
                Name = "ButtonSingle",
                ClickEvent = static button => ItemBoxUIAction.CreatePerform(button.SceneObject, [ItemBox.CategoryType.EvolutionMaterial]),
            },
        ]);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        GetEvolutionMaterialTypes();
    }

    protected override void OnReturn()
    {
        base.OnReturn();
        // Subview is still null if the player comes back from another window before the kinds have
        // been received.
        Subview?.OnReturn();
        // Opening the opponents of one kind replaces the kind that the session remembers. If A was
        // free and the player then searched for B, A must show the full price again.
        foreach (var (kind, tile) in unlockedTiles)
            tile.ShowPrice(GetPrice(kind));
    }

    private void CreateSubview(SelectEvolutionMaterialTypes types)
    {
        Subview = new EvolutionMaterialSelecterSubview(this, FirstordefaultComponent<UISortedGrid>()?.SceneObject, types.Results, playerLevel,
            ProcessElement, GUITemplatePaths.SELECT_EVOLUTION_MATERIAL_TYPE_ITEM);
        Subview.Create();
        CreateSubviewCallback?.Invoke();
        RefreshCaches();
    }

    private void ProcessElement(VKUIDragPanelContentComponent element, VKUIButtonComponent button, SelectEvolutionMaterialTypeStatus status)
    {
        var tile = element.SceneObject.GetComponent<SelectEvolutionMaterialTypeItemComponent>()!;
        // Must agree with the comparison in EvolutionMaterialSelecterSubview, which names the tile
        // and enables its button. Levels count from 0 but are shown from 1: a ReleaseCastleLevel
        // of 4 is displayed as 5, and a playerLevel of 4 already unlocks the kind.
        if (playerLevel < status.ReleaseCastleLevel)
        {
            tile.SetDisableProperty(status.ReleaseCastleLevel + 1, status);
            button.CallDisableButtonEvent = true;
            button.ClickEvent += _ => new NotificationLabelUIAction($"城レベル{status.ReleaseCastleLevel + 1}から選べます。", UIUtils.WARNING_COLOR).Perform();
            return;
        }
        unlockedTiles.Add((status.Kind, tile));
        tile.SetEnableProperty(GetPrice(status.Kind), status);
        button.ClickEvent += _ => OnClickEvent(status.Kind);
    }

    private int GetPrice(EvolutionMaterialKind kind) => SelectBattlePlayerUIAction.GetPaidOpponents(kind) == null ? price.Amount : 0;

    private void OnClickEvent(EvolutionMaterialKind kind)
    {
        // TrySearch doesn't check this itself. While free battles aren't released, a tap on an
        // unlocked kind has no effect.
        if (Player.Field.Castle!.IsReleasedFreeBattle)
            TrySearch(kind);
    }

    private void CloseWithMessage(string message)
    {
        Back();
        MessageBoxUIAction.CreatePopup("情報", message);
    }
}
