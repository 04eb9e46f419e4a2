/*
 * Plays through the evolution of a card as a player would: windows are opened by their actions,
 * buttons are clicked, and the views and the player's data are compared afterwards. The
 * constructor gives the first card of the selected team what one evolution needs. Tests then start
 * it through the dialog or directly through a command, and move a test clock to finish it. Steps
 * between the actions let the views react, so a view has to be given time before it is searched or
 * clicked. Player and session are shared state, which is why the tests run in a common collection.
 */
using Velmora;

namespace Tovari;

/// <summary>Tests evolution. The player is new, and his first card can evolve.</summary>
[Collection("Shared state")]
public sealed class EvolutionTests : SessionTest, IDisposable
{
    private const string START_BUTTON = "StartEvolutionButton";

    private readonly TestClock clock;
    private readonly Card card;
    private readonly EvolutionLaboratory laboratory;

    /// <summary>
    /// Brings the card to its current maximum level and supplies exactly the milk and materials of
    /// one evolution. Tests rely on this: one unit of milk less blocks the evolution, and after
    /// paying nothing is left.
    /// </summary>
    public EvolutionTests()
    {
        // The player's field is used right below, so loading has to be over.
        WaitUntil(() => !Loader.IsLoading);
        clock = new TestClock(DateTime.UtcNow);
        laboratory = Player.Field.GetAnyMapElement<EvolutionLaboratory>()!;
        card = Player.SelectedTeam.CardList[0];
        card.SetExpForce(card.GetNeedExpByLevel(card.CurrentMaxLevel));
        Player.Resources.Milk.SetAmount(card.GetEvolutionResource().t2);
        foreach (var (type, count) in card.GetEvolutionMaterialTypes())
            Player.ItemBox.AddItem(ItemBox.CategoryType.EvolutionMaterial, type.Id, count, ResourceChangeReason.CHEAT);
    }

    private static Player Player => Tovari.Player.Instance!;

    /// <summary>The names of the visible icons above the laboratory, separated by spaces.</summary>
    private string IconNames => string.Join(' ', session.FieldComponent!.GetMapElementComponent(laboratory)!.Transform.Children
        .Where(static child => child.SceneObject is { ActiveSelf: true, Tag: { } tag } && tag.StartsWith("HoverView")).Select(static child => child.SceneObject.Name));

