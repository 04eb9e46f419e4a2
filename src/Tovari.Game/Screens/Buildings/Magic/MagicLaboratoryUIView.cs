/*
 * Lets the player order, cancel and instantly finish spells. A timer calls SynchronizeLabo, which
 * brings the laboratory up to date and renews only what changes with time: price, production row
 * and total time. RefreshNoSynchronize updates all three rows and runs when the producer reports a
 * refresh or when Refresh is called after a command. Labo has to be set before the window is
 * created, and clearing it ends the subscription.
 */
using Tovari.Engine;
using ElementInfo = Tovari.MagicScrollItemComponent.ElementInfo;

namespace Tovari;

/// <summary>Shows three rows of spells: available, in production and finished.</summary>
public class MagicLaboratoryUIView : GUIStackableView
{
    /// <summary>Minimum number of slots for spells in production, and for finished ones.</summary>
    private const int ELEM_COUNT = 5;

    /// <summary>
    /// Four updates a second keep the countdown from visibly lagging behind the seconds.
    /// </summary>
    private const float RefreshSeconds = 0.25f;

    private MagicLaboratory? labo;
    private MagicSubview? selectSubview;
    private MagicSubview? progressSubview;
    private MagicSubview? completedSubview;
    private Label? totalTimeLabel;
    private int prevSeconds = -1;
    /// <summary>
    /// The price last written by ShowPrice. It starts at −1, so that even a first price of 0 counts
    /// as a change.
    /// </summary>
    private int displayedPrice = -1;

    public MagicLaboratoryUIView()
    {
        WindowTitle = "魔法工房";
        TemplatePathList.Add(GUITemplatePaths.MAGIC_LABO_DIALOG);
    }

    public MagicLaboratory? Labo
    {
        get => labo;
        set
        {
            // Leaves the old laboratory first, so that the view listens to one producer at most.
            if (labo != null)
                labo.TimedMagicProducer.OnRefreshObservers -= RefreshNoSynchronize;
            labo = value;
            if (labo != null)
                labo.TimedMagicProducer.OnRefreshObservers += RefreshNoSynchronize;
        }
    }

    private TimedMagicProducer Producer => labo!.TimedMagicProducer;

    public void Refresh()
    {
        SynchronizeLabo();
        RefreshNoSynchronize();
    }

    public void OnClickedFinishButton()
    {
        // Does nothing outside build mode, without production, or if the price is not above 0.
        if (GameLogicComponent is not { IsBuildMode: true } || !Producer.IsWorking || Producer.FinishAllSpellGems is not (> 0 and var price))
            return;
        var gems = Player.Resources.Gems!;
        if (!gems.CanAfford(price))
        {
            // Passes on only the missing part: with a price of 30 and 12 gems, that is 18.
            new NotEnoughGemsUIAction(price - gems.Amount, null).Perform(RootObject);
            return;
        }
        new AreYouSureConfirmationUIAction(ResourceType.Gems, price, () =>
        {
            // The production may have ended while the question was open; then no gems are spent.
            if (!Producer.IsWorking)
                return;
            Execute(new FinishProduceSpellsByGemsCommand { Building = labo! });
            Refresh();
        }).Perform(RootObject);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        totalTimeLabel = RootObject!.GetComponentInNamedChild<Label>("TotalTimeLabel", includeInactive: true);
        var timer = RootObject!.AddComponent<VKUITimerComponent>();
        timer.Interval = RefreshSeconds;
        timer.IntervalEvent += _ => SynchronizeLabo();
        timer.Activate();
        Refresh();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The setter unsubscribes from the producer, which would otherwise go on calling a
        // destroyed view.
        Labo = null;
    }

    private void SynchronizeLabo()
    {
        if (labo == null || !IsCreated)
            return;
        labo.Synchronize();
        ShowPrice();
        if (progressSubview != null)
        {
            // The slots hold the remaining time as it was when they were made, so new ones are
            // needed before the times are updated.
            progressSubview.UpdateContents(GetProducingList());
            progressSubview.UpdateTimes();
        }
        if (!totalTimeLabel.Exists())
            return;
        if (Producer.IsWorking)
        {
            UIUtils.TrySetRemainingTimeLabel(totalTimeLabel, Producer.TotalTime, ref prevSeconds, TimeLabelStyle.Standard, true);
            return;
        }
        totalTimeLabel.Text = "-";
        prevSeconds = -1;
    }

    private void RefreshNoSynchronize()
    {
        if (labo == null || !IsCreated)
            return;
        // The available spells get no empty slots, unlike the two rows below.
        UpdateRow(
            ref selectSubview, [.. labo.SpellList.Select(static spell => new ElementInfo(spell.SpellType))],
            slots => new MagicSubview(
                this, RootObject!.FindInChildren("BuyButtonsGrid"), GUITemplatePaths.MAGIC_SCROLL_ITEM_BIG, slots,
                needAmount: false, needRemoveButton: false, needTime: false, OnClickedBuy, OnHold));
        UpdateRow(
            ref completedSubview,
            AddEmptySlots(labo.SpellList.Where(static spell => spell.Num > 0).Select(static spell => new ElementInfo(spell.SpellType, spell.Num))),
            slots => new MagicSubview(
                this, RootObject!.FindInChildren("BuiltMagicGrid"), GUITemplatePaths.MAGIC_SCROLL_ITEM, slots,
                needAmount: true, needRemoveButton: false, needTime: false, null, null));
        UpdateRow(
            ref progressSubview, GetProducingList(),
            slots => new MagicSubview(
                this, RootObject!.FindInChildren("InProgressGrid"), GUITemplatePaths.MAGIC_SCROLL_ITEM, slots,
                needAmount: true, needRemoveButton: true, needTime: true, OnClickedRemove, null));
        UpdateProperty(Text("SlotsLabel", $"{labo.CompletedSpellNum}/{labo.MaxSpellNum}"));
        ShowPrice();
    }

