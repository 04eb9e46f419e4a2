/*
 * Drives the base as a player would: tests select or place buildings, open windows, click buttons
 * by name, and then compare the field, the wallet and the open views. Step lets the game run for a
 * while, and it stands between an action and the check of a view that needs time to react; where
 * it's missing, the effect is expected at once. A completed upgrade can replace the building's
 * object, so tests look buildings up again by type or position. The helpers at the end select and
 * upgrade a building, occupy the builders, or start a placement without buying.
 */
using Velmora;

namespace Tovari;

/// <summary>Tests the player's base and its UI, with the game's own content.</summary>
[Collection("Shared state")]
public sealed class BuildingScreenTests : SessionTest
{
    private readonly FieldComponent view;

    public BuildingScreenTests()
    {
        // The field's view is taken from the session after loading has ended and is then kept for
        // the whole test.
        WaitUntil(() => !Loader.IsLoading);
        view = session.FieldComponent!;
    }

    /// <summary>
    /// Read through the current player on each access, so a test sees the present amounts.
    /// </summary>
    private static UserResources Wallet => Player.Instance!.Resources;

    private Field Field => view.Field;

    /// <summary>
    /// The window builds an element of the next level for its preview. That element must neither be
    /// added to the field nor take the castle's place.
    /// </summary>
    [Fact]
    public void Opening_the_upgrade_window_does_not_change_the_base()
    {
        var (count, castle) = (Field.MapElements.Count, Field.Castle!);
        new UpgradeBuildingUIAction(view.GetMapElementComponent(castle)!).Perform();
        Step(0.5f);
        Assert.Equal((count, castle, 0), (Field.MapElements.Count, Field.Castle, Field.GetCastleLevel()));
    }

    [Fact]
    public void Building_window_is_updated_when_an_upgrade_ends()
    {
        var mine = Field.GetBuildingsByBuildingType(VKBuildingType.GoldMine).First();
        mine.StartUpgrade();
        new BuildingInfoUIAction(mine).Perform();
        Step(0.5f);
        var window = GUIViewNGUI.GetFirstView<BuildingInfoUIView>()!;
        // Read after the window has opened, so that the difference below comes from the end of the
        // upgrade.
        var before = Read();
        mine.InstantlyComplete(checkCompletion: true);
        Step(0.5f);
        // The old object keeps its level, hence the + 1. The window must have switched to the
        // element that replaced it.
        Assert.Equal((mine.Level + 1, "商店 レベル2"), (window.MapElement.Level, window.WindowTitle));
        Assert.NotEqual(before, Read());

        string? Read() => window.RootObject!.FindInChildren("Value0", includeInactive: true)!.GetComponent<Label>()!.Text;
    }

    [Fact]
    public void Text_above_a_finished_barrack_is_not_covered_by_the_bubble()
    {
        var barrack = Field.CreateMapElement(0, MapType.Barrack, 0, 0, findEmpty: true)!;
        // Gives the new element its context, on which its view depends. Other tests pass
        // initializeContext instead.
        barrack.InitializeCommonContext();
        barrack.StartUpgrade();
        Step(0.5f);
        barrack.InstantlyComplete(checkCompletion: true);
        Step(0.5f);
        var text = Scene.Find("CollectResourceLabel")!.GetComponentInChildren<Label>()!;
        var bubble = Scene.Find("NotificationHoverView")!.GetComponentsInChildren<Widget>();
        Assert.Equal("完成", text.Text);
        // Widgets with a smaller key are drawn beneath those with a larger one, so each part of
        // the bubble has to sort before the text.
        Assert.All(bubble, widget => Assert.True(widget.Key.CompareTo(text.Key) < 0, $"{widget.Name} covers the text"));
    }

    [Fact]
    public void Citizens_do_not_visit_a_building_that_an_upgrade_has_replaced()
    {
        // Keeps the object from before the upgrade, which is the one that citizens must no longer
        // visit.
        var castle = Field.Castle!;
        castle.StartUpgrade();
        // "*" means that the citizen is on his way to a building.
        WaitUntil(() => Field.Units[BattleSide.Defence].All.Any(
            static unit => unit.Algorithm is BuildingModeAlgorithm { Citizen: { Home: null } guest } && guest.GetPolicyLetter() == "*"));
        Step(0.5f);
        castle.InstantlyComplete(checkCompletion: true);
        var visited = new List<MapElement>();
        // Subscribes after the upgrade has ended, so visits made before the replacement aren't
        // recorded.
        Field.BuildModeEnqueueUnitObservers += (building, _, _, _) => visited.Add(building);
        Step(40);
        // Without a visit, the next check would pass without proving anything.
        Assert.NotEmpty(visited);
        Assert.DoesNotContain(castle, visited);
    }

    [Theory]
    [InlineData(MapType.MagicLaboratory, "魔法の数 0/1")]
    [InlineData(MapType.ReinforcementCastle, "効果 100%")]
    [InlineData(MapType.TeslaTrap, "耐久力 840/840")]
    public void Building_window_shows_the_special_values_of_each_type(MapType type, string value)
    {
        // Uses a building that the base already has, and creates one if there is none.
        var building = Field.GetBuildingByType(type) ?? Field.CreateMapElement(0, type, 0, 0, findEmpty: true, initializeContext: true)!;
        new BuildingInfoUIAction(building).Perform();
        Step(0.5f);
        var root = GUIViewNGUI.GetFirstView<BuildingInfoUIView>()!.RootObject!;
        // Joins label and value of each of the four rows with a space, as in "効果 100%". Rows that
        // the window lacks give just a space, because Read returns null for them.
        var rows = Enumerable.Range(0, 4).Select(row => $"{Read("MainLabel" + row)} {Read("Value" + row)}");
        Assert.Contains(value, rows);

        string? Read(string name) => root.FindInChildren(name, includeInactive: true)?.GetComponent<Label>()?.Text;
    }

