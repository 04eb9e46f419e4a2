/*
 * Confirms and pays for the early end of a construction, an upgrade or an obstacle's removal. The
 * action works out the number of tickets, passes the time they save to the view, and on OK sends
 * either the gem command or the ticket command. A saved time of null means that the payment
 * finishes the work, and titles, texts and bars depend on it. The view must get its levels and
 * saved time before the inherited initialization, which reads them.
 */
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>
/// Asks whether to finish the work on an element immediately: for tickets if the player has any, otherwise for gems. If the tickets aren't enough,
/// they only shorten the work, and the dialog opens again for the remaining time.
/// </summary>
public class FinishUpgradeUIAction : GUISharedViewAction<FinishUpgradeUIView>
{
    private readonly MapElement element;

    public FinishUpgradeUIAction(MapElement upgradingMapElement)
    {
        element = upgradingMapElement;
        // There are three cases: enough tickets finish the work, 0 tickets mean that gems finish
        // it, and too few tickets only shorten it. Only the last one passes a time to the view.
        var isFinishing = Player.ItemBox.GetConstructionTimeTicket().CanInstantCompete(element, out var tickets) || tickets == 0;
        View.Initialize(element, isFinishing ? null : ConstructionTimeTicket.GetTotalShortcutTimeSpan(tickets));
        View.WindowTitle = UIStrings.Get(isFinishing ? "FINISH_UPGRADE_TITLE" : element.IsUpgrading() ? "SHORTCUT_UPGRADE_TITLE" : "SHORTCUT_CONSTRUCT_TITLE");

        OnClick("OkButton", button =>
        {
            // Closes this dialog first, because the payment may open another one.
            View.Close();
            ClickFinishUpgradeButton(element, button, tickets);
        });
        Properties.Add(Text("MainLabel", GetConfirmationText(tickets)));
        // Tickets can be spread over several items, so their numbers are added up.
        var held = Player.ItemBox.GetItemList(ItemBox.CategoryType.ConstructionTimeTicket).Sum(static item => item.Number);
        Properties.Add(Text("CurrentResourceLabel", tickets < 1
            ? UIUtils.GetResourceAmountStringForBitMap(ResourceType.Gems, Player.Resources.Gems!.Amount)
            : UIUtils.GetItemAmountStringForBitMap(ItemBox.CategoryType.ConstructionTimeTicket, held)));
        Properties.Add(Text("OkButton", tickets < 1
            ? UIUtils.ResourceTypeToFontType(ResourceType.Gems) + element.GetInstantCompletionCost()
            : UIUtils.GetItemAmountStringForBitMap(ItemBox.CategoryType.ConstructionTimeTicket, tickets)));
        element.FinishUpgradeObservers += OnFinished;
    }

    private static void ClickFinishUpgradeButton(MapElement element, SceneObject button, int tickets)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        // The number from the opening of the dialog selects the currency, so the player pays in
        // the one he was shown.
        if (tickets < 1)
        {
            var finish = new FinishUpgradeCommand
            {
                Position = element.MapPosition, MapType = element.MapType, SubId = element.GetSubId(), Level = element.Level,
            };
            session.ExecutePlayerCommandIfAllowed(finish);
            // Reports the shortfall: with a cost of 50 and 30 gems in stock, 20 are missing.
            if (!finish.Result)
                new NotEnoughGemsUIAction(element.GetInstantCompletionCost() - Tovari.Player.Instance!.Resources.Gems!.Amount, null).Perform(button);
            return;
        }
        var shorten = new UseTimeTicketCommand(element.MapPosition);
        session.ExecutePlayerCommandIfAllowed(shorten);
        if (!shorten.Result || GameEnvironment.GetFieldComponent()?.GetMapElementComponent(element) is not { } view)
            return;
        // The work now ends earlier, so both the buttons and the scheduled notification have to be
        // renewed.
        view.ForceUpgradeGroupButton();
        LocalNotificationUtilities.Reschedule(element);
        // If 3 hours were left and the tickets saved 2, a new dialog asks about the last hour.
        // Finished work mustn't get one, since the view rejects elements without work in progress.
        if (element.GetRemainingBuildTime() > TimeSpan.Zero)
            new FinishUpgradeUIAction(element).Perform();
    }

    private string GetConfirmationText(int tickets)
    {
        var price = tickets < 1
            ? $"{UIUtils.GetDisplayResourceType(ResourceType.Gems)}{element.GetInstantCompletionCost()}個"
            : $"{ItemBox.CategoryType.ConstructionTimeTicket.ToDisplayName()}{tickets}枚";
        var (name, work) = (NameUtils.GetElementDisplayName(element), element.IsUpgrading() ? "UPGRADE" : "CONSTRUCT");
        // Relies on View.Initialize having set the saved time. Together with the kind of work it
        // selects one of four texts, such as SHORTCUT_UPGRADE_CONFIRMATION.
        return View.ShortcutTimeSpan is { } shortcut
            ? UIStrings.Get($"SHORTCUT_{work}_CONFIRMATION", price, name, UIUtils.RemainingTime(shortcut))
            : UIStrings.Get($"FINISH_{work}_CONFIRMATION", price, name);
    }

    /// <summary>Closes the dialog when the work has ended, for example because its time is over.</summary>
    private void OnFinished()
    {
        element.FinishUpgradeObservers -= OnFinished;
        Close();
    }
}

