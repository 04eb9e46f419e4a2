/*
 * Plays through the guard window with a running session: each test builds barracks or ambushes,
 * opens the window, clicks its buttons and compares labels with the state of the building. The
 * window holds its own start time and writes it to the barrack only at certain moments, such as
 * closing, changing the page, opening the card selection or quitting. Many assertions therefore
 * compare both values. The tests also cover buildings that are unfinished or are replaced while
 * the window is open.
 */
namespace Tovari;

/// <summary>Tests the window in which the player selects the guards of a barrack or an ambush.</summary>
[Collection("Shared state")]
public sealed class BarrackScreenTests : SessionTest
{
    private readonly IBarrack[] barracks;

    public BarrackScreenTests()
    {
        WaitUntil(() => !Loader.IsLoading);
        // Two barracks are the minimum for changing pages. They are built in this order, so the
        // second one is page 2/2.
        barracks = [Build(VKBuildingType.Barrack), Build(VKBuildingType.Barrack)];
        // The new card goes to the end of the list, which is why the tests use Cards[^1] as the
        // guard.
        Player.AddCard(Card.CreateByLevel(Player.Id, 0, Master<CardType>.Get(Player.INITIAL_CARD_ID), 3, 0), ResourceChangeReason.UNKNOWN);
    }

    private static Player Player => Player.Instance!;

    /// <summary>
    /// Takes the newest barrack window and throws if none is open.
    /// </summary>
    private static BarrackUIView Window => GUIView.CreatedViews.OfType<BarrackUIView>().Last();

    [Fact]
    public void Barrack_window_assigns_the_selected_guard_and_saves_its_start_time()
    {
        Open(barracks[0]);
        // Without a guard the label shows 0 seconds and the time cannot be changed, whatever start
        // time the barrack holds.
        Assert.Equal(("0秒後", "0体", false, true), (Read("AttackStartTimeLabel"), Read("UnitCountLabel"), IsEnabled("TimeUpButton"), IsShown("EmptySprites")));

        Click<BarrackUIView>("UnitChangeButton");
        Step(0.5f);
        var box = GUIView.CreatedViews.OfType<CardBoxUIView>().Single();
        var guard = Player.Cards[^1];
        // The card box asks this function whether a card may be chosen. The test calls it and the
        // selection callback directly instead of tapping a card.
        Assert.Equal(CardBoxDisableLevel.Enabled, box.InventoryState.DisableCheckFunc!(guard));
        Assert.True(box.InventoryState.SelectCallback!(guard));
        box.Back();
        Step(0.5f);
        Assert.Same(guard, barracks[0].Card);
        Assert.Equal(("20秒後", $"{barracks[0].SummonCount}体", false), (Read("AttackStartTimeLabel"), Read("UnitCountLabel"), IsShown("EmptySprites")));

        // 20 seconds is the lower limit, so this click changes nothing.
        Click<BarrackUIView>("TimeDownButton");
        Assert.Equal("20秒後", Read("AttackStartTimeLabel"));
        // Each click adds 10 seconds. Twenty of them would lead from 20 to 220, but the window
        // stops at 170.
        for (var i = 0; i < 20; i++)
            Click<BarrackUIView>("TimeUpButton");
        // The barrack keeps its old time until the window closes.
        Assert.Equal((170, 20), (Window.AttackStartTime, barracks[0].AttackStartTime));
        Window.Back();
        Step(0.5f);
        Assert.Equal(170, barracks[0].AttackStartTime);
    }

    /// <summary>The player can start a battle from the card selection. The window might then close too late to save the time.</summary>
    [Fact]
    public void Changed_start_time_is_saved_when_the_card_selection_opens()
    {
        barracks[0].CreateChangeCardCommand(Player.Cards[^1].Id).Execute(Player);
        Open(barracks[0]);
        Click<BarrackUIView>("TimeUpButton");
        Click<BarrackUIView>("UnitChangeButton");
        // No time passes between the click and this check, so the time must be saved by the click
        // itself.
        Assert.Equal(30, barracks[0].AttackStartTime);
    }