    [Fact]
    public void Upgrade_window_shows_a_benefit_for_every_building()
    {
        // A castle of this level lets the buildings below be upgraded, so that their windows show
        // the next level.
        Field.OverwriteMapElement(Field.Castle!, 9, Field.Castle!.MapPosition, BuildingState.Normal, TimeService.UtcNow);
        foreach (var master in MapElementMasterGetter.GetList(Field.MapElementMasterType).Where(static master => MapElement.IsPurchasable(master, TimeService.UtcNow)))
        {
            var building = MapElement.InstantiateFromMaster(Field, master.Id, Field.Castle.MapPosition, findEmpty: true)!;
            building.InitializeCommonContext();
            // A building without a next level has no upgrade to show.
            if (building.GetUpgradeMaster() == null)
                continue;
            new UpgradeBuildingUIAction(view.GetMapElementComponent(building)!).Perform();
            Step(0.5f);
            var window = GUIViewNGUI.GetFirstView<UpgradeBuildingUIView>()!;
            // The search leaves out inactive objects, so a row counts only if its increase is
            // shown.
            var rises = Enumerable.Range(0, 6).Any(row => window.RootObject!.FindInChildren("RiseValue" + row) != null);
            // A building whose values don't rise must at least have another description at the
            // next level. The display name tells which building failed.
            Assert.True(rises || window.NewMapElement.Master.Flavor != master.Flavor, NameUtils.GetElementDisplayName(building));
            // Otherwise GetFirstView could return this window again for the next building.
            window.Close();
            Step(0.5f);
        }
    }

    [Fact]
    public void Building_window_shows_traps_of_each_level_as_the_field_does()
    {
        // The list contains the master of each level, so a thumbnail that is right for one level
        // can't hide a wrong one for another.
        foreach (var master in Master<MapElementMaster>.GetList().Where(MapElementExtensions.IsTrap))
        {
            var trap = MapElement.InstantiateFromMaster(Field, master.Id, Field.Castle!.MapPosition, findEmpty: true)!;
            trap.InitializeCommonContext();
            var picture = view.GetMapElementComponent(trap)!.SpriteComponent!.BuildingSpriteRenderer!.Sprite!;
            // The name of the sprite in the field determines the expected thumbnail: a sprite "X"
            // needs "X_Thumbnail".
            Assert.Equal(picture.Name + "_Thumbnail", BuildingThumbnail.Load(trap)!.Name);
        }
    }

    /// <summary>
    /// The number is part of the description text, separate from the value that the trap uses. A
    /// limit of 10 would require "兵糧10ぶん", so a change to one has to be made in the other.
    /// </summary>
    [Fact]
    public void Descriptions_of_spring_traps_state_their_actual_capacity() =>
        Assert.All(Master<MapElementMaster>.GetList().Where(static master => master.BuildingType == (int)VKBuildingType.TrapSpring),
            static master => Assert.Contains($"兵糧{master.GetSpecialization(new TrapSpringMaster())!.LimitMana}ぶん", master.Flavor));

