using Tovari.Engine;

namespace Tovari;

public class EvolutionDialogUIView : GUIStackableView
{
    private const float TimerIntervalSeconds = 0.25f;

    /// <summary>A cell for each material that the template has room for.</summary>
    private readonly List<EvolutionMaterialCharactorComponent> materialCompsCache = [];

    private EvolutionDialogComponent? evoComp;

    public EvolutionDialogUIView()
    {
        WindowTitle = UIStrings.Get("EVOLUTION_LAB");
        TemplatePathList.Add(GUITemplatePaths.EVOLUTION_DIALOG);
    }

    /// <summary>The card to evolve.</summary>
    public Card? BaseElem { get; set; }

    public EvolutionLaboratory? Labo { get; set; }

    /// <summary>Whether the player has come from the card box and can go back to it.</summary>
    public bool HasParent { get; set; }

    /// <summary>Whether the card can evolve or what prevents it, as last shown to the player.</summary>
    public CanEvolveType CanEvolveType { get; private set; }

    /// <summary>Shows the materials and the price of an evolution that hasn't begun.</summary>
    public void CreateWaitingInfos()
    {
        ShowMenu(EvolutionDialogComponent.Menu.Waiting, "EVOLUTION_LAB");
        for (var i = 0; RootObject!.FindInChildren("Material" + i) is { } place; i++)
        {
            var cell = AddChild(place, LoadTemplateByOption(GUITemplatePaths.EVOLUTION_MATEIRAL)).GetComponent<EvolutionMaterialCharactorComponent>()!;
            cell.SceneObject.GetComponent<VKUIButtonComponent>()!.ClickEvent += _ => ShowMaterial(cell);
            materialCompsCache.Add(cell);
        }
        CheckWaitingInfos();
    }

    /// <summary>Updates the materials, the price and the start button. Does nothing if an evolution is running.</summary>
    public void CheckWaitingInfos()
    {
        if (!RootObject.Exists() || Labo!.IsExecuteEvolution)
            return;
        var card = BaseElem!;
        var materials = card.GetEvolutionMaterialTypes().Keys.ToList();
        for (var i = 0; i < materialCompsCache.Count; i++)
        {
            if (i < materials.Count)
                materialCompsCache[i].Show(card, materials[i]);
            else
                materialCompsCache[i].Hide();
        }
        CanEvolveType = card.CheckSelectEvolution(Player);
        var canEvolve = CanEvolveType == CanEvolveType.Ok;
        UpdateProperties(
        [
            Text("WaitingErrorLabel", UIUtils.ConvertCanEvolveTypeToDisplay(CanEvolveType, card), !canEvolve),
            Text("TotalTimeLabel", UIUtils.RemainingTime(card.EvolutionTime), canEvolve),
            Visible("TimeTitleSprite", canEvolve),
            Text("EvolutionCostLabel", UIUtils.GetResourceAmountStringForBitMap(card.GetEvolutionResource(), UIUtils.WARNING_COLOR_STRING_2)),
            new GUIControllerInfo { Name = "StartEvolutionButton", Enabled = canEvolve, CallDisableButtonEvent = true },
        ]);
    }

    /// <summary>Shows that a quest must be completed before the evolution.</summary>
    public void CreateUnreleasedInfos() => ShowMenu(EvolutionDialogComponent.Menu.Unreleased, "EVOLUTION_LAB");

    public void CreateRunningInfos()
    {
        ShowMenu(EvolutionDialogComponent.Menu.Running, "IN_EVOLUTION");
        CheckRunningInfos();
        var timer = RootObject!.AddComponent<VKUITimerComponent>();
        timer.Interval = TimerIntervalSeconds;
        timer.IntervalEvent += OnTimer;
        timer.Activate();
    }

    /// <summary>Updates the remaining time, and the button that finishes the evolution. Does nothing if no evolution is running.</summary>
    public void CheckRunningInfos()
    {
        if (!RootObject.Exists() || !Labo!.IsExecuteEvolution)
            return;
        // Without enough gems, the button looks disabled, but the player can tap it to find out how to get more.
        UpdateProperties([new GUIControllerInfo { Name = "FinishButton", Enabled = Player.Resources.Gems!.CanAfford(Labo.FinishGems), CallDisableButtonEvent = true }]);
        UpdateRunningTimer();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        evoComp = RootObject!.GetComponentInChildren<EvolutionDialogComponent>(includeInactive: true)!;
        evoComp.Initialize();
        evoComp.UpdateBaseCard(BaseElem!);
        FixReturnButton();
    }

    /// <summary>Updates the screen, because the player may return with more resources.</summary>
    protected override void OnReturn()
    {
        base.OnReturn();
        if (evoComp!.Current == EvolutionDialogComponent.Menu.Unreleased)
            return;
        CheckWaitingInfos();
        CheckRunningInfos();
    }

    private void ShowMenu(EvolutionDialogComponent.Menu menu, string title)
    {
        WindowTitle = UIStrings.Get(title);
        evoComp!.Show(menu);
        FixReturnButton();
    }

    /// <summary>Shows the back button only if the player can go back to the card box and select another card.</summary>
    private void FixReturnButton() => SetBackButtonActive(HasParent && !Labo!.IsExecuteEvolution);

    private void ShowMaterial(EvolutionMaterialCharactorComponent cell)
    {
        if (cell.MaterialType is { } type)
            EvolutionMaterialInfoUIAction.Open(type, RootObject);
    }

    private void OnTimer(VKUITimerComponent timer)
    {
        if (!Labo!.IsExecuteEvolution)
        {
            timer.Deactivate();
            return;
        }
        if (!Labo.IsEndEvolution)
        {
            UpdateRunningTimer();
            return;
        }
        timer.Deactivate();
        EvolutionResultUIAction.EndEvolution(Labo, RootObject);
    }

    private void UpdateRunningTimer()
    {
        var (remainingTime, total) = (Labo!.RemainingTime, Labo.EvolutionNeedTime);
        UpdateProperties(
        [
            Text("RemainingTimeLabel", UIUtils.RemainingTime(remainingTime)),
            Text("FinishCostLabel", UIUtils.GetResourceAmountStringForBitMap(ResourceType.Gems, Labo.FinishGems)),
            new GUIViewInfo { Name = "ExperienceBar", Value = total > TimeSpan.Zero ? 1 - (float)remainingTime.Ticks / total.Ticks : 1 },
        ]);
    }
}
