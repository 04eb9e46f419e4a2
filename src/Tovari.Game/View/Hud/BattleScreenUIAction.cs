/*
 * Runs the screen of one battle: the action binds the buttons to methods of the view, which
 * records events in the battle's EventRecorder and redraws itself through observers. StartAssault
 * records the camp and the assault, then changes to battle mode with ShowBattle as a callback,
 * which reveals the cards. Summon needs the camp, because units appear beside it. The screen is
 * left through TryEndBattleInternal, either directly from Stop or from the callback of the result
 * box.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The display of one battle, from the first look at the base to the result.</summary>
public partial class BattleScreenUIAction : GUISharedViewAction<BattleScreenUIView>
{
    public BattleScreenUIAction()
    {
        Properties.Add(new GUIControllerInfo { Name = "StartAssaultButton", ClickEvent = _ => View.StartAssault() });
        Properties.Add(new GUIControllerInfo { Name = "StopBattleButton", ClickEvent = _ => View.Stop() });
        for (var i = 0; i < Team.MAX_MEMBER_COUNT; i++)
        {
            // A for loop has a single i, which has reached MAX_MEMBER_COUNT by the time a button
            // is clicked. The copy gives each handler its own slot.
            var slot = i;
            Properties.Add(new GUIControllerInfo { Name = "Card" + i, Visible = false, ClickEvent = _ => View.Summon(slot) });
        }
    }

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public partial class BattleScreenUIView : GUIFixedSubView
{
    private static readonly VectorFixedPoint2 BesideTheCamp = new(5, 2);

    public BattleScreenUIView() => TemplatePathList.Add("UI/Prefabs/Statics/MainScene/Panels/Battle/BattleMain");

    /// <summary>
    /// Needs a field with a battle player; the exclamation marks check nothing at run time.
    /// </summary>
    private BattlePlayer Battle => Session.Field!.BattlePlayer!;

    private GameLogicComponent Session => GameLogicComponent!;

    /// <summary>Sets up the camp at the edge that lies nearest, and sends the horns.</summary>
    public void StartAssault()
    {
        var field = Battle.Field;
        var rooms = HQ.GetBaseRooms();
        var castle = field.Map.GetXY(field.Castle!.MapPosition);
        // Asks for a space as large as the base rooms, with x = BORDER_WIDTH and the castle's y as
        // the reference point.
        var camp = field.FindEmptySpace(
            rooms.GetLength(1), rooms.GetLength(0), field.Map.GetPosFromXY(Field.BORDER_WIDTH, castle.t2), field.CheckEmptySpaceHQ);
        Battle.EventRecorder.Add(new HQCreationEvent(camp, -1));
        Battle.EventRecorder.Add(new AssaultEvent(-1));
        Session.TransitionToMode(GameMode.BATTLE, true, null, ShowBattle, null, null);
    }

    /// <summary>Sends a card's units towards the castle.</summary>
    public void Summon(int slot)
    {
        var (field, card) = (Battle.Field, Battle.Team.CardList[slot]);
        // Without a camp there is no reference point for the units, so the click is ignored, as it
        // is for a card that can't be summoned now.
        if (field.HQ is not { } camp || !Battle.CanSummon(card))
            return;
        var near = field.Map.GetPosFromFixedPointPosition(camp.Position + BesideTheCamp);
        // IsOnMap is tested first, so IsPlaceable is asked only about cells on the map.
        var cell = field.FindEmptySpace(1, 1, near, (_, _, x, y) => field.Map.IsOnMap(x, y) && field.IsPlaceable(x, y));
        Battle.EventRecorder.Add(new SummonEvent(
            card.Id, field.Map.GetFixedPointPositionFromMapPosition(cell), field.Castle!.Position, false, Battle.Scheduler.GameTime));
        ShowCards();
    }

    public void Stop()
    {
        // In battle mode this only ends the fight, and ShowResult, bound to
        // ProcessBattleEndObservers, offers the way out. Before the assault there is no result to
        // show, so the battle is left at once.
        if (Session.IsBattleMode)
            Battle.BattleStatus.EndBattleLate(BattleResult.BattleEndCauseType.STOP_BUTTON);
        else
            Session.TryEndBattleInternal(null, isCreateField: true);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateProperty(new GUIViewInfo { Name = "EnemyNameLabel", Text = AllStoryData.GetStageById(Session.TargetUser).name }, true);
        Battle.BattleStatus.TimeChangeObservers += ShowCourse;
        Battle.BattleResult.ProgressChangeObservers += ShowCourse;
        Battle.SummonCountChangeObservers += _ => ShowCards();
        Battle.BattleStatus.ProcessBattleEndObservers += _ => ShowResult();
    }

    private void ShowBattle()
    {
        UpdateProperties([new GUIControllerInfo { Name = "StartAssaultButton", Visible = false }], true);
        ShowCards();
        ShowCourse();
    }

    /// <summary>
    /// The number in the button's name is the card's index in CardList, the same slot that Summon
    /// receives. With 3 cards, Card0 to Card2 appear and the rest stay hidden as set in the
    /// action's constructor.
    /// </summary>
    private void ShowCards()
        => UpdateProperties(Battle.Team.CardList.Select((card, i) => new GUIControllerInfo
        {
            Name = "Card" + i, Visible = true, Text = card.Type.NameShort, Enabled = Battle.CanSummon(card),
        }));

    private void ShowCourse()
    {
        var result = Battle.BattleResult;
        // Dividing the remaining frames by the frame rate gives seconds.
        UpdateProperties([
            new GUIViewInfo { Name = "CountDownTimeLabel", Text = UIUtils.ToBattleTimeString(Battle.BattleStatus.FramesLeft / Scheduler.FIXED_FPS) },
            new GUIViewInfo { Name = "RateLabel", Text = $"{Stars(result)} {result.CurrentValue}%" },
        ], true);
    }

    private void ShowResult()
    {
        // Resources of which nothing was stolen are left out, so the text may be empty.
        var loot = string.Join("\n", UserResources.STORAGE_RESOURCE_TYPES
            .Select(type => (Type: type, Battle.BattleStatus.GetStolenResourceByType(type).Amount)).Where(static entry => entry.Amount > 0)
            .Select(static entry => $"{UIUtils.GetDisplayResourceType(entry.Type)} +{entry.Amount:N0}"));
        var title = Battle.BattleResult.Won ? "勝利" : "敗北";
        MessageBoxUIAction.CreatePopup(title, $"{Stars(Battle.BattleResult)}\n{loot}", () => Session.TryEndBattleInternal(null, isCreateField: true));
    }

    /// <summary>
    /// Pads with empty stars up to MAX_STARS: if that is 3, two stars give ★★☆.
    /// </summary>
    private static string Stars(BattleResult result) => new string('★', result.CurrentStars).PadRight(BattleResult.MAX_STARS, '☆');
}