    [Fact]
    public void Quitting_with_the_barrack_window_open_saves_the_start_time()
    {
        barracks[0].CreateChangeCardCommand(Player.Cards[^1].Id).Execute(Player);
        Open(barracks[0]);
        Click<BarrackUIView>("TimeUpButton");
        // The window is still open here, so its unsaved time has to reach the barrack before the
        // user is saved.
        World.CallQuitHooks();
        Assert.Contains(session.LoadUser().Field.MapElements, static element => element is Barrack { AttackStartTime: 30 });
    }

    [Fact]
    public void Barrack_window_wraps_around_between_the_last_and_first_barrack()
    {
        barracks[1].CreateChangeCardCommand(Player.Cards[^1].Id).Execute(Player);
        Open(barracks[1]);
        var window = Window;
        Assert.Equal("2/2", Read("PageLabel"));
        Click<BarrackUIView>("TimeUpButton");
        Click<BarrackUIView>("NextBarrackButton");
        // Not a new window, which would fade in.
        Assert.Same(window, Window);
        // Leaving the page saves 30 to the second barrack. The window then shows the time of the
        // first one, which is still 20.
        Assert.Equal((barracks[0], "1/2", 20, 30), (Window.IBarrack, Read("PageLabel"), Window.AttackStartTime, barracks[1].AttackStartTime));
        Click<BarrackUIView>("PrevBarrackButton");
        Step(0.5f);
        Assert.Equal((barracks[1], 30), (Window.IBarrack, Window.AttackStartTime));
    }

    [Theory]
    [InlineData(VKBuildingType.Barrack)]
    [InlineData(VKBuildingType.TrapAmbush)]
    public void Barrack_window_skips_buildings_under_construction(VKBuildingType type)
    {
        var (completed, unfinished) = (Build(type), Build(type));
        ((MapElement)unfinished).ForceChangeState(BuildingState.UnderConstruction);
        Open(completed);
        // With the two barracks from the constructor, three finished ones remain, so four clicks
        // go all the way round.
        for (var i = 0; i < 4; i++)
        {
            Click<BarrackUIView>("NextBarrackButton");
            Step(0.5f);
            Assert.NotSame(unfinished, Window.IBarrack);
        }
    }

    /// <summary>The window also shows buildings that are being upgraded. After the upgrade, the building is another object.</summary>
    [Theory]
    [InlineData(VKBuildingType.Barrack)]
    [InlineData(VKBuildingType.TrapAmbush)]
    public void Guard_can_be_selected_when_an_upgrade_ends_behind_the_open_window(VKBuildingType type)
    {
        // The building to upgrade is built last, so it is the page after the other one.
        var (other, upgraded) = (Build(type), (MapElement)Build(type));
        upgraded.StartUpgrade();
        Open(other);
        Click<BarrackUIView>("NextBarrackButton");
        Step(0.5f);
        Assert.Same(upgraded, Window.IBarrack);
        // From here on the window holds an object that is no longer on the field and has to switch
        // to its successor.
        upgraded.InstantlyComplete(true);
        Step(0.5f);

        // The position stays the same after the upgrade, so it leads to the new object.
        var (finished, guard) = ((IBarrack)Player.Field.GetMapElement(upgraded.MapPosition)!, Player.Cards[^1]);
        var count = finished.AllBarracks.Count;
        Assert.Equal((upgraded.Level + 1, $"0/{finished.MaxSize}"), (((MapElement)finished).Level, Read("UnitCapacityLabel")));
        // The successor must also keep its place as the last page.
        Assert.Equal($"{count}/{count}", Read("PageLabel"));
        Click<BarrackUIView>("UnitChangeButton");
        Step(0.5f);
        GUIView.CreatedViews.OfType<CardBoxUIView>().Single().InventoryState.SelectCallback!(guard);
        // If the window still used the old object, the guard would be assigned there and be
        // missing here.
        Assert.Same(guard, finished.Card);
    }