/// <summary>Shows the element's values, their increase by an upgrade, and the remaining time before and after the payment.</summary>
public class FinishUpgradeUIView : UpgradeBuildingUIView
{
    public int LvFrom { get; private set; }

    /// <summary>The level after the work. For a construction, it is the same as <see cref="LvFrom"/>.</summary>
    public int LvTo { get; private set; }

    /// <summary>Time that the tickets save; null if the payment finishes the work.</summary>
    public TimeSpan? ShortcutTimeSpan { get; private set; }

    protected override string guiPrefabPaths => GUITemplatePaths.FINISH_UPGRADE_DIALOG;

    protected override bool IsVisibleFlavor => false;

    protected override bool IsVisibleUnlockBuildings => false;

    protected override string TimeDescriptionLabelText => "短縮後";

    /// <summary>
    /// With 5 hours left and 2 saved, the label shows 3 hours.
    /// </summary>
    protected override string TimeLabelText => ShortcutTimeSpan is { } shortcut
        ? UIUtils.RemainingTime(MapElement.GetRemainingBuildTime() - shortcut)
        : "完了";

    public void Initialize(MapElement element, TimeSpan? shortcut)
    {
        // An obstacle being removed also has to report one of these two states, or the dialog
        // can't open.
        if (!element.IsUpgrading() && !element.IsUnderConstructioning())
            throw new InvalidOperationException("Unexpected State: " + element.GetBuildingState());
        LvFrom = UIUtils.GetDisplayLevel(element);
        LvTo = element.IsUpgrading() ? LvFrom + 1 : LvFrom;
        ShortcutTimeSpan = shortcut;
        if (element.IsDecorative)
        {
            // The removal of an obstacle has neither levels nor a picture, so only the question is shown.
            WindowType = PopupWindowType.Small;
            // The base constructor has already added the large dialog's template as the first
            // entry, so it is replaced and not added to.
            TemplatePathList[0] = GUITemplatePaths.USE_GEMS_DIALOG;
        }
        // Has to come last: it calls SetMapElement and builds the rows, which use the levels and
        // the saved time set above.
        Initialize(element);
    }

    protected override void SetMapElement(MapElement element)
    {
        base.SetMapElement(element);
        // A construction doesn't raise the level, so the element is compared with itself and its
        // values show no increase.
        if (LvFrom == LvTo)
            (NewMapElement, NewBuildingInfo) = (element, element.BuildingInfo);
    }

    protected override void SetFirstInfo()
    {
        base.SetFirstInfo();
        UpdateInfo("レベル", LvFrom, valueIsRed: LvTo == 1);
        // An upgrade from level 4 to 5 passes a rise of 1; a construction that ends at level 1
        // skips this.
        if (LvTo >= 2)
            UpdateRiseInfo(LvTo - LvFrom);
    }

    protected override void UpdateCommonInfos(MapElement element, bool visibleFlavor)
    {
        base.UpdateCommonInfos(element, visibleFlavor);
        var (totalSeconds, remaining) = (MapElement.GetCompleteSpan().TotalSeconds, MapElement.GetRemainingBuildTime());
        // Both bars are fractions of the total duration. With 10 hours in total, 5 left and 2
        // saved, they get 0.3 and 0.5, and the difference is what the tickets save. If the payment
        // finishes the work, the first is 0.
        var remainingAfterPayment = ShortcutTimeSpan is { } shortcut ? remaining - shortcut : TimeSpan.Zero;
        Add(new GUIViewInfo { Name = "TimeProgressBar", Value = (float)(remainingAfterPayment.TotalSeconds / totalSeconds) });
        Add(new GUIViewInfo { Name = "TimeProgressBarRaise", Value = (float)(remaining.TotalSeconds / totalSeconds) });
    }
}