    [Fact]
    public void Double_tap_starts_and_pays_for_an_evolution_only_once()
    {
        OpenDialog();
        Click<EvolutionDialogUIView>(START_BUTTON);
        Step(0.5f);
        // The button is looked up once and kept, so that both clicks hit the same object with no
        // step between them.
        var ok = GUIView.CreatedViews.OfType<MessageBoxUIView>().Single().RootObject!.FindInChildren("OkButton")!.GetComponent<VKUIButtonComponent>()!;
        ok.Click();
        ok.Click();
        Step(0.5f);
        // The stock covered one evolution, so zero milk and zero materials mean that it was paid
        // in full. The card stays at evolution level 1 while the laboratory works.
        Assert.Equal((card.Id, 0, 0), (laboratory.EvolutionElemId, Player.Resources.Milk.Amount, CountMaterials()));
        Assert.Equal(1, card.Type.EvolutionLevel());
        Assert.Empty(GUIView.CreatedViews.OfType<MessageBoxUIView>());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Evolution_that_would_exceed_the_team_limit_shows_a_warning(bool isWarned)
    {
        var team = Player.SelectedTeam;
        // Fills the team with copies of the card until one more would exceed the maximum. Without
        // a warning to provoke, the loop doesn't run at all.
        while (isWarned && team.TotalCost(Player) + card.Type.InitialMana <= Player.GetMaxMana())
            team.CardList.Add(new Card(Player.Id, card.Type, 0, 0, null, 0));
        OpenDialog();
        Click<EvolutionDialogUIView>(START_BUTTON);
        Step(0.5f);
        var confirmation = Message!;
        Assert.Equal(isWarned, confirmation.Contains("最大兵糧"));
    }

    [Fact]
    public void Icons_above_the_laboratory_follow_the_progress_of_an_evolution()
    {
        // Lets the icons react to the milk and the materials that the constructor has added.
        Step(1);
        Assert.Equal("NotificationHoverView", IconNames);
        Assert.NotNull(Scene.Find("CardsBadge"));
        // An idle laboratory is found only until the evolution begins; a busy one doesn't count.
        Assert.Same(laboratory, EvolutionLaboratory.FindIdle(Player.Field));
        BeginEvolution();
        Assert.Null(EvolutionLaboratory.FindIdle(Player.Field));
        Assert.Equal(CanEvolveType.Evolving, card.CheckSelectEvolution(Player));
        Step(0.5f);
        Assert.Equal("UnitTimeGauge", IconNames);
        // Lets exactly the evolution time pass, after which the gauge gives way to the button that
        // collects the card.
        AdvanceClock(card.EvolutionTime);
        Assert.Equal("EndEvolutionHoverButton", IconNames);

        // A window can end the evolution, too. The button above the laboratory must then disappear, because a click on it would fail.
        EvolutionResultUIAction.EndEvolution(laboratory, null);
        Assert.Equal(2, card.Type.EvolutionLevel());
        // The first tap only skips the animation, so the result must still be open shortly
        // afterwards. The second one closes it.
        TapResult();
        Step(0.1f);
        Assert.Single(GUIView.CreatedViews.OfType<EvolutionResultUIView>());
        Step(0.5f);
        TapResult();
        Step(0.5f);
        // There is no icon, because no card can evolve now.
        Assert.Equal("", IconNames);
    }

    [Fact]
    public void Evolution_that_begins_and_ends_while_a_window_is_open_shows_its_button_afterwards()
    {
        new CardMenuUIAction().Perform();
        Step(0.5f);
        // The evolution begins and ends behind the open menu, so the icon can't depend on the
        // player having seen the field in between.
        BeginEvolution();
        AdvanceClock(card.EvolutionTime);
        GUIStackableView.CloseAllWindows();
        Step(0.5f);
        Assert.Equal("EndEvolutionHoverButton", IconNames);
    }

    [Fact]
    public void Card_menu_updates_its_badge_when_the_player_returns_to_it()
    {
        new CardMenuUIAction().Perform();
        Step(0.5f);
        // Includes inactive objects, so that a hidden badge fails the assertion below instead of
        // the search.
        var badge = GUIView.CreatedViews.OfType<CardMenuUIView>().Single().RootObject!.FindInChildren("EvolutionButton")!
            .GetComponentInChildren<BatchCountComponent>(includeInactive: true)!.SceneObject;
        Assert.True(badge.ActiveSelf);
        var box = new CardBoxUIAction(CardBoxUIAction.GetBasicState(), CardBoxType.CardList);
        box.Perform();
        Step(0.5f);
        // Without milk the card can't evolve any more. The menu underneath isn't opened anew, so
        // it has to refresh the badge on the way back.
        Player.Resources.Milk.SetAmount(0);
        box.View.Back();
        Step(0.5f);
        Assert.False(badge.ActiveSelf);
    }

    [Fact]
    public void Evolution_that_ends_while_the_gem_confirmation_is_open_costs_no_gems()
    {
        BeginEvolution();
        OpenDialog();
        var gemsBefore = Player.Resources.Gems!.Amount;
        Click<EvolutionDialogUIView>("FinishButton");
        Step(0.5f);
        // The button is fetched before the clock moves, because the end of the evolution may
        // remove the message box.
        var ok = GUIView.CreatedViews.OfType<MessageBoxUIView>().Single().RootObject!.FindInChildren("OkButton")!.GetComponent<VKUIButtonComponent>()!;
        AdvanceClock(card.EvolutionTime);
        Assert.Single(GUIView.CreatedViews.OfType<EvolutionResultUIView>());
        // The box may be gone or still open. In either case the gems must stay untouched and no
        // second result may appear.
        if (ok.Exists())
            ok.Click();
        Step(0.5f);
        Assert.Equal((2, gemsBefore), (card.Type.EvolutionLevel(), Player.Resources.Gems.Amount));
        Assert.Single(GUIView.CreatedViews.OfType<EvolutionResultUIView>());
    }

    [Fact]
    public void Evolution_advice_opens_the_window_of_the_evolvable_card()
    {
        // The lookup returns a delegate, which is then called with the player.
        NaviSystem.Instance.ProcessAction(NaviSystem.ActionType.EVOLVE_UI)!(Player, null);
        Assert.Same(card, GUIView.CreatedViews.OfType<EvolutionDialogUIView>().Single().BaseElem);
    }

    [Fact]
    public void Advice_names_an_evolution_material_that_is_still_missing()
    {
        // Raises the castle to the level from which free battles offer dishes.
        SetCastleLevel(GetReleaseLevel(EvolutionMaterialKind.Dish));
        // The constructor supplied the materials of the first evolution only; this card is one
        // stage further and needs others.
        var next = AddCardWithoutMaterials(card.Type.NextCardType()!);
        var missingTypes = next.GetEvolutionMaterialTypes().Keys.OrderBy(static type => type.Id).ToList();
        // The message consists of nothing but the placeholder, so the advice returns the bare name
        // of the material.
        var advice = new NaviSystem.Element(0, "[PROPERTY]", NaviSystem.ConditionType.COLLECT_EVOLUTION_MATERIALS, NaviSystem.ActionType.NONE);
        Assert.Equal(missingTypes[0].Name, advice.GetMessage(Player));
        Player.ItemBox.AddItem(ItemBox.CategoryType.EvolutionMaterial, missingTypes[0].Id, 1, ResourceChangeReason.CHEAT);
        // Missing materials are named in the order of their ids. One unit of the first is enough
        // to move the advice on to the second.
        Assert.Equal(missingTypes[1].Name, advice.GetMessage(Player));
    }

    [Fact]
    public void Free_battles_are_advised_only_if_they_offer_the_materials()
    {
        // The card needs a side story as well as lamps, so the search combines both conditions.
        var type = Master<CardType>.GetList().First(static type => SideStoryData.HasSideStory(type)
            && type.GetEvolutionMaterialTypes().Keys.Any(static material => material.MaterialKind == EvolutionMaterialKind.Lamp));
        AddCardWithoutMaterials(type);
        var level = GetReleaseLevel(EvolutionMaterialKind.Lamp);
        SetCastleLevel(level - 1);
        // Free battles are already open one level below the lamps' release. The missing advice
        // therefore comes from the materials and not from locked battles.
        Assert.True(Player.Field.Castle!.IsReleasedFreeBattle);
        Assert.False(IsAdvised());
        SetCastleLevel(level);
        Assert.True(IsAdvised());

        static bool IsAdvised() => NaviSystem.Instance.CheckVisible(NaviSystem.ConditionType.COLLECT_EVOLUTION_MATERIALS)!(Player);
    }

    [Fact]
    public void Stage_button_of_a_material_opens_a_stage_that_gives_it()
    {
        // Single also asserts that the first evolution takes just one kind of material.
        var type = card.GetEvolutionMaterialTypes().Keys.Single();
        EvolutionMaterialInfoUIAction.Open(type, null);
        Step(0.5f);
        Click<EvolutionMaterialInfoUIView>("StageButton");
        Step(0.5f);
        var map = GUIView.CreatedViews.OfType<SelectStageBaseUIView>().Single();
        // The button ids count from 1: button 1 stands for Stages[0].
        Assert.Contains(StoryMedalReward.GetList(map.Area.Stages[map.SelectStoryButtonId - 1].id), reward => reward.Id == type.Id);
    }

    /// <summary>
    /// After victories in three chapters, the main story gives no more lamps: the player already has the rewards of these chapters, and later
    /// chapters give other materials.
    /// </summary>
    [Fact]
    public void Material_without_a_stage_refers_to_free_battles_and_their_castle_level()
    {
        var lamp = Master<EvolutionMaterialType>.GetList().First(static type => type.MaterialKind == EvolutionMaterialKind.Lamp);
        var level = GetReleaseLevel(EvolutionMaterialKind.Lamp);
        SetCastleLevel(level - 1);
        Assert.Equal("本伝を進めると手に入ります。", ReadMaterialSource(chaptersWon: 0));
        // Levels count from 0 in the code but from 1 on screen, so a release level of 4 would read
        // 5.
        Assert.Equal($"城レベル{level + 1}から、対戦で手に入ります。", ReadMaterialSource(chaptersWon: 3));

        // Results add up over the calls, because a later call doesn't remove earlier victories.
        // The call without victories must come first.
        string ReadMaterialSource(int chaptersWon)
        {
            foreach (var stage in SinglePlayerData.Instance.Areas.Take(chaptersWon).SelectMany(static area => area.Stages))
                Player.StageResults.Overwrite(stage.id, new(BattleResult.MAX_STARS, null));
            EvolutionMaterialInfoUIAction.Open(lamp, null);
            Step(0.5f);
            var view = GUIView.CreatedViews.OfType<EvolutionMaterialInfoUIView>().Single();
            var text = view.RootObject!.FindInChildren("SourceLabel")!.GetComponent<Label>()!.Text!;
            // Closed so that the next call finds a single view again.
            view.Close();
            Step(0.5f);
            return text;
        }
    }

    /// <summary>
    /// Implementing the interface again makes a call through IDisposable arrive here, where the
    /// clock goes first and the session after it. The inner call reaches the inherited method,
    /// since an explicit implementation can't be called by its simple name; it doesn't recurse.
    /// </summary>
    void IDisposable.Dispose()
    {
        clock.Dispose();
        Dispose();
    }

    /// <summary>The list needs only one page: a page has room for six kinds of materials, and the last evolution requires three.</summary>
    [Fact]
    public void Material_list_shows_owned_amounts_and_a_missing_card_level()
    {
        var type = card.Type.GetByEvolutionLevel(3);
        // A card without experience is at level 1, which triggers the level warning.
        new NeedEvolutionMaterialsInfoUIAction(new Card(Player.Id, type, 0, 0, null, 0)).Perform();
        Step(0.5f);
        var root = GUIView.CreatedViews.OfType<NeedEvolutionMaterialsInfoUIView>().Single().RootObject!;
        Assert.Equal($"レベル1/{type.MaxLv}(レベルが不足しています)", root.FindInChildren("WarningLabel")!.GetComponent<Label>()!.Text);
        // Each text reads owned/needed. Comparing whole sequences also checks the number and order
        // of the squares.
        Assert.Equal(
            type.GetEvolutionMaterialTypes().Select(need => $"{Player.ItemBox.GetItemCount(ItemBox.CategoryType.EvolutionMaterial, need.Key.Id)}/{need.Value}"),
            root.GetComponentsInChildren<SquareCardComponent>().Select(static square => square.Label!.Text));
    }

    [Fact]
    public void Values_of_the_strongest_evolved_card_do_not_overlap_its_stars()
    {
        // The highest maximum HP stands for the longest numbers, the worst case for the layout.
        var strongest = new Card(Player.Id, Master<CardType>.GetList().MaxBy(static type => type.Hp().GetMaxValue())!, 0, 0, null, 0);
        var panel = Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.EVOLUTION_CARD_INFO);
        panel.GetComponent<EvolutionCardViewComponent>()!.Initialize(new EvolutionCardInfo(strongest) { BaseInfo = new EvolutionCardInfo(card) });
        Step(0.1f);
        var (values, stars) = (panel.FindInChildren("Grown")!.GetComponent<Label>()!, panel.FindInChildren("Stars")!.GetComponent<Label>()!);
        // The leftmost corner of the values must lie right of the rightmost corner of the stars. A
        // failure prints the text that was too wide.
        Assert.True(values.WorldCorners.Min(static corner => corner.X) > stars.WorldCorners.Max(static corner => corner.X), values.Text);
    }

