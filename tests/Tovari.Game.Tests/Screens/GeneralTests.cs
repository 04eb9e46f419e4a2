/*
 * Drives the general, ability and team screens of a session and compares what labels, buttons and
 * the window stack show with the state of the player. A test usually sets the stock of books,
 * opens a screen by performing its UI action, clicks a named button of a given view and lets time
 * pass with Step before it inspects the next view. Levels, unlocked traits and owned generals are
 * written straight into the model where the way to them isn't the subject. Where a test leaves out
 * Step between an action and its check, the result has to be there at once.
 */
namespace Tovari;

/// <summary>Tests generals and teams, also with double taps or too few books.</summary>
[Collection("Shared state")]
public sealed class GeneralTests : SessionTest
{
    /// <summary>
    /// Has to be a general that the player doesn't own at the start, and the one behind
    /// "SelectGeneralItem2", because Locked_general_cannot_lead_a_team taps that item and expects
    /// this id.
    /// </summary>
    private const int LockedGeneralId = 102;
    /// <summary>The first trait (passive ability) in the list of a new player's general. Its upgrade has the next id.</summary>
    private const int FirstTraitId = 10102;

    private static Player Player => Player.Instance!;

    /// <summary>
    /// Pays for unlocking and upgrading generals and traits. Tests set an exact amount, so the rest
    /// after a purchase shows what was charged.
    /// </summary>
    private static BaseResource Books => Player.Resources.GeneralResource;

    /// <summary>
    /// Looked up again at each use, so it returns another general as soon as the team gets a new
    /// leader.
    /// </summary>
    private static General CurrentGeneral => Player.CurrentTeamGeneral();

    /// <summary>
    /// Stocks five times the price, so that four prices remain after one level. A second purchase
    /// would show up as level 3 or as a smaller rest.
    /// </summary>
    [Fact]
    public void Double_tap_on_level_up_pays_for_only_one_level()
    {
        var price = CurrentGeneral.LevelUpCost;
        Books.SetAmount(price * 5);
        new GeneralAbilityUIAction(CurrentGeneral).Perform();
        Click<GeneralAbilityUIView>("GeneralLevelUpButton");
        Step(0.5f);
        Assert.Equal(1, CurrentGeneral.Level);
        var button = FindButton("LevelUpButton");
        // No time passes between the two clicks, so the second one arrives before the animation
        // view has had a chance to advance.
        button.Click();
        button.Click();
        // The click itself changes level and stock; the animation that follows only displays the
        // result.
        Assert.Equal((2, price * 4), (CurrentGeneral.Level, Books.Amount));

        // The animation lies above the ability screen. Skipping it must uncover that screen with
        // its level label already refreshed.
        Assert.IsType<GeneralGrowthShowUIView>(GUIStackableView.LastViewStack());
        Click<GeneralGrowthShowUIView>("SkipButton");
        Step(0.5f);
        Assert.IsType<GeneralAbilityUIView>(GUIStackableView.LastViewStack());
        Assert.Equal("2", GetText("GeneralLevelLabel"));
    }

    [Fact]
    public void Captions_of_general_values_do_not_overlap_the_values()
    {
        // With too few books, the level-up button would open the window about missing books
        // instead of the one with the captions.
        Books.SetAmount(Books.MaxAmount);
        foreach (var type in Master<GeneralType>.GetList())
        {
            // Generals that the player already owns are kept; only the missing ones are created,
            // at level 1.
            if (!Player.IsUnlockedGeneral(type.Id))
                Player.CreateGeneral(type.Id, 1);
            new GeneralAbilityUIAction(Player.GetGeneral(type.Id, true)).Perform();
            Click<GeneralAbilityUIView>("GeneralLevelUpButton");
            Step(0.5f);
            var (caption, value) = (Scene.Find("StatusCaption")!.GetComponent<Label>()!, Scene.Find("StatusLabel")!.GetComponent<Label>()!);
            // Compares the rightmost corner of the caption with the leftmost corner of the value
            // in world coordinates, which works for any alignment of the labels. The caption is
            // passed as the failure message, because it tells which text was too long.
            Assert.True(caption.WorldCorners.Max(static corner => corner.X) < value.WorldCorners.Min(static corner => corner.X), caption.Text);
            // The labels are looked up by name in the whole scene, so the windows of this general
            // have to be gone before the next one is opened.
            GUIStackableView.CloseAllWindows();
            Step(0.5f);
        }
    }