    /// <summary>Shows the price for finishing all spells, which decreases during production.</summary>
    private void ShowPrice()
    {
        var price = Producer.FinishAllSpellGems;
        if (price == displayedPrice)
            return;
        displayedPrice = price;
        UpdateProperties(
        [
            Text("TotalCostLabel", UIUtils.ResourceTypeToFontType(ResourceType.Gems) + (price < 1 ? "-" : UIUtils.ToAmount(price))),
            new GUIControllerInfo { Name = "InstaFinishButton", Enabled = price >= 1 && Producer.IsWorking },
        ]);
    }

    /// <summary>
    /// Creates the row on the first call and stores it through the reference; later calls only give
    /// it new contents, and the create function isn't used again.
    /// </summary>
    private static void UpdateRow(ref MagicSubview? row, List<ElementInfo?> slots, Func<List<ElementInfo?>, MagicSubview> create)
    {
        if (row == null)
        {
            row = create(slots);
            row.Create();
            return;
        }
        row.UpdateContents(slots);
        row.Refresh();
    }

    /// <summary>Returns the slots for spells in production: empty ones (null) first, the current spell last.</summary>
    private List<ElementInfo?> GetProducingList()
    {
        // Empty slots are added at the end and the list is then reversed: two spells A and B
        // become null, null, null, B, A.
        var slots = AddEmptySlots(Producer.ProduceMagics.Select(magic =>
        {
            var info = new ElementInfo(labo!.GetSpellBy(magic.LogicType)?.SpellType ?? magic.SpellType, magic.Num);
            // Only the current spell gets times, on a copy of its info; the others are still
            // waiting.
            return magic == Producer.Current
                ? info with { RemainingTime = magic.RemainingTime, TotalTime = magic.SpellType.CreateTime }
                : info;
        }));
        slots.Reverse();
        return slots;
    }

    private static List<ElementInfo?> AddEmptySlots(IEnumerable<ElementInfo> slots)
    {
        List<ElementInfo?> all = [.. slots];
        // Fills up to five slots but cuts nothing off: seven spells give seven slots.
        while (all.Count < ELEM_COUNT)
            all.Add(null);
        return all;
    }

    private void OnClickedBuy(VKUIElementComponent slot)
    {
        // SubIndex holds the spell's SpellLogicType; a negative one stands for no spell.
        if (slot.SubIndex < 0)
            return;
        var kind = (SpellLogicType)slot.SubIndex;
        // Synchronizes first, so that the check for a full laboratory includes spells finished
        // since the last timer tick.
        labo!.Synchronize();
        if (labo.IsFull)
        {
            new NotificationLabelUIAction("生産した魔法が一杯です!", UIUtils.WARNING_COLOR).Perform();
            return;
        }
        if (!labo.IsCreatable(kind))
        {
            MessageBoxUIAction.CreatePopup("情報", "魔法工房のレベルが足りません。");
            return;
        }
        var price = CommandUtils.GetSpell(Player, kind).SpellType.CreateCost;
        var wheat = Player.Resources.GetResourceByType(MagicLaboratory.resourceType)!;
        if (wheat.CanAfford(price))
        {
            ConfirmPurchase(kind);
            return;
        }
        var shortage = new NeedMoreResourceUIAction(MagicLaboratory.resourceType, price, wheat.Amount);
        // The order goes ahead once the dialog calls back, without passing through the checks
        // above again.
        shortage.CallNextActionEvent += () => ConfirmPurchase(kind);
        shortage.Perform(RootObject);
    }

    private void ConfirmPurchase(SpellLogicType kind)
    {
        Execute(new AddProduceSpellCommand { Building = labo!, Type = kind });
        Refresh();
    }

    private void OnClickedRemove(VKUIElementComponent slot)
    {
        if (slot.SubIndex < 0)
            return;
        var kind = (SpellLogicType)slot.SubIndex;
        var wheat = Player.Resources.GetResourceByType(MagicLaboratory.resourceType)!;
        // Asks first only if the store can't take back the spell's whole cost. With an excess of 0
        // nothing is lost, and the spell is removed at once.
        var excess = wheat.GetExcess(CommandUtils.GetSpell(Player, kind).SpellType.CreateCost);
        if (excess == 0)
        {
            Remove(kind);
            return;
        }
        var warning = UIStrings.Get("MILK_TANK_FULL", NameUtils.GetDisplayName(wheat.Type) + UIUtils.ToAmount(excess));
        new MessageBoxUIAction("確認", "この魔法を作るのをやめますか？\n" + warning, () => Remove(kind), MessageBoxType.YesNo).Perform(slot.SceneObject);
    }

    private void Remove(SpellLogicType kind)
    {
        // Updates the laboratory to the time at which the command will run, because the spell may be finished by then.
        TimeService.RunWithCommandTime(GameLogicComponent.GetCommandTime(), labo!.Synchronize);
        // If the synchronization has ended the production, there is nothing left to cancel, and
        // only the display is renewed.
        if (Producer.IsWorking)
            Execute(new RemoveProduceSpellCommand { Building = labo, Type = kind });
        Refresh();
    }

    private void OnHold(VKUIElementComponent slot)
    {
        if (slot.SubIndex >= 0)
            new SpellDetailsUIAction(labo!.GetSpellBy((SpellLogicType)slot.SubIndex)!).Perform(slot.SceneObject);
    }

    private void Execute(PlayerCommand command) => GameLogicComponent.ExecutePlayerCommand(command);
}
