/*
 * Tests the window of the magic laboratory and the signs above the building while spells are
 * produced, paid for and cancelled. The constructor installs a test clock, adds a laboratory to
 * the player's field and orders two Heal spells, so each test starts with these in progress. Tests
 * move the clock to let production advance, while Step runs the frames that update the screen.
 * They press real buttons and compare the producer's queue, the player's resources and the labels.
 * The clock has to be released after each test, before the session ends.
 */
namespace Tovari;

[Collection("Shared state")]
public sealed class MagicLaboratoryScreenTests : SessionTest, IDisposable
{
    /// <summary>
    /// Moving its time forward completes spells without waiting. Step is still needed for the
    /// screen to follow.
    /// </summary>
    private readonly TestClock clock;
    private readonly MagicLaboratory laboratory;

    public MagicLaboratoryScreenTests()
    {
        WaitUntil(() => !Loader.IsLoading);
        clock = new TestClock(DateTime.UtcNow);
        var field = Player.Instance!.Field;
        // The castle already occupies this position, so findEmpty is needed to get a free one.
        laboratory = (MagicLaboratory)MapElement.InstantiateFromMaster(
            field, MapElement.GetId(MapType.MagicLaboratory, 4, 0), field.Castle!.MapPosition, findEmpty: true, initializeContext: true)!;
        laboratory.TimedMagicProducer.AddProduceMagic(SpellLogicType.Heal);
        laboratory.TimedMagicProducer.AddProduceMagic(SpellLogicType.Heal);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Finishing_all_spells_costs_no_gems_if_they_completed_meanwhile(bool isLate)
    {
        var gems = Player.Instance!.Resources.Gems!;
        gems.SetAmount(1000);
        // Read before the window opens and while both spells are unfinished. The price falls as
        // time passes.
        var price = laboratory.TimedMagicProducer.FinishAllSpellGems;
        new MagicLaboratoryUIAction().Perform();
        Step(0.5f);
        Click<MagicLaboratoryUIView>("InstaFinishButton");
        Step(0.5f);
        // In the late case, both spells complete while the confirmation is already open. Pressing
        // OK must then leave all 1000 gems; otherwise the price is deducted.
        if (isLate)
        {
            clock.UtcNow += laboratory.TimedMagicProducer.TotalTime;
            laboratory.Synchronize();
        }
        Click<GUISinglePopupView>("OkButton");
        Step(0.5f);
        Assert.Equal((2, false, isLate ? 1000 : 1000 - price), (laboratory.CompletedSpellNum, laboratory.TimedMagicProducer.IsWorking, gems.Amount));
        // Nothing is left to finish in either case, so the button must be disabled.
        Assert.False(GUIView.CreatedViews.OfType<MagicLaboratoryUIView>().Single().RootObject!.FindInChildren("InstaFinishButton")!.GetComponent<VKUIButtonComponent>()!.IsEnabled);
    }

    [Fact]
    public void Price_for_finishing_all_spells_is_updated_while_it_is_shown()
    {
        new MagicLaboratoryUIAction().Perform();
        Step(0.5f);
        var label = GUIView.CreatedViews.OfType<MagicLaboratoryUIView>().Single().RootObject!.FindInChildren("TotalCostLabel")!.GetComponent<Label>()!;
        var first = label.Text;
        // Only 90 percent of one spell's time, so both spells remain in the queue and the price
        // changes through time alone.
        clock.UtcNow += laboratory.GetSpellBy(SpellLogicType.Heal)!.SpellType.CreateTime * 0.9;
        Step(0.5f);
        Assert.Equal(2, laboratory.TimedMagicProducer.TotalProduceNum);
        Assert.NotEqual(first, label.Text);
        // Compares just the end, so the label may have other text before the price.
        Assert.EndsWith(laboratory.TimedMagicProducer.FinishAllSpellGems.ToString(), label.Text);
    }

    [Fact]
    public void Finishing_spells_without_enough_gems_shows_a_message()
    {
        // One gem less than the price, the largest amount that is still not enough.
        Player.Instance!.Resources.Gems!.SetAmount(laboratory.TimedMagicProducer.FinishAllSpellGems - 1);
        new MagicLaboratoryUIAction().Perform();
        Step(0.5f);
        Click<MagicLaboratoryUIView>("InstaFinishButton");
        Step(0.5f);
        Assert.NotNull(GUIViewNGUI.GetFirstView<NotEnoughGemsUIView>());
        Assert.True(laboratory.TimedMagicProducer.IsWorking);
    }

    [Fact]
    public void Spell_is_paid_when_ordered_and_refunded_when_cancelled()
    {
        var (wheat, queue) = (Player.Instance!.Resources.Wheat, laboratory.TimedMagicProducer);
        var price = laboratory.GetSpellBy(SpellLogicType.Heal)!.SpellType.CreateCost;
        // Enough for exactly one spell: the first order empties the storage and raises the queue
        // from 2 to 3, and the second opens the window about missing resources.
        wheat.SetAmount(price);
        new MagicLaboratoryUIAction().Perform();
        Step(0.5f);
        Press("BuyButtonsGrid", 0);
        Assert.Equal((0, 3), (wheat.Amount, queue.TotalProduceNum));
        Press("BuyButtonsGrid", 0);
        Assert.NotNull(GUIViewNGUI.GetFirstView<NeedMoreResourceUIView>());
        GUIViewNGUI.GetFirstView<NeedMoreResourceUIView>()!.Close();
        Step(0.5f);
        Remove();
        Assert.Equal((price, 2), (wheat.Amount, queue.TotalProduceNum));

        // If the storage has no room for the refund, the game asks for confirmation.
        wheat.ForceMax();
        Remove();
        // The spell stays in the queue until the question is confirmed. Only then does the count
        // fall to 1.
        Assert.Equal(2, queue.TotalProduceNum);
        Click<MessageBoxUIView>("OkButton");
        Assert.Equal(1, queue.TotalProduceNum);

        // The remaining spell has been finished since the last frame, so it isn't refunded.
        wheat.SetAmount(0);
        var lastFrameTime = clock.UtcNow;
        clock.UtcNow += queue.TotalTime;
        // The game's command time stays at the last frame while the clock is already past the end
        // of the spell. This reproduces a click that arrives before the next frame has noticed the
        // completion.
        TimeService.CommandTime = lastFrameTime;
        Remove();
        Assert.Equal((0, 0, 1), (wheat.Amount, queue.TotalProduceNum, laboratory.CompletedSpellNum));

        // Clicks the remove button of the last item in the grid. It lets no frame pass, so the
        // checks after it see the immediate result.
        static void Remove() => Find("InProgressGrid").GetComponentsInChildren<MagicScrollItemComponent>()[^1].SceneObject
            .FindInChildren("RemoveButton")!.GetComponent<VKUIButtonComponent>()!.Click();

        static SceneObject Find(string grid) => GUIView.CreatedViews.OfType<MagicLaboratoryUIView>().Single().RootObject!.FindInChildren(grid)!;

        void Press(string grid, int slot)
        {
            Find(grid).GetComponentsInChildren<MagicScrollItemComponent>()[slot].Element.Click();
            Step(0.5f);
        }
    }

    [Fact]
    public void Gauge_above_the_laboratory_shows_the_next_spell_when_the_current_one_is_cancelled()
    {
        laboratory.ForceNormalState();
        // Goes behind the two Heal spells, so its picture may appear only after both have been
        // cancelled.
        laboratory.TimedMagicProducer.AddProduceMagic(SpellLogicType.Rage);
        Step(0.5f);
        Assert.Equal("Heal", GetSpriteNameAboveLaboratory("Face"));
        laboratory.TimedMagicProducer.CancelProduce(SpellLogicType.Heal);
        laboratory.TimedMagicProducer.CancelProduce(SpellLogicType.Heal);
        Step(0.5f);
        Assert.Equal("Rage", GetSpriteNameAboveLaboratory("Face"));
    }

    [Fact]
    public void Bubble_above_the_laboratory_shows_that_it_is_full_when_the_last_spell_is_finished()
    {
        laboratory.ForceNormalState();
        Step(0.5f);
        // Orders until the laboratory accepts no more, because the sign for a full laboratory
        // needs the maximum number of spells.
        while (laboratory.CanCreateSpell)
            laboratory.TimedMagicProducer.AddProduceMagic(SpellLogicType.Heal);
        // One second beyond the total time, so that the last spell is surely complete.
        clock.UtcNow += laboratory.TimedMagicProducer.TotalTime + TimeSpan.FromSeconds(1);
        Step(0.5f);
        Assert.Equal(laboratory.MaxSpellNum, laboratory.CompletedSpellNum);
        Assert.Equal("icon_fukidasi_text_max", GetSpriteNameAboveLaboratory("LabelSprite"));
    }

    [Fact]
    public void Spells_in_progress_and_finished_spells_have_five_slots_each()
    {
        new MagicLaboratoryUIAction().Perform();
        Step(0.5f);
        var window = GUIView.CreatedViews.OfType<MagicLaboratoryUIView>().Single().RootObject!;
        // Only two spells are in progress and none is finished, so empty slots have to be counted
        // too.
        Assert.All(["InProgressGrid", "BuiltMagicGrid"], grid => Assert.Equal(5, window.FindInChildren(grid)!.GetComponent<UISortedGrid>()!.GetChildren().Count));
    }

    [Fact]
    public void Every_spell_has_a_details_window_with_price_and_description()
    {
        Assert.All(Master<SpellType>.GetList(), type =>
        {
            new SpellDetailsUIAction(new Spell(type)).Perform();
            Step(0.1f);
            var details = GUIView.CreatedViews.OfType<SpellDetailsUIView>().Single();
            Assert.Equal(UIUtils.ToAmount(type.CreateCost) + "小麦", details.RootObject!.FindInChildren("Param1")!.GetComponent<Label>()!.Text);
            Assert.NotEqual("", details.RootObject.FindInChildren("AbilityDescLabel")!.GetComponent<Label>()!.Text);
            // The window must be gone before the next spell, because Single above fails if two
            // details windows exist.
            details.Back();
            Step(0.5f);
        });
    }

    /// <summary>
    /// Returns null if there is no object with this name above the laboratory, so a comparison with
    /// an expected name fails instead of throwing.
    /// </summary>
    private string? GetSpriteNameAboveLaboratory(string objectName)
        => session.FieldComponent!.GetGameObject(laboratory)!.FindInChildren(objectName)?.GetComponent<SpriteWidget>()!.SpriteName;

    /// <summary>
    /// xUnit disposes tests through the interface, so it reaches this method first. The plain
    /// Dispose call below resolves to the inherited method and therefore doesn't call itself.
    /// </summary>
    void IDisposable.Dispose()
    {
        clock.Dispose();
        Dispose();
    }
}