    /// <summary>The card's skill becomes stronger, but doesn't last longer.</summary>
    [Fact]
    public void Only_changed_values_of_an_evolved_skill_are_highlighted()
    {
        var before = new EvolutionCardInfo(card);
        var panel = Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.EVOLUTION_CARD_INFO);
        panel.GetComponent<EvolutionCardViewComponent>()!.Initialize(new EvolutionCardInfo(card.SimulateEvolution()) { BaseInfo = before });
        var text = panel.FindInChildren("Skill")!.GetComponent<Label>()!.Text!;
        // Splitting yields one piece more than there are colour tags. Without the first piece, a
        // single one remains if exactly one value is highlighted.
        Assert.Single(text.Split($"[{UIUtils.WARNING_COLOR_STRING_2}]").Skip(1));
    }

    [Fact]
    public void Changed_values_of_an_evolved_spell_are_highlighted()
    {
        // The spell must have a next stage, as there is nothing to compare otherwise.
        var type = Master<SpellType>.GetList().Find(static type => type.SpellLogicType == SpellLogicType.Rage && type.NextEvolutionType != null)!;
        var before = new EvolutionSpellInfo(type);
        // The first panel has no base to compare with, so its texts stay white; the second is
        // measured against the current spell.
        string[] currentTexts = Show(before), nextTexts = Show(new EvolutionSpellInfo(type.NextEvolutionType!) { BaseInfo = before });
        Assert.All(currentTexts, static text => Assert.StartsWith("[ffffff]", text));
        Assert.Contains(nextTexts, static text => !text.StartsWith("[ffffff]"));

        // Each call builds its own panel, so the texts of one spell can't leak into the other's.
        static string[] Show(EvolutionSpellInfo info)
        {
            var panel = Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.EVOLUTION_SPELL_INFO);
            panel.GetComponent<EvolutionSpellViewComponent>()!.Initialize(info);
            return [.. ((string[])["CostLabel", "ValueLabel", "SubValueLabel"]).Select(name => panel.FindInChildren(name)!.GetComponent<Label>()!.Text!)];
        }
    }

    /// <summary>Returns the castle level, counted from 0, from which free battles offer this kind of material.</summary>
    private static int GetReleaseLevel(EvolutionMaterialKind kind) => FreeBattleRewards.GetMaterialKinds().Results.Find(status => status.Kind == kind)!.ReleaseCastleLevel;

    /// <summary>
    /// Replaces the castle in place, with the same position and in its normal state, so only the
    /// level differs. The level counts from 0.
    /// </summary>
    private static void SetCastleLevel(int level)
        => Player.Field.OverwriteMapElement(Player.Field.Castle!, level, Player.Field.Castle!.MapPosition, BuildingState.Normal, DateTime.UnixEpoch);

    /// <summary>Adds a card that only needs materials to evolve.</summary>
    private static Card AddCardWithoutMaterials(CardType type)
    {
        var card = new Card(Player.Id, type, 0, 0, null, 0);
        card.SetExpForce(card.GetNeedExpByLevel(card.CurrentMaxLevel));
        Player.AddCard(card, ResourceChangeReason.INITIALIZE);
        // Sets the limit of the milk, not its amount, to the price of this evolution.
        Player.Resources.Milk.SetMaxAmount(card.GetEvolutionResource().t2);
        return card;
    }

    private static int CountMaterials() => Player.ItemBox.GetItemList(ItemBox.CategoryType.EvolutionMaterial).Sum(static item => item.Number);

    /// <summary>
    /// The step gives the dialog time to appear, so callers can click its buttons at once.
    /// </summary>
    private void OpenDialog()
    {
        new EvolutionDialogUIAction(card, laboratory).Perform();
        Step(0.5f);
    }

    /// <summary>Taps the result. This skips its animation or, after the end of the animation, closes it.</summary>
    private static void TapResult() => Click<EvolutionResultUIView>("FullScreen");

    /// <summary>
    /// Tests the boundary: with the exact price the evolution ends and no gems remain. With one gem
    /// less the card stays at level 1, the laboratory goes on working and the gems are kept.
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(-1, false)]
    public void Finishing_an_evolution_with_gems_requires_the_full_price(int difference, bool isDone)
    {
        BeginEvolution();
        // The price belongs to the running evolution, so it is read after the beginning.
        var (gems, price) = (Player.Resources.Gems!, laboratory.FinishGems);
        gems.SetAmount(price + difference);
        OpenDialog();
        Click<EvolutionDialogUIView>("FinishButton");
        Step(0.5f);
        Click<MessageBoxUIView>("OkButton");
        Step(0.5f);
        Assert.Equal((isDone ? 2 : 1, !isDone, isDone ? 0 : price + difference), (card.Type.EvolutionLevel(), laboratory.IsExecuteEvolution, gems.Amount));
        Assert.Equal(!isDone, GUIViewNGUI.GetFirstView<NotEnoughGemsUIView>() != null);
    }

    [Fact]
    public void Missing_milk_for_an_evolution_is_offered_for_sale()
    {
        // The constructor gave the exact price, so one unit less is already too little.
        Player.Resources.Milk.SetAmount(Player.Resources.Milk.Amount - 1);
        OpenDialog();
        Click<EvolutionDialogUIView>(START_BUTTON);
        Step(0.5f);
        Assert.NotNull(GUIViewNGUI.GetFirstView<NeedMoreResourceUIView>());
        Assert.False(laboratory.IsExecuteEvolution);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(-1, false)]
    public void Dialog_shows_the_time_of_an_evolution_or_why_it_cannot_begin(int milkDifference, bool canBegin)
    {
        Player.Resources.Milk.SetAmount(Player.Resources.Milk.Amount + milkDifference);
        OpenDialog();
        var dialog = GUIView.CreatedViews.OfType<EvolutionDialogUIView>().Single().RootObject!;
        // Time and error exclude each other: with enough milk the title and the duration are found
        // and the error isn't, and one unit less turns this round.
        Assert.Equal(
            [canBegin, canBegin, !canBegin],
            new[] { "TimeTitleSprite", "TotalTimeLabel", "WaitingErrorLabel" }.Select(name => dialog.FindInChildren(name) != null));
    }

    /// <summary>
    /// Moving the clock alone changes no view; the step afterwards lets the game notice the new
    /// time.
    /// </summary>
    private void AdvanceClock(TimeSpan time)
    {
        clock.UtcNow += time;
        Step(0.5f);
    }

    /// <summary>
    /// Starts the evolution by a command, without dialog and confirmation, for tests that deal with
    /// what comes later.
    /// </summary>
    private void BeginEvolution() => session.ExecutePlayerCommand(new BeginEvolutionCommand { Building = laboratory, BaseCardId = card.Id });
}