    [Fact]
    public void Status_button_switches_between_unit_hit_points_and_strength()
    {
        barracks[0].CreateChangeCardCommand(Player.Cards[^1].Id).Execute(Player);
        Open(barracks[0]);
        Assert.Equal((true, false, false), (IsShown("UnitHpLabel"), IsShown("UnitStrengthLabel"), IsShown("BranchDescriptionSprites")));
        Click<BarrackUIView>("DisplayBranchDescriptionButton");
        Assert.True(IsShown("BranchDescriptionSprites"));
        // Besides switching the value, this button hides the description opened before.
        Click<BarrackUIView>("ChangeStatusButton");
        Assert.Equal((false, true, false), (IsShown("UnitHpLabel"), IsShown("UnitStrengthLabel"), IsShown("BranchDescriptionSprites")));
        Assert.Equal(Player.Cards[^1].Strength.ToString(), Read("UnitStrengthLabel"));
    }

    [Fact]
    public void Ambush_shows_its_range_instead_of_a_start_time()
    {
        var ambush = Build(VKBuildingType.TrapAmbush);
        Open(ambush);
        // The label shows half of TrapRange, so a range of 5 would be read as 2.5.
        Assert.Equal((false, true, $"{ambush.TrapRange / 2f}マス"), (IsShown("TimeArea"), IsShown("TrapStatusArea"), Read("TrapRangeLabel")));
        // Closing the window must also work for a building without a start time, and it must not
        // assign a guard.
        Window.Back();
        Step(0.5f);
        Assert.Null(ambush.Card);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Holding_the_time_button_increases_the_time_until_it_is_released(bool releasesOnButton)
    {
        barracks[0].CreateChangeCardCommand(Player.Cards[^1].Id).Execute(Player);
        Open(barracks[0]);
        var button = Window.RootObject!.FindInChildren("TimeUpButton")!;
        // Input expects screen coordinates, while the button's position is in the world of the
        // interface camera.
        var buttonPosition = GameEnvironment.GetNGUICamera()!.WorldToScreen(button.Transform.Position);
        Input.Press(new(buttonPosition.X, buttonPosition.Y));
        Step(0.2f);
        // Holding starts to count only after a delay, so a short press has not changed the time
        // yet.
        Assert.Equal(20, Window.AttackStartTime);
        Step(0.6f);
        // The range is wide because the number of repeated steps depends on how the frames fall.
        Assert.InRange(Window.AttackStartTime, 40, 90);
        // In the second case the pointer leaves the button before it is released. The counting has
        // to end then, too.
        if (!releasesOnButton)
            Input.Move(new(buttonPosition.X, buttonPosition.Y + 200), 0.1f);
        Step(0.1f);
        Input.Release();
        Step(0.1f);
        var reached = Window.AttackStartTime;
        Step(0.5f);
        Assert.Equal(reached, Window.AttackStartTime);
    }

    /// <summary>
    /// Places the building on free ground near the castle and finishes it at once, because the
    /// window skips buildings under construction.
    /// </summary>
    private static IBarrack Build(VKBuildingType type)
    {
        var field = Player.Field;
        var element = MapElement.InstantiateFromMaster(field, (int)type, field.Castle!.MapPosition, findEmpty: true, initializeContext: true)!;
        element.ForceNormalState();
        return (IBarrack)element;
    }

    private void Open(IBarrack barrack)
    {
        new BarrackUIAction(barrack).Perform();
        Step(0.5f);
    }

    private static string? Read(string name) => Window.RootObject!.FindInChildren(name, includeInactive: true)!.GetComponent<Label>()!.Text;

    /// <summary>
    /// A hidden parent counts as well: an element is shown only if all objects above it are active.
    /// </summary>
    private static bool IsShown(string name) => Window.RootObject!.FindInChildren(name, includeInactive: true)!.ActiveInHierarchy;

    private static bool IsEnabled(string name) => Window.RootObject!.FindInChildren(name)!.GetComponent<VKUIButtonComponent>()!.IsEnabled;
}