    [Fact]
    public void Reinforcements_are_still_listed_when_an_upgrade_ends_behind_the_open_window()
    {
        var castle = Field.GetAnyMapElement<ReinforcementCastle>()!;
        castle.AddUnit(Player.CreateInitialReinforcementsCard(), 5);
        castle.StartUpgrade();
        // The window opens with the old object and has to follow the replacement while it stays
        // open.
        new BuildingInfoUIAction(castle).Perform();
        Step(0.5f);
        castle.InstantlyComplete(checkCompletion: true);
        Step(0.5f);
        // Makes sure that the upgrade has replaced the object. If it hadn't, the list could still
        // be read from the old castle, and the test would prove nothing.
        Assert.NotSame(castle, Field.GetAnyMapElement<ReinforcementCastle>());
        Click<BuildingInfoUIView>("ExButton");
        Step(0.5f);
        var rows = GUIViewNGUI.GetFirstView<CardListPopupUIView>()!.RootObject!.GetComponentsInChildren<VKUIDragPanelContentComponent>();
        Assert.NotEmpty(rows);
        // Offline, a click can't show who sent the units.
        Assert.All(rows, static row => Assert.False(row.SceneObject.GetComponent<VKUIButtonComponent>()!.IsEnabled));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Unpurchased_building_costs_nothing_when_it_is_cancelled_or_deselected(bool isCancelled)
    {
        // The -1 can't be a real count, so it also reveals a handler that was never called.
        var (count, wheat, countInHandler) = (Field.MapElements.Count, Wallet.Wheat.Amount, -1);
        // Records the count at the moment of the notification. The wall must already be gone by
        // then, so that observers see the final state.
        Field.CancelCreateMapElementObservers += _ => countInHandler = Field.MapElements.Count;
        var wall = Place(VKBuildingType.Wall);
        // An unpurchased building is already part of the field's list.
        Assert.Equal(count + 1, Field.MapElements.Count);
        if (isCancelled)
            wall.MapElement!.CancelBuild();
        else
            wall.EndMovement(true);
        Step(0.2f);
        Assert.Equal((count, wheat, count), (Field.MapElements.Count, Wallet.Wheat.Amount, countInHandler));
    }

    [Fact]
    public void Purchase_button_is_enabled_only_at_valid_positions()
    {
        var mine = Place(VKBuildingType.GoldMine);
        var free = mine.TemporaryOrRealPos;
        // Moves the same mine to the castle and back, so the order of the positions matters. The
        // last value shows that the button recovers after an invalid position.
        Assert.Equal([true, false, true], new[] { free, Field.Castle!.MapPosition, free }.Select(place =>
        {
            mine.TemporaryMove(place);
            // The temporary move alone isn't enough here. The position has to be updated before
            // the button is read.
            mine.UpdatePosition(false);
            return Scene.Find("PurchaseButton")!.GetComponent<VKUIButtonComponent>()!.IsEnabled;
        }));
    }

    [Fact]
    public void Clearing_an_obstacle_gives_gems_while_the_field_is_hidden()
    {
        var (tree, gems) = (Field.MapElements.OfType<Obstacle>().First(static obstacle => obstacle.ObstacleType == ObstacleType.SmallTree), Wallet.Gems!.Amount);
        // Starts the paid clearing, which is then completed while the camera is off.
        PurchaseBuildingHoverButtonUIAction.PurchaseBuilding(view.GetMapElementComponent(tree)!, null);
        GameEnvironment.GetMainCamera()!.SceneObject.SetActive(false);
        tree.InstantlyComplete(checkCompletion: true);
        // Checked without a step in between: the gems come with the completion itself and don't
        // wait for anything that is drawn.
        Assert.True(Wallet.Gems.Amount > gems);
    }

    [Fact]
    public void Building_keeps_its_height_if_its_upgrade_ends_behind_a_full_screen_window()
    {
        Field.Castle!.StartUpgrade();
        // Taken while the upgrade is running and the field is still visible.
        var height = GetCastleDepthOffset();
        new CardMenuUIAction().Perform();
        Step(0.5f);
        // Confirms that the window has switched the main camera off, which is the condition under
        // test.
        Assert.Null(GameEnvironment.GetMainCamera());
        Field.Castle!.InstantlyComplete(checkCompletion: true);
        Step(0.5f);
        Assert.Equal(height, GetCastleDepthOffset(), 0.01f);

        // Measures how far the transform used for depth lies above the picture's own. The
        // component is looked up on each call, because the castle may have another one after the
        // upgrade.
        float GetCastleDepthOffset()
        {
            var picture = view.GetMapElementComponent(Field.Castle!)!.SpriteComponent!;
            return picture.DepthTransform.Position.Y - picture.Transform.Position.Y;
        }
    }

    /// <summary>
    /// The tree is cleared once while still selected and once after the selection has ended, since
    /// both must lead to the same result.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Obstacle_becomes_invisible_after_it_was_cleared(bool isSelected)
    {
        var tree = Field.MapElements.OfType<Obstacle>().First(static obstacle => obstacle.ObstacleType == ObstacleType.SmallTree);
        // The component is kept, because the tree has left the field by the time its picture is
        // checked.
        var selected = view.GetMapElementComponent(tree)!;
        selected.BuildModeSelect();
        PurchaseBuildingHoverButtonUIAction.PurchaseBuilding(selected, null);
        Step(0.5f);
        if (!isSelected)
            selected.EndMovement(isDeselecting: true);
        Step(0.5f);
        tree.InstantlyComplete(checkCompletion: true);
        Step(1.5f);
        Assert.False(selected.SpriteComponent!.BuildingSpriteRenderer!.Enabled);
    }

    [Fact]
    public void Buying_a_wall_starts_the_placement_of_the_next_one()
    {
        var wheat = Wallet.Wheat.Amount;
        var first = Place(VKBuildingType.Wall).MapElement!;
        PurchaseBuildingHoverButtonUIAction.PurchaseBuilding(view.GetMapElementComponent(first)!, null);
        Step(0.2f);
        var next = Assert.Single(view.SelectedMapElements).MapElement!;
        // The next wall must be a different object that isn't paid for yet.
        Assert.True(next is Wall && next.RequiresPurchase() && next != first);
        // Exactly one price is missing, so placing the second wall has cost nothing.
        Assert.Equal(wheat - first.GetPrice(Field).Amount, Wallet.Wheat.Amount);
    }

    [Fact]
    public void Missing_gold_is_bought_with_gems_and_the_upgrade_starts()
    {
        var storage = Field.GetBuildingByBuildingType(VKBuildingType.GoldStorage)!;
        var price = MapElementExtensions.GetPrice(storage.GetUpgradeMaster()!, Field).Amount;
        // Leaves the player exactly 50 gold short.
        Wallet.Gold.SetAmount(price - 50);
        var gems = Wallet.Gems!.Amount;
        // UpgradeSelectedBuildings takes its buildings from the selection, so the storage has to
        // be selected first.
        view.GetMapElementComponent(storage)!.BuildModeSelect();
        UpgradeBuildingUIAction.UpgradeSelectedBuildings(null, static () => { }, false);
        Step(0.5f);
        // The upgrade must wait while the dialog asks for the player's consent.
        Assert.False(Field.GetMapElement(storage.MapPosition)!.IsUpgrading());

        Click<NeedMoreResourceUIView>("OkButton");
        Step(0.5f);
        Assert.True(Field.GetMapElement(storage.MapPosition)!.IsUpgrading());
        // The 50 gold bought are spent at once together with the rest, which leaves 0. The gems
        // fall by the price of 50 gold, not of the whole upgrade.
        Assert.Equal((0, gems - ConversionUtils.ResourceToGems(ResourceType.Gold, 50)), (Wallet.Gold.Amount, Wallet.Gems.Amount));
    }

    /// <summary>
    /// Covers two ways to buy gold: the dialog about a missing amount and the resource shop.
    /// Neither may take gems for gold that can't be stored.
    /// </summary>
    [Fact]
    public void Resources_without_storage_room_cannot_be_bought()
    {
        var gems = Wallet.Gems!.Amount;
        // Asks for one unit more than the storage can hold, so no purchase could ever reach the
        // amount.
        new NeedMoreResourceUIAction(ResourceType.Gold, Wallet.Gold.MaxAmount + 1, Wallet.Gold.Amount).Perform();
        Step(0.5f);
        Click<NeedMoreResourceUIView>("OkButton");
        Step(0.5f);
        // The shop is tried with a full storage, where there is no room for even one more unit.
        Wallet.Gold.SetAmount(Wallet.Gold.MaxAmount);
        new ResourceShopUIAction().Perform();
        Step(0.5f);
        GUIView.CreatedViews.OfType<ResourceShopUIView>().Single().RootObject!
            .FindInChildren(ResourceShopItemSelectorSubview.ElementName)!.GetComponent<VKUIElementComponentNGUI>()!.Click();
        Step(0.5f);
        Assert.Equal("収容量が足りません。", Message);
        Assert.Equal(gems, Wallet.Gems.Amount);
    }

    [Fact]
    public void Shop_offers_the_last_building_again_while_it_is_being_placed()
    {
        var barracks = Place(VKBuildingType.Barrack).MapElement!;
        // The barracks being placed already count towards the limit.
        Assert.True(Field.IsMaxPurchases(barracks.Master));
        new BuildingsShopUIAction<OtherBuildingShopUIView>().Perform();
        Step(0.5f);
        // Opening the shop ends the placement, so the building counts as available again.
        Assert.False(Field.IsMaxPurchases(barracks.Master));
        // When the shop opens, a finished building stays selected, unlike a building that is being placed.
        GUIStackableView.LastViewStack()!.Close();
        view.GetMapElementComponent(Field.Castle!)!.BuildModeSelect();
        new BuildingsShopUIAction<OtherBuildingShopUIView>().Perform();
        Step(0.5f);
        Assert.Same(Field.Castle, Assert.Single(view.SelectedMapElements).MapElement);
        // Its buttons don't reappear when the player selects the next building in the shop.
        var buttons = view.SelectedMapElements[0].GroupButtonView!.RootObject;
        // The root object of the buttons is kept above, so its existence can still be checked
        // after the shop has closed.
        GUIStackableView.LastViewStack().Close();
        BuildingShop.StartPlacing(barracks.Master);
        // Checked without a step, because the buttons must not even return for a moment.
        Assert.False(buttons.Exists());
    }

    [Fact]
    public void Count_of_more_than_a_hundred_walls_fits_on_its_shop_card()
    {
        new BuildingsShopUIAction<OtherBuildingShopUIView>().Perform();
        Step(0.5f);
        var card = Scene.Find("ShopItem")!;
        var count = card.GetComponentInNamedChild<Label>("BuiltCountLabel")!;
        // Sets the text directly instead of building 121 walls.
        count.Text = "121/150";
        // The text has to end at least 10 units before the right edge of the card: with an edge at
        // 100, it may reach 90.
        Assert.InRange(GetRightEdge(count), 0, GetRightEdge(card.GetComponent<SpriteWidget>()!) - 10);

        // Converts the corners to the card's own coordinates, so that text and card are compared
        // on the same scale. The largest X of the corners is the right edge.
        float GetRightEdge(Widget widget) => widget.WorldCorners.Max(corner => card.Transform.WorldToLocalPoint(corner).X);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Placement_waits_for_a_free_builder_until_the_player_closes_the_dialog(bool isWorkFinished)
    {
        var work = StartUpgradeWithAllBuilders();
        var newMine = Place(VKBuildingType.GoldMine);
        // The player also lacks wheat, but the game must not offer it for gems before a builder is free.
        Wallet.Wheat.SetAmount(3);
        // Both a builder and wheat are missing here, and the dialog about builders has to come
        // first.
        PurchaseBuildingHoverButtonUIAction.PurchaseBuilding(newMine, null);
        Step(0.5f);

        var dialog = GUIView.CreatedViews.OfType<NeedMoreBuildersUIView>().Single();
        if (isWorkFinished)
            work.InstantlyComplete(true);
        else
            dialog.Close();
        Step(1);
        Assert.Empty(GUIView.CreatedViews.OfType<NeedMoreBuildersUIView>());
        // After the work has ended, the mine is still waiting for its purchase, as the wheat
        // doesn't suffice. Closing the dialog gives up the placement and removes it.
        Assert.Equal(isWorkFinished, Field.MapElements.Exists(static element => element.RequiresPurchase()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Placement_is_cancelled_when_the_player_cannot_or_will_not_pay(bool wantsToBuy)
    {
        // With 3 wheat and no gems, the player can pay in neither way.
        Wallet.Wheat.SetAmount(3);
        Wallet.Gems!.SetAmount(0);
        var count = Field.MapElements.Count;
        PurchaseBuildingHoverButtonUIAction.PurchaseBuilding(Place(VKBuildingType.GoldMine), null);
        Step(0.5f);
        // The mine stays in place while the question is open.
        Assert.Equal(count + 1, Field.MapElements.Count);
        if (wantsToBuy)
            Click<NeedMoreResourceUIView>("OkButton");
        else
            GUIViewNGUI.GetFirstView<NeedMoreResourceUIView>()!.Close();
        Step(1);
        // The placement ends in both cases without touching the wheat. Only a player who agreed to
        // buy is told about the missing gems.
        Assert.Equal((count, 3, wantsToBuy), (Field.MapElements.Count, Wallet.Wheat.Amount, GUIViewNGUI.GetFirstView<NotEnoughGemsUIView>() != null));
    }

    [Fact]
    public void Upgrade_button_is_enabled_when_the_required_castle_upgrade_ends()
    {
        Wallet.Gold.ForceMax();
        // The first upgrade brings the storage to a level whose next step needs a larger castle.
        Upgrade(VKBuildingType.GoldStorage).InstantlyComplete(checkCompletion: true);
        // The storage's upgrade has used gold, so the wallet is filled again for the castle.
        Wallet.Gold.ForceMax();
        var castle = Upgrade(VKBuildingType.Castle);
        new UpgradeBuildingUIAction(view.GetMapElementComponent(Field.GetBuildingByBuildingType(VKBuildingType.GoldStorage)!)!).Perform();
        Step(0.5f);
        var button = GUIViewNGUI.GetFirstView<UpgradeBuildingUIView>()!.RootObject!.FindInChildren("UpgradeButton")!.GetComponent<VKUIButtonComponent>()!;
        // Proves that the castle level still blocks the upgrade while the castle is being worked
        // on.
        Assert.False(button.IsEnabled);
        castle.InstantlyComplete(checkCompletion: true);
        // There is no step before this check: the open window has to react to the completion
        // itself.
        Assert.True(button.IsEnabled);
    }

    [Fact]
    public void Confirmation_to_cancel_an_upgrade_closes_when_the_upgrade_ends()
    {
        var work = StartUpgradeWithAllBuilders();
        new UpgradeCancelBuildingUIAction(work).Perform();
        Step(0.5f);
        // Without this check, the test would also pass if the confirmation had never opened.
        Assert.NotNull(GUIViewNGUI.GetFirstView<GUISinglePopupView>());
        work.InstantlyComplete(checkCompletion: true);
        Step(0.5f);
        Assert.Null(GUIViewNGUI.GetFirstView<GUISinglePopupView>());
    }

    [Fact]
    public void Too_few_time_tickets_shorten_the_upgrade_and_gems_finish_it()
    {
        var work = StartUpgradeWithAllBuilders();
        // A negative time lengthens the upgrade by five hours, so that two tickets can't finish
        // it.
        work.ShortcutBuildingTime(TimeSpan.FromHours(-5), false);
        var (tickets, gems) = (Player.Instance!.ItemBox, Wallet.Gems!.Amount);
        tickets.AddItem(ItemBox.CategoryType.ConstructionTimeTicket, 82000001, 2, ResourceChangeReason.CHEAT);
        new FinishUpgradeUIAction(work).Perform();
        Step(0.5f);
        Click<FinishUpgradeUIView>("OkButton");
        Step(0.5f);
        // Two of the five added hours are gone. What is left is three hours and the short rest of
        // the original time, which the cast cuts off. The gems are untouched as long as tickets
        // are available.
        Assert.Equal((3, 0, gems), ((int)work.GetRemainingBuildTime().TotalHours, tickets.GetItemCount(ItemBox.CategoryType.ConstructionTimeTicket, 82000001), Wallet.Gems.Amount));

        // Read after the tickets were used, because the price depends on the time that remains.
        var price = work.GetInstantCompletionCost();
        // The window is still open. Without tickets, the same button now pays with gems.
        Click<FinishUpgradeUIView>("OkButton");
        Step(0.5f);
        Assert.Equal((BuildingState.Normal, gems - price), (Field.GetMapElement(work.MapPosition)!.GetBuildingState(), Wallet.Gems.Amount));
    }

    [Fact]
    public void Wall_buttons_stay_open_when_no_builder_is_free()
    {
        StartUpgradeWithAllBuilders();
        var wall = view.GetMapElementComponent(Field.MapElements.OfType<Wall>().First())!;
        wall.BuildModeSelect();
        wall.ExtendSelection();
        Step(0.5f);
        var buttons = GUIView.CreatedViews.OfType<MultiWallGroupButtonUIView>().Single();
        // Passes the closing of the buttons as the callback. It must not run when the upgrade
        // fails for lack of a builder.
        UpgradeBuildingUIAction.UpgradeSelectedBuildings(null, buttons.Close, false);
        Step(0.5f);
        GUIView.CreatedViews.OfType<NeedMoreBuildersUIView>().Single().Close();
        Step(0.5f);
        // Comparing the view object excludes a group of buttons that was closed and opened again.
        Assert.Same(buttons, GUIView.CreatedViews.OfType<MultiWallGroupButtonUIView>().Single());

        // Disables the upgrade. The game does this while the player moves the walls.
        buttons.HideExceptLabel();
        // The refresh must not enable the button again while the other buttons are hidden.
        buttons.RefreshMultiUpgradeButton();
        Assert.False(buttons.RootObject!.GetVKUIElementComponentInNamedChild<VKUIButtonComponent>("UpgradeAllButton", true)!.IsEnabled);
    }

    [Theory]
    [InlineData(MapType.Cannon, false, "UpgradeCostLabel")]
    [InlineData(MapType.Wall, true, "UpgradeCostLabel")]
    [InlineData(MapType.Obstacle, false, "CostGoldLabel")]
    public void Price_is_red_only_until_the_player_can_afford_it(MapType type, bool isRow, string label)
    {
        // Empties each stored resource, so the price can't be paid whichever of them it uses.
        Array.ForEach(UserResources.STORAGE_RESOURCE_TYPES, type => Wallet.GetResourceByType(type)!.SetAmount(0));
        var element = view.GetMapElementComponent(Field.MapElements.First(element => element.MapType == type))!;
        element.BuildModeSelect();
        if (isRow)
            element.ExtendSelection();
        Step(0.5f);
        var price = GUIView.CreatedViews.OfType<ElementGroupButtonUIView>().Single().RootObject!.GetComponentInNamedChild<Label>(label)!;
        // The red colour is a code inside the label's text, so searching the text is enough.
        Assert.Contains(UIUtils.WARNING_COLOR_STRING, price.Text);
        Array.ForEach(UserResources.STORAGE_RESOURCE_TYPES, type => Wallet.GetResourceByType(type)!.ForceMax());
        // The label has to follow the change of the wallet at once, without a step and without a
        // new selection.
        Assert.DoesNotContain(UIUtils.WARNING_COLOR_STRING, price.Text);
    }

    [Fact]
    public void Upgrade_price_in_the_millions_is_readable_on_its_button()
    {
        view.GetMapElementComponent(Field.MapElements.First(static element => element.MapType == MapType.Cannon))!.BuildModeSelect();
        Step(0.5f);
        var price = GUIView.CreatedViews.OfType<ElementGroupButtonUIView>().Single().RootObject!.GetComponentInNamedChild<Label>("UpgradeCostLabel")!;
        // Sets a price of seven digits directly, so the test doesn't need a cannon of a level that
        // costs so much.
        price.Text = UIUtils.GetResourceAmountStringForBitMap(ResourceType.Gold, 1_600_000, true, "");
        // The label may shrink its font to fit the button, but not below 14.5. The upper bound is
        // the size that was set for it.
        Assert.InRange(price.Layout.ShownFontSize, 14.5f, price.FontSize);
    }

    [Fact]
    public void Confirmation_to_clear_a_tree_shows_its_price_with_a_thousands_separator()
    {
        var tree = Field.MapElements.OfType<Obstacle>().First(static obstacle => obstacle.ObstacleType == ObstacleType.LargeTree);
        view.GetMapElementComponent(tree)!.BuildModeSelect();
        Step(0.5f);
        Click<ObstacleGroupButtonUIView>("RemoveObstacleButton");
        Step(0.5f);
        Assert.Contains("1,000", Message);
    }

    [Fact]
    public void Wall_row_stays_selected_after_its_upgrade()
    {
        // Walls are two cells wide, so neighbours in a row differ by 2 in position. The offsets
        // find a wall with three neighbours on one side and one on the other, a row of at least
        // five.
        var wall = Field.MapElements.OfType<Wall>().First(wall => Array.TrueForAll([-6, -4, -2, 2], step => Field.GetMapElement(wall.MapPosition + step) is Wall));
        var tapped = view.GetMapElementComponent(wall)!;
        tapped.BuildModeSelect();
        tapped.ExtendSelection();
        // Positions are compared instead of objects, because the upgrade may replace the walls.
        var row = GetSelectedPositions();
        Wallet.Gold.ForceMax();
        Wallet.Wheat.ForceMax();
        UpgradeBuildingUIAction.UpgradeSelectedBuildings(null, static () => { }, false);
        Step(0.5f);
        Assert.Equal(wall.Level + 1, Field.GetMapElement(wall.MapPosition)!.Level);
        Assert.Equal(row, GetSelectedPositions());

        // Sorted, since the order of the selection doesn't matter here.
        int[] GetSelectedPositions() => [.. view.SelectedMapElements.Select(static wall => wall.MapElement!.MapPosition).Order()];
    }

    [Fact]
    public void Wall_row_ends_at_a_junction_and_skips_fully_upgraded_walls()
    {
        // The row needs five walls of two cells, with two cells of margin at either end: 10 + 4 =
        // 14. In the other direction, there are two margin cells and two rows of walls: 2 + 4 = 6.
        // Clearing the lowest bit makes the position even, for example 4371 becomes 4370.
        var corner = Field.FindEmptySpace(14, 6, Field.Map.GetPosFromXY(42, 42), Field.CheckEmptySpace) & ~1;
        // Turns the corner into coordinates and skips the margin. The var pattern matches whatever
        // GetXY returns, so the default branch is there for the compiler.
        var (x, y) = Field.Map.GetXY(corner) is var place ? (place.t1 + 2, place.t2 + 2) : default;
        var top = MapElementExtensions.GetMaxLevel(MapElementMasterGetter.Get((int)VKBuildingType.Wall, Field.MapElementMasterType), Field.MapElementMasterType);
        // The second wall already has the highest level. It must not interrupt the row, although
        // it can't be upgraded itself.
        var row = Enumerable.Range(0, 5).Select(i => Build(x + 2 * i, y, i == 1 ? top : 0)).ToList();
        // Stands next to the fourth wall, since x + 6 is x + 2 * 3, and so turns that wall into a
        // junction.
        Build(x + 6, y + 2, 0);
        var first = view.GetMapElementComponent(row[0])!;
        first.BuildModeSelect();
        first.ExtendSelection();
        // The selection stops before the junction, so the first three walls are selected,
        // including the fully upgraded one.
        Assert.Equal(row.Take(3), view.SelectedMapElements.Select(static wall => wall.MapElement!).OrderBy(static wall => wall.MapPosition));

        Wallet.Gold.ForceMax();
        Wallet.Wheat.ForceMax();
        UpgradeBuildingUIAction.UpgradeSelectedBuildings(null, static () => { }, false);
        Step(0.5f);
        // Walls 0 and 2 rise to level 1, wall 1 keeps the top level, and the two from the junction
        // onwards weren't selected.
        Assert.Equal([1, top, 1, 0, 0], row.Select(wall => Field.GetMapElement(wall.MapPosition)!.Level));

        MapElement Build(int x, int y, int level)
        {
            var wall = Field.CreateMapElement(Field.Map.GetPosFromXY(x, y), MapType.Wall, 0, level)!;
            wall.InitializeCommonContext();
            return wall;
        }
    }

    [Fact]
    public void Turning_a_wall_row_twice_restores_its_position()
    {
        var first = Field.MapElements.OfType<Wall>().First();
        var wall = view.GetMapElementComponent(first)!;
        wall.BuildModeSelect();
        wall.ExtendSelection();
        Step(0.5f);
        // A copy, so that the same walls are compared even if the selection changes while the row
        // turns.
        var row = view.SelectedMapElements.ToList();
        var before = GetPositions();
        // A single wall might turn without changing its position.
        Assert.True(row.Count > 1);
        Click<MultiWallGroupButtonUIView>("WallRotateButton");
        Step(0.2f);
        // Looks at the temporary positions, which are in use while the new arrangement isn't
        // final.
        Assert.NotEqual(before, row.Select(static element => element.TemporaryOrRealPos).Order());
        Click<MultiWallGroupButtonUIView>("WallRotateButton");
        Step(0.2f);
        Assert.Equal(before, GetPositions());
        // The real positions alone could be right while the walls are still shown elsewhere, so
        // both have to match.
        Assert.Equal(before, row.Select(static element => element.TemporaryOrRealPos).Order());

        List<int> GetPositions() => [.. row.Select(static element => element.MapElement!.MapPosition).Order()];
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Dialog_about_missing_builders_offers_an_early_finish_or_a_new_hut(bool isHut)
    {
        var work = StartUpgradeWithAllBuilders();
        var newMine = Place(VKBuildingType.GoldMine);
        PurchaseBuildingHoverButtonUIAction.PurchaseBuilding(newMine, null);
        Step(0.5f);
        Click<NeedMoreBuildersUIView>(isHut ? "AddBuildersButton" : "FinishUpgradeButton");
        Step(3);
        // The button for a new hut starts placing one, while the other leads to the building whose
        // upgrade keeps the builder busy.
        if (isHut)
            Assert.Equal(MapType.BuildersHut, Assert.Single(view.SelectedMapElements).MapElement!.MapType);
        else
            Assert.Same(work, Assert.Single(view.SelectedMapElements).MapElement);
        // The window for finishing an upgrade early may appear only for the second button.
        Assert.Equal(isHut, !GUIView.CreatedViews.Any(static view => view is FinishUpgradeUIView));
    }

    [Fact]
    public void New_hut_from_the_dialog_about_missing_builders_is_not_hidden_by_other_buildings()
    {
        StartUpgradeWithAllBuilders();
        foreach (var kind in MapElement.GetPurchasableBuildingItems(Field.MapElementMasterType, TimeService.UtcNow))
        {
            // The ids of a type's levels follow one another, so this gives the highest level: id
            // 100 at level 0 with a maximum of 9 leads to 109.
            var id = kind.Id + MapElementExtensions.GetMaxLevel(kind, Field.MapElementMasterType) - kind.Level;
            // Four of each kind crowd the base. Huts are left out, because the test needs the
            // player to place the next one.
            for (var i = 0; i < 4 && kind.BuildingType != (int)VKBuildingType.BuildersHut; i++)
                MapElement.InstantiateFromMaster(Field, id, Field.Castle!.MapPosition, findEmpty: true, initializeContext: true);
        }
        Step(0.5f);
        var size = Field.GetBuildingByBuildingType(VKBuildingType.BuildersHut)!.Width;
        // The player looks at a place where other buildings completely hide the nearest free space.
        var centre = Enumerable.Range(0, Field.FIELD_AREA).First(
            cell => Field.Map.GetEvenPos(cell) == cell && IsHidden(Field.FindEmptySpace(size, size, cell, Field.CheckEmptySpace), null));
        GameEnvironment.GetCameraSwipe()!.SwipeTo(Field.Map.GetFixedPointPositionFromMapPosition(centre), null, 0.5f);
        // Gives the camera time to arrive, since the hut's place depends on what the player is
        // looking at.
        Step(3);
        new NeedMoreBuildersUIAction(view.GetMapElementComponent(Field.Castle!)!, static () => { }).Perform();
        Step(0.5f);
        Click<NeedMoreBuildersUIView>("AddBuildersButton");
        Step(0.5f);
        var hut = Assert.Single(view.SelectedMapElements);
        Assert.Equal(MapType.BuildersHut, hut.MapElement!.MapType);
        // The hut's own picture is registered at its cells too, so it has to be left out, or it
        // could hide itself.
        Assert.False(IsHidden(hut.MapElement.MapPosition, hut.SpriteComponent));

        // A place counts as hidden when each of its cells has at least one other picture that may
        // cover it. One clear cell is enough to make it visible. A cell without a list gives null,
        // which the comparison turns into false.
        bool IsHidden(int place, BaseBuildingSpriteComponent? ownPicture)
        {
            var corner = Field.Map.GetXY(place);
            // Numbers the cells row by row: with a size of 4, i = 6 is column 2 in row 1.
            return Enumerable.Range(0, size * size).All(i => view.PotentialOverlapMap[Field.Map.GetPosFromXY(corner.t1 + i % size, corner.t2 + i / size)]
                ?.Exists(picture => picture != ownPicture) == true);
        }
    }

    [Fact]
    public void Reinforcement_request_without_a_server_shows_a_notice()
    {
        RequestUnitsUIAction.CreateUI(Field.GetAnyMapElement<ReinforcementCastle>()!, null);
        Step(0.5f);
        GUIView.CreatedViews.OfType<RequestUnitsUIView>().Single().RootObject!
            .FindInChildren("OKButton", includeInactive: true)!.GetComponent<VKUIButtonComponent>()!.Click();
        Step(0.1f);
        // Without a connection, the request can't be sent, and the player has to be told instead
        // of seeing nothing happen.
        Assert.Single(GUIView.CreatedViews.OfType<NotificationLabelUIView>());
    }

    [Fact]
    public void Default_text_of_a_reinforcement_request_is_valid()
    {
        RequestUnitsUIAction.CreateUI(Field.GetAnyMapElement<ReinforcementCastle>()!, null);
        // The default text has to pass the same check as one that the player types.
        Assert.True(TimeLineUIAction.IsValidTweet(GUIViewNGUI.GetFirstView<RequestUnitsUIView>()!.Message, out _));
    }

    [Theory]
    [InlineData(1000, false, true)]
    [InlineData(0, false, false)]
    [InlineData(1000, true, false)]
    public void Repeated_reinforcement_request_costs_gems_unless_the_castle_is_full(int gems, bool isFull, bool isOpen)
    {
        var castle = Field.GetAnyMapElement<ReinforcementCastle>()!;
        // Pretends that a request was made just now, so that another one has to be paid for.
        castle.LastRequestDate = TimeService.ConvertFromUtc(TimeService.UtcNow);
        Wallet.Gems!.SetAmount(gems);
        RequestUnitsUIAction.CreateUI(castle, null);
        Step(0.5f);
        Assert.Null(GUIViewNGUI.GetFirstView<RequestUnitsUIView>());
        // Fills the castle while the question is already open. The capacity must be checked again
        // when the player confirms, before gems are taken.
        if (isFull)
            castle.AddUnit(Player.Instance!.Cards[0], castle.MaxCapacity);
        Click<GUISinglePopupView>("OkButton");
        Step(0.5f);
        // Exactly one window follows: the request with enough gems, a message when the castle is
        // full, or the notice about missing gems.
        Assert.Equal((isOpen, isFull, !isOpen && !isFull), (
            GUIViewNGUI.GetFirstView<RequestUnitsUIView>() != null, GUIViewNGUI.GetFirstView<MessageBoxUIView>() != null, GUIViewNGUI.GetFirstView<NotEnoughGemsUIView>() != null));
        // Gems are spent just in the case where the request window really opens.
        Assert.Equal(isOpen, Wallet.Gems.Amount < gems);
    }

    [Fact]
    public void Reinforcements_cannot_be_requested_when_the_castle_is_full()
    {
        var castle = Field.GetAnyMapElement<ReinforcementCastle>()!;
        // No earlier request is set here, so the full castle alone has to prevent the window.
        castle.AddUnit(Player.Instance!.Cards[0], castle.MaxCapacity);
        RequestUnitsUIAction.CreateUI(castle, null);
        Step(0.5f);
        Assert.Equal((false, true), (GUIViewNGUI.GetFirstView<RequestUnitsUIView>() != null, GUIViewNGUI.GetFirstView<MessageBoxUIView>() != null));
    }

    [Fact]
    public void Statue_can_be_placed_from_the_storage_and_returned_to_it()
    {
        var storage = Player.Instance!.StorageData;
        storage.Add(DecorationType.StatueTomrel, 1, isNew: true);
        new BuildingsShopUIAction<StorageUIView>().Perform();
        Step(0.5f);
        // Opening the storage marks its contents as seen.
        Assert.Equal(0, storage.NewCount);
        GUIView.CreatedViews.OfType<StorageUIView>().Single().RootObject!.FindInChildren("ShopItem")!.GetComponent<VKUIElementComponentNGUI>()!.Click();
        Step(0.5f);
        var statue = Assert.Single(view.SelectedMapElements);
        PurchaseBuildingHoverButtonUIAction.PurchaseBuilding(statue, null);
        Step(0.5f);
        // The statue leaves the storage when the placement is confirmed.
        Assert.True(storage.IsEmpty);

        var placed = Field.MapElements.OfType<Decoration>().Single();
        view.GetMapElementComponent(placed)!.BuildModeSelect();
        Step(0.5f);
        Click<DecorationGroupButtonUIView>("RemoveDecorationButton");
        Step(0.2f);
        // Removing the decoration puts it back instead of destroying it.
        Assert.Equal((1, 0), (storage.Get(DecorationType.StatueTomrel), Field.GetCountByType(MapType.Decoration)));
    }

    [Fact]
    public void Boosting_all_mines_skips_those_below_the_required_level()
    {
        Wallet.Gems!.SetAmount(1000);
        // Adds a mine of a higher level, which can be boosted, next to the lower ones that the
        // base already has.
        var mine = (ResourceProduceBuilding)MapElement.InstantiateFromMaster(
            Field, (int)VKBuildingType.GoldMine + 4, Field.Castle!.MapPosition, findEmpty: true)!;
        var price = mine.GetBoostRequiredGems(TimeService.UtcNow);
        // Makes sure that there is another mine of the same type to skip. Without it, the price
        // below would prove nothing.
        Assert.Contains(Field.MapElements.OfType<ResourceProduceBuilding>(), other => other.BuildingType == mine.BuildingType && !other.IsBoostable);
        new BoostUIAction(mine, all: true).Perform();
        Step(0.1f);
        Click<GUISinglePopupView>("OkButton");
        // The player pays for one mine, so those that can't be boosted don't add to the price.
        Assert.Equal((true, 1000 - price), (mine.IsBoosted, Wallet.Gems.Amount));
    }

    [Fact]
    public void Second_boost_shows_particles_again()
    {
        // The test needs a clock that it can move, because a boost lasts far longer than the
        // steps.
        using var clock = new TestClock(DateTime.UtcNow);
        var producer = Field.MapElements.OfType<ResourceProduceBuilding>().First(static producer => producer.IsBoostable);
        for (var boost = 0; boost < 2; boost++)
        {
            producer.Boost();
            Step(3);
            Assert.Contains(GetBoostEmitters(), static emitter => emitter.ParticleCount > 0);
            // Moves past the end of the boost by a minute, so that the next round begins with an
            // ended boost.
            clock.UtcNow += producer.GetBoostDurationTime() + TimeSpan.FromMinutes(1);
            Step(3);
            // The emitters must be gone, not just without particles. Otherwise, the second round
            // could find those of the first.
            Assert.Empty(GetBoostEmitters());
        }

        // The query is lazy and searches the scene again in each assertion, so it reflects the
        // emitters of that moment.
        IEnumerable<ParticleEmitter> GetBoostEmitters() => view.GetMapElementComponent(producer)!.SceneObject.GetComponentsInChildren<ParticleEmitter>()
            .Where(static emitter => emitter.SceneObject.Name.StartsWith("BOOST", StringComparison.Ordinal));
    }

    /// <summary>Starts an upgrade and makes all builders busy. Returns the building.</summary>
    private MapElement StartUpgradeWithAllBuilders()
    {
        var work = Upgrade(VKBuildingType.GoldStorage);
        // The builders are set to 0 after the upgrade has started, as the upgrade needs a free one
        // itself.
        Wallet.Builders.SetAmount(0);
        return work;
    }

    /// <summary>
    /// Upgrades through the selection, as the player's button does. The wallet must cover the price
    /// and a builder must be free, or a dialog opens instead. The building is looked up again at
    /// the end, because the upgrade may have replaced it.
    /// </summary>
    private MapElement Upgrade(VKBuildingType type)
    {
        view.GetMapElementComponent(Field.GetBuildingByBuildingType(type)!)!.BuildModeSelect();
        UpgradeBuildingUIAction.UpgradeSelectedBuildings(null, static () => { }, false);
        Step(0.5f);
        return Field.GetBuildingByBuildingType(type)!;
    }

    /// <summary>Places a building without buying it, and returns its view.</summary>
    private MapElementComponent Place(VKBuildingType type)
    {
        // Fails here if the placement is refused, rather than later with a misleading selection.
        Assert.True(view.TryBuildMapElement(MapElementMasterGetter.Get((int)type, Field.MapElementMasterType)));
        Step(0.2f);
        // Placing selects the new building, and it must be the only one selected.
        return Assert.Single(view.SelectedMapElements);
    }
}