    /// <summary>
    /// The name of an ability and the name of the skill that it calls come from separate master
    /// entries, which could drift apart. Only abilities with GeneralCallSkillParamaters refer to a
    /// skill, so the others are filtered out.
    /// </summary>
    [Fact]
    public void Abilities_of_generals_have_the_same_names_in_battle()
    {
        var orders = Master<GeneralAbilityType>.GetList().Where(static type => type.Paramaters is GeneralCallSkillParamaters);
        Assert.All(orders, static type => Assert.Equal(type.Name, ((GeneralCallSkillParamaters)type.Paramaters!).GetSkillType().Name));
    }

    [Fact]
    public void Level_up_animation_ends_automatically()
    {
        new GeneralAbilityUIAction(CurrentGeneral).Perform();
        // Raises the level in the model and starts the animation directly, so the level-up window
        // doesn't take part. Nothing clicks "SkipButton", so the animation has to leave the stack
        // by itself within the three seconds below.
        CurrentGeneral.LevelUp();
        GUIView.CreatedViews.OfType<GeneralAbilityUIView>().Single().PlayGeneralLevelUpAnimation();
        Step(3);
        Assert.IsType<GeneralAbilityUIView>(GUIStackableView.LastViewStack());
    }

    /// <summary>
    /// The difference is added to the price. If a general costs 100 books, the first case starts
    /// with 100 and ends with 0 and an unlocked general; the second starts with 99 and must end
    /// with 99 and a locked one.
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(-1, false)]
    public void General_can_be_unlocked_only_for_his_full_price(int difference, bool isUnlocked)
    {
        var price = Master<GeneralType>.Get(LockedGeneralId).UnlockCost;
        Books.SetAmount(price + difference);
        new GeneralUIAction(Player.GetGeneral(LockedGeneralId, true)).Perform();
        Click<GeneralUIView>("UnlockButton");
        Step(0.5f);
        Click<GeneralUnlockConfirmUIView>("UnlockButton");
        Step(0.5f);
        Assert.Equal((isUnlocked, isUnlocked ? 0 : price + difference), (Player.IsUnlockedGeneral(LockedGeneralId), Books.Amount));
        if (isUnlocked)
        {
            // Gives the unlocking sequence time to end by itself, after which the screen of the
            // same general has to be on top again.
            Step(4);
            var screen = Assert.IsType<GeneralUIView>(GUIStackableView.LastViewStack());
            Assert.Equal(LockedGeneralId, screen.General.TypeId);
            // The lock in the list has disappeared, too.
            Step(1);
            // The lock stays in the hierarchy and is only deactivated, so the search has to
            // include inactive objects; otherwise it would return null.
            Assert.False(screen.SelectedGeneralComp!.SceneObject.FindInChildren("Lock", includeInactive: true)!.ActiveSelf);
            return;
        }
        // Without a server, the button opens the list of quests, because quests give the missing books.
        Assert.Equal((UIUtils.ToAmount(price), UIUtils.ToAmount(price + difference)), (GetText("RequiredValueLabel"), GetText("HaveValueLabel")));
        Click<NeedMoreGeneralResourceUIView>("OkButton");
        Step(0.5f);
        Assert.IsType<QuestListView>(GUIStackableView.LastViewStack());
    }

    [Fact]
    public void Price_of_the_next_level_turns_red_when_the_books_are_used_up()
    {
        // Exactly one level is affordable, so the stock is 0 when the price of the next level is
        // displayed.
        Books.SetAmount(CurrentGeneral.LevelUpCost);
        new GeneralAbilityUIAction(CurrentGeneral).Perform();
        Step(0.5f);
        Click<GeneralAbilityUIView>("GeneralLevelUpButton");
        Step(0.5f);
        FindButton("LevelUpButton").Click();
        Click<GeneralGrowthShowUIView>("SkipButton");
        Step(0.5f);
        // The expected color comes from the game's own rule for the new price. The test therefore
        // proves that the label was refreshed after the payment, and doesn't depend on a
        // particular shade.
        Assert.Equal((0, GeneralPrice.GetColor(CurrentGeneral.LevelUpCost)), (Books.Amount, Scene.Find("GeneralLevelUpCostLabel")!.GetComponent<Label>()!.Color));
    }

    [Fact]
    public void Locked_general_stays_dark_in_the_list_after_a_tap()
    {
        Books.SetAmount(0);
        new GeneralUIAction(CurrentGeneral).Perform();
        Step(1);
        var items = GUIView.CreatedViews.OfType<GeneralUIView>().Single().RootObject!.GetComponentsInChildren<GeneralScrollItemComponent>();
        // A price is displayed for generals that are still locked, so the first item with a
        // "Price" child is a locked one.
        var item = items.First(static item => item.SceneObject.FindInChildren("Price") != null).SceneObject;
        var (faceWidget, price) = (item.FindInChildren("Face")!.GetComponent<Widget>()!, item.FindInChildren("BookLabel")!.GetComponent<Widget>()!);
        var priceColor = price.Color;
        // The tap goes through the input at the screen position of the face, so the touch handling
        // of the list takes part, which a direct Click() on a component would bypass.
        var position = GameEnvironment.GetNGUICamera()!.WorldToScreen(faceWidget.Transform.Position);
        Input.Tap(new(position.X, position.Y));
        Step(0.5f);
        // Proves that the tap hit the item. Without this check, a missed tap would leave the
        // colors unchanged and the test would pass for nothing.
        Assert.NotNull(item.FindInChildren("Selected"));
        Assert.Equal((UIUtils.LOCKED_COLOR, priceColor), (faceWidget.Color, price.Color));
    }

    /// <summary>
    /// Opens the screen twice, because "NoTraits" and "Gain" exclude each other: the first is there
    /// only without learned traits, the second only with one.
    /// </summary>
    [Fact]
    public void General_screen_describes_the_ability_and_the_learned_traits()
    {
        new GeneralUIAction(CurrentGeneral).Perform();
        Step(0.5f);
        Assert.Equal((CurrentGeneral.EquipmentAbilities[0]!.Type.Name, true, null), (GetText("OrderName"), Scene.Find("NoTraits") != null, Scene.Find("Gain")));
        GUIStackableView.CloseAllWindows();
        Step(0.5f);

        var type = Master<GeneralAbilityType>.Get(FirstTraitId);
        Books.SetAmount(type.UnlockCost);
        // UnlockAbility is called only after the level and the books meet the requirements of the
        // trait.
        CurrentGeneral.Overwrite(type.UnlockGeneralLevel);
        CurrentGeneral.UnlockAbility(FirstTraitId, Player);
        new GeneralUIAction(CurrentGeneral).Perform();
        Step(0.5f);
        Assert.Equal((GeneralGrowthShowUIAction.Describe(type), null), (GetText("Gain"), Scene.Find("NoTraits")));
        // The description doesn't flicker when the screen is updated.
        GUIView.CreatedViews.OfType<GeneralUIView>().Single().UpdateView();
        // No Step follows the update, so a label that is switched off until the next frame would
        // be noticed.
        Assert.True(Scene.Find("Gain")!.GetComponent<Label>()!.Enabled);
    }

    [Fact]
    public void Learned_trait_shows_the_requirements_of_its_next_level()
    {
        var type = Master<GeneralAbilityType>.Get(FirstTraitId);
        Books.SetAmount(type.UnlockCost);
        CurrentGeneral.Overwrite(type.UnlockGeneralLevel);
        new GeneralAbilityUIAction(CurrentGeneral).Perform();
        var screen = GUIView.CreatedViews.OfType<GeneralAbilityUIView>().Single();
        // The buttons of the screen act on the selected icon, so the trait has to be selected
        // before "AbilityUnlockButton" is clicked.
        screen.SetSelectAbilityIcon(screen.Subview.FindIconByAbilityType(type));
        Click<GeneralAbilityUIView>("AbilityUnlockButton");
        Step(0.5f);
        Click<GeneralAbilityUnlockUIView>("UnlockButton");
        Assert.Equal((true, 0), (CurrentGeneral.IsUnlockedAbility(FirstTraitId), Books.Amount));
        Click<GeneralGrowthShowUIView>("SkipButton");
        Step(0.5f);
        // The general still has the level that the first trait requires, which is too low for its
        // upgrade, so the screen names the missing level.
        Assert.Equal($"レベル{type.ChildType.UnlockGeneralLevel}以上で強化可能", GetText("AbilityCantLevelUpLabel"));

        // Without enough books, the button opens a window with the required amount.
        CurrentGeneral.Overwrite(type.ChildType.UnlockGeneralLevel);
        // Overwrite changes only the model, so the open screen has to be told to read the new
        // level. The unlocking used up the books, so the upgrade now fails only because of its
        // price.
        screen.UpdateView();
        Click<GeneralAbilityUIView>("AbilityLevelUpButton");
        Assert.Equal(UIUtils.ToAmount(type.ChildType.UnlockCost), GetText("RequiredValueLabel"));
    }

    [Fact]
    public void Level_up_button_is_enabled_after_returning_with_enough_books()
    {
        Books.SetAmount(0);
        new GeneralAbilityUIAction(CurrentGeneral).Perform();
        Click<GeneralAbilityUIView>("GeneralLevelUpButton");
        Step(0.5f);
        Click<NeedMoreGeneralResourceUIView>("OkButton");
        Step(0.5f);
        Assert.IsType<QuestListView>(GUIStackableView.LastViewStack());
        // The stock changes while the list of quests covers the ability screen. Going back must
        // refresh both the button and the displayed amount, although the screen isn't opened anew.
        Books.SetAmount(CurrentGeneral.LevelUpCost);
        GUIStackableView.BackWindow();
        Step(0.5f);
        Assert.Equal((true, UIUtils.ToAmount(CurrentGeneral.LevelUpCost)), (FindButton("GeneralLevelUpButton").IsEnabled, GetText("ResourceLabel")));
    }

    [Fact]
    public void Upgraded_trait_has_the_values_that_were_displayed_before()
    {
        var type = Master<GeneralAbilityType>.Get(FirstTraitId);
        var next = type.ChildType;
        // The level is set for the upgrade from the start, and the books cover exactly both
        // purchases, so the final amount has to be 0.
        CurrentGeneral.Overwrite(next.UnlockGeneralLevel);
        Books.SetAmount(type.UnlockCost + next.UnlockCost);
        CurrentGeneral.UnlockAbility(FirstTraitId, Player);
        new GeneralAbilityUIAction(CurrentGeneral).Perform();
        var screen = GUIView.CreatedViews.OfType<GeneralAbilityUIView>().Single();
        screen.SetSelectAbilityIcon(screen.Subview.FindIconByAbilityType(type));
        Click<GeneralAbilityUIView>("AbilityLevelUpButton");
        Step(0.5f);
        var (currentValue, nextValue) = (type.ParamaterInfos[0], next.ParamaterInfos[0]);
        // The first label shows the new value with its unit, the second one the increase. Values
        // of 5 and 8 with the unit "%" would give "8%" and "(+3)".
        Assert.Equal((nextValue.Value + currentValue.Unit, $"(+{nextValue.Value - currentValue.Value})"), (GetText("StatusLabel1"), GetText("StatusPlusLabel1")));
        Click<GeneralAbilityLevelUpUIView>("LevelUpButton");
        // The upgrade replaces the trait: the old id is no longer unlocked once the next one is.
        Assert.Equal((false, true, 0), (CurrentGeneral.IsUnlockedAbility(type.Id), CurrentGeneral.IsUnlockedAbility(next.Id), Books.Amount));
    }

    [Fact]
    public void Locked_general_cannot_lead_a_team()
    {
        new EditTeamUIAction(isTutorialMode: false, 0).Perform();
        var screen = GUIStackableView.LastViewStack();
        Click<EditTeamUIView>("ChangeGeneralButton");
        Step(0.5f);
        Click<SelectGeneralUIView>("SelectGeneralItem2");
        Step(0.5f);
        // Tapping a locked general opens his own screen instead of making him the leader.
        Assert.Equal(LockedGeneralId, Assert.IsType<GeneralUIView>(GUIStackableView.LastViewStack()).General.TypeId);
        Assert.NotEqual(LockedGeneralId, CurrentGeneral.TypeId);
        GUIStackableView.BackWindow();
        Step(0.5f);
        Assert.Single(GUIView.CreatedViews.OfType<SelectGeneralUIView>());

        // Once the general is owned, the same item assigns him to the team and returns to the team
        // screen.
        Player.CreateGeneral(LockedGeneralId, 1);
        Click<SelectGeneralUIView>("SelectGeneralItem2");
        Step(0.5f);
        Assert.Equal(LockedGeneralId, Player.Teams[0].GetGeneral(Player).TypeId);
        // The screen didn't fade in again.
        Assert.Same(screen, GUIStackableView.LastViewStack());
        // Only the start is compared, as the label may continue after the name.
        Assert.StartsWith(Player.Teams[0].GetGeneral(Player).Type.Name, GetText("GeneralNameLabel"));
    }

    /// <summary>
    /// The passive filter hides the first icon, and the second one has to move to its place. Both
    /// checks follow the click without a Step, so a layout that is corrected one frame later would
    /// fail.
    /// </summary>
    [Fact]
    public void Traits_close_the_gap_of_the_hidden_ability_in_the_same_frame()
    {
        new GeneralAbilityUIAction(CurrentGeneral).Perform();
        Step(0.5f);
        var icons = GUIView.CreatedViews.OfType<GeneralAbilityUIView>().Single().Subview.ObjectList;
        var start = icons[0].Transform.LocalPosition.X;
        Click<GeneralAbilityUIView>("FilterPassiveButton");
        Assert.False(icons[0].ActiveSelf);
        Assert.Equal(start, icons[1].Transform.LocalPosition.X, tolerance: 20);
    }

    [Fact]
    public void Previous_list_of_traits_is_hidden_when_the_player_returns_to_the_team()
    {
        new EditTeamUIAction(isTutorialMode: false, 0).Perform();
        Step(0.5f);
        new CardDetailsUIAction(Player.Cards[0], Player, null, previewMode: false).Perform();
        Step(0.5f);
        // No Step follows, so the list of the card details has to be hidden at once and the one of
        // the team has to be the only active child.
        GUIStackableView.BackWindow();
        Assert.Single(GUICameraScrollSubview.VIEW_ROOT!.Transform.Children, static list => list.SceneObject is { ActiveSelf: true, Name: "EditTeamUIView_Subview" });
    }

    [Fact]
    public void Used_trait_shows_its_remaining_reload_time()
    {
        var type = Master<GeneralAbilityType>.Get(FirstTraitId);
        Books.SetAmount(type.UnlockCost);
        CurrentGeneral.Overwrite(type.UnlockGeneralLevel);
        CurrentGeneral.UnlockAbility(FirstTraitId, Player);
        new GeneralAbilityUIAction(CurrentGeneral).Perform();
        var icon = GUIView.CreatedViews.OfType<GeneralAbilityUIView>().Single().Subview.FindIconByAbilityType(type)!;
        // The label is inactive as long as the trait isn't reloading, so it is found only if
        // inactive objects are included.
        var time = icon.SceneObject.GetComponentInNamedChild<Label>("Reload", includeInactive: true)!;
        Assert.False(time.SceneObject.ActiveSelf);
        // The extra half minute absorbs the time until the label is read: slightly less than 90.5
        // minutes is still displayed as 01:30, whereas exactly 90 could already appear as 01:29.
        CurrentGeneral.GetUnlockedAbility(FirstTraitId).ReloadedTime = TimeService.UtcNow.AddMinutes(90.5);
        icon.UpdateView();
        Assert.Equal((true, "01:30"), (time.SceneObject.ActiveSelf, time.Text));
        // The word "level" and its number are both greyed out.
        Assert.All(icon.SceneObject.FindInChildren("Level")!.GetComponentsInChildren<Label>(), static label => Assert.Equal(UIUtils.DISABLED_COLOR_2, label.Color));
    }

    [Fact]
    public void Upgraded_trait_keeps_its_slot_and_reload_time()
    {
        var (first, next) = (Master<GeneralAbilityType>.Get(FirstTraitId), Master<GeneralAbilityType>.Get(FirstTraitId + 1));
        // The 15 extra books are for the reload at the end. One book is left then, so the
        // shortened waiting time costs 14.
        Books.SetAmount(first.UnlockCost + next.UnlockCost + 15);
        CurrentGeneral.Overwrite(next.UnlockGeneralLevel);
        CurrentGeneral.UnlockAbility(first.Id, Player);
        var reloadTime = TimeService.CommandTime.AddHours(1);
        CurrentGeneral.GetUnlockedAbility(first.Id).ReloadedTime = reloadTime;
        // Puts the trait into slot 1 by hand. The upgrade has another id, so it has to take over
        // both the slot and the reload time from the entry that it replaces.
        CurrentGeneral.EquipmentAbilityIds[1] = first.Id;
        CurrentGeneral.UnlockAbility(next.Id, Player);
        Assert.Equal((reloadTime, 1), (CurrentGeneral.GetUnlockedAbility(next.Id).ReloadedTime, CurrentGeneral.GetEquipmentAbilitySlot(next.Id)));
        CurrentGeneral.GetUnlockedAbility(next.Id).Reload(Player);
        Assert.Equal((1, true), (Books.Amount, CurrentGeneral.GetUnlockedAbility(next.Id).IsReloaded(TimeService.CommandTime)));
    }

    [Fact]
    public void General_at_maximum_level_cannot_be_upgraded()
    {
        CurrentGeneral.Overwrite(CurrentGeneral.Type.MaxLevel);
        // The stock is full, so only the maximum level can be the reason for the exception. Level
        // and books must be unchanged after it.
        Books.SetAmount(Books.MaxAmount);
        var amount = Books.Amount;
        Assert.ThrowsAny<Exception>(static () => Player.UpgradeGeneral(CurrentGeneral.TypeId));
        Assert.Equal((CurrentGeneral.Type.MaxLevel, amount), (CurrentGeneral.Level, Books.Amount));
    }

    [Fact]
    public void Locked_team_slot_shows_the_castle_level_that_unlocks_it()
    {
        new EditTeamUIAction(isTutorialMode: false, 0).Perform();
        Step(0.5f);
        var slots = GUIView.CreatedViews.OfType<EditTeamUIView>().Single().RootObject!.GetComponentsInChildren<TeamEditScrollItemComponent>();
        var requirement = slots.SelectMany(static slot => slot.SceneObject.GetComponentsInChildren<Label>()).First(static label => label.SceneObject.Name == "UnlockLevelLabel").Text!;
        var castles = CastleMaster.GetMastersByLevel(MapElementMasterType.Normal).ToList();
        // Cuts off the caption before the number: "城レベル4" gives 4. The castle of that level is
        // then at index 3 and must allow more cards than the team has now, while the one at index
        // 2 must still have the current limit.
        var level = int.Parse(requirement["城レベル".Length..]);
        // Displayed castle levels start at 1.
        Assert.Equal((Player.SelectedTeam.MaxCards, true), (castles[level - 2]!.MaxCardNum, castles[level - 1]!.MaxCardNum > Player.SelectedTeam.MaxCards));
    }

    [Fact]
    public void Each_quick_click_on_the_arrow_shows_the_next_team_but_a_double_click_counts_once()
    {
        new EditTeamUIAction(isTutorialMode: false, 0).Perform();
        Step(0.5f);
        var screen = GUIStackableView.LastViewStack();
        var arrow = GameEnvironment.GetNGUICamera()!.WorldToScreen(FindButton("RightArrowButton").Transform.Position);
        // Two taps only 0.05 seconds apart count as one, so the display moves from team 1 to team
        // 2.
        Input.Tap(new(arrow.X, arrow.Y), 2, pause: 0.05f);
        Step(0.5f);
        Assert.Equal($"2/{Player.Teams.Count}", GetText("TeamIndexLabel"));
        // With pauses of 0.2 seconds, each tap counts. With 5 teams, 3 taps lead from team 2 to
        // team 5.
        Input.Tap(new(arrow.X, arrow.Y), Player.Teams.Count - 2, pause: 0.2f);
        Step(0.5f);
        Assert.Equal($"{Player.Teams.Count}/{Player.Teams.Count}", GetText("TeamIndexLabel"));
        // The screen didn't fade in again.
        Assert.Same(screen, GUIStackableView.LastViewStack());
        // Only the first team has cards.
        Assert.Null(screen.RootObject!.FindInChildren("UnitCountLabel"));
    }

    /// <summary>
    /// Searches the whole scene, not a certain view. A missing object fails here with a null
    /// reference, while a missing component is returned as null and fails at the caller.
    /// </summary>
    private static VKUIButtonComponent FindButton(string name) => Scene.Find(name)!.GetComponent<VKUIButtonComponent>()!;
}
