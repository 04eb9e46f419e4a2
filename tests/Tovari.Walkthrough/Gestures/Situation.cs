using System.Numerics;
using Tovari.Engine;
using Tovari.Server;

namespace Tovari.Walkthrough;

/// <summary>One difference between two situations.</summary>
/// <param name="Subject">For example, the card, window or resource that has changed.</param>
/// <param name="Times">Number of gestures that such a change needs.</param>
internal sealed record Difference(Change Change, string Subject, string Text, int Times = 1);

/// <summary>A snapshot of what the player owns and sees.</summary>
internal sealed class Situation
{
    /// <summary>
    /// Largest movement of the view that doesn't count as a change, as a share of half the view's height: 30 pixels if the window is 720 pixels high.
    /// Such small movements occur when an explosion shakes the camera.
    /// </summary>
    private const float MaxIgnoredMovement = 0.085f;

    /// <summary>States to compare, such as "open" for a window or the position of a platoon; for events of a battle, their number.</summary>
    private readonly Dictionary<(Change Change, string Subject), object> states = [];
    private readonly Dictionary<ResourceType, int> resourceAmounts = [];
    private readonly byte[]? record;
    private readonly Obstacle? selectedObstacle;

    public Situation()
    {
        foreach (var window in FindWindowNames())
            states[(Change.Window, window)] = "open";
        if (GameEnvironment.GetGameLogicComponent() is not { IsFinishedBuildMainUI: true, IsVisibledRestartDialog: false } session || Player.Instance is not { } player)
            return;
        Session = session;
        IsVisiting = session.IsVisitorMode;
        ConstructionCount = player.Field.MapElements.Count(static it => it.GetBuildingState() is BuildingState.UnderConstruction or BuildingState.Upgrading);
        EvolutionCount = player.Field.MapElements.OfType<EvolutionLaboratory>().Count(static it => it.IsExecuteEvolution);
        ReinforcementCount = player.Field.MapElements.OfType<ReinforcementCastle>().Sum(static it => it.TotalUnitCount);
        TweetCount = player.QuestData.Quests.SelectMany(static it => it.Conditions).Where(static it => it is { HasMaster: true, ConditionType: QuestConditionType.Tweet })
            .Sum(it => it.GetCount(player.QuestData));
        FriendCount = player.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.CreatedFriendCount));
        foreach (var resource in player.Resources.GetBaseResources())
            resourceAmounts[resource.Type] = resource.Amount;
        if (session.Field is { BattlePlayer: { } battle } field && !session.IsBuildMode)
        {
            Phase = (session.currentMode, field.IsAssaulted, battle.BattleStatus.IsBattleOver);
            if (session.currentMode != GameMode.REPLAY)
                AddBattleState(field, battle);
        }
        else if (session.IsBuildMode)
            record = SerializeUtils.GetByteArray(player);
        if (GameEnvironment.GetFieldComponent() is { } town)
        {
            var selectedElements = town.SelectedMapElements;
            if (selectedElements.Exists(static it => !it.Exists()))
            {
                states[(Change.Fault, "selected building")] = "gone";
                return;
            }
            selectedObstacle = selectedElements is [{ MapElement: Obstacle obstacle }] ? obstacle : null;
            var shown = selectedElements.Where(static it => it.SceneObject.ActiveSelf).Select(Describe);
            states[(Change.Selection, "on the field")] = string.Join(", ", shown.DefaultIfEmpty("nothing"));
        }
    }

    /// <summary>Position (X, Y) and size (Z) of the view; null while the camera of the field is inactive.</summary>
    private Vector3? View { get; } = GetCameraPositionAndSize();

    /// <summary>Null until the home screen first opens, and while a message reports that the session has ended.</summary>
    public GameLogicComponent? Session { get; }

    /// <summary>Number of buildings that are being built or upgraded, and of obstacles that are being cleared.</summary>
    public int ConstructionCount { get; }

    /// <summary>Number of evolutions that are running or whose card the player hasn't collected yet.</summary>
    public int EvolutionCount { get; }

    /// <summary>Number of units in the reinforcement castle, to which friends can send more.</summary>
    public int ReinforcementCount { get; }

    /// <summary>Sum of the tweets that the player's quests have counted.</summary>
    public int TweetCount { get; }

    /// <summary>Number of friends that the player has gained, as counted for quests.</summary>
    public int FriendCount { get; }

    /// <summary>Whether the player is in another player's town.</summary>
    public bool IsVisiting { get; }

    /// <summary>Whether the card box or the menu of quests is open. Both save which new entries the player has seen only when they close.</summary>
    public bool IsListOfNewItemsOpen { get; } = GUIView.CreatedViews.Any(static view => view is CardBoxUIView or QuestUIView);

    /// <summary>Whether the obstacle that was selected in this snapshot has been cleared, and nothing is selected now.</summary>
    public bool IsSelectedObstacleCleared => selectedObstacle != null && Player.Instance?.Field.MapElements.Contains(selectedObstacle) == false
        && GameEnvironment.GetFieldComponent() is { SelectedMapElements.Count: 0 };

    /// <summary>The phase of the battle or replay; null if there is none.</summary>
    public (GameMode Mode, bool IsAssaulted, bool IsOver)? Phase { get; }

    /// <summary>The view and the open windows, to check whether the screen has come to rest. A whole snapshot would take much longer.</summary>
    public static (Vector3? View, string Windows) Appearance => (GetCameraPositionAndSize(), string.Join(", ", FindWindowNames()));

    public static IEnumerable<string> FindWindowNames() => GUIView.CreatedViews
        .Where(static it => it is not (NotificationLabelUIView or GUIHoverView or GUIGroupButtonView)).Select(static it => it.GetType().Name).Distinct();

    public IEnumerable<Difference> FindDifferences(Situation later)
    {
        foreach (var key in states.Keys.Union(later.states.Keys))
        {
            var (then, now) = (states.GetValueOrDefault(key), later.states.GetValueOrDefault(key));
            if (Equals(then, now))
                continue;
            // From Change.Skill on, a number counts the events of this kind in the battle, and each event needs a gesture.
            var times = key.Change >= Change.Skill && now is int count ? count - (then as int? ?? 0) : 1;
            yield return new Difference(key.Change, key.Subject, $"{then ?? "nothing"}, then {now ?? "nothing"}", times);
        }
        foreach (var (type, then) in resourceAmounts)
        {
            if (later.resourceAmounts.TryGetValue(type, out var now) && now != then)
                yield return new Difference(now > then ? Change.Gain : Change.Payment, type.ToString(), $"{then}, then {now}");
        }
        if (View is { } from && later.View is { } to && Vector3.Distance(from, to) > MaxIgnoredMovement * from.Z)
            yield return new Difference(Change.View, "", $"{from}, then {to}");
        if (record != null && later.record != null && !record.AsSpan().SequenceEqual(later.record)
            && RecordComparison.FindDifference(record, later.record) is { } difference)
            yield return new Difference(Change.Record, "", difference);
    }

    /// <summary>Ignores movements along the viewing direction, because they are invisible.</summary>
    private static Vector3? GetCameraPositionAndSize() => GameEnvironment.GetMainCamera() is { Transform: var at } camera
        ? new Vector3(Vector3.Dot(at.Position, at.Right), Vector3.Dot(at.Position, at.Up), camera.Size) : null;

    private static string Describe(MapElementComponent building) => $"{building.MapElement!.GetPrefabBaseName()} at {building.TemporaryOrRealPos}";

    private void AddBattleState(Field field, BattlePlayer battle)
    {
        states[(Change.Selection, "in the bar")] = BattleElementComponent.SelectedElement switch
        {
            Card card => TouchHit.GetCardIndex(card.Id, battle),
            { } it => it.GetType().Name,
            _ => "nothing",
        };
        if (battle.SkillPower < 0)
            states[(Change.Fault, "morale")] = "below zero";
        if (!field.IsAssaulted)
        {
            if (field.IsHQPurchased(true))
                states[(Change.Platoon, TouchHit.Camp)] = field.HQ!.MapPosition;
            foreach (var (card, place) in UnitDragDropCardComponent.DroppedPoses)
                states[(Change.Platoon, TouchHit.GetCardIndex(card, battle))] = place.ToString();
        }
        foreach (var group in battle.EventRecorder.Events<ControlEvent>().GroupBy(it => it switch
        {
            SummonEvent summon => (Change.Platoon, TouchHit.GetCardIndex(summon.GetData().longParam!.Value, battle)),
            SkillEvent skill => (Change.Skill, TouchHit.GetCardIndex(skill.CardId, battle)),
            HQCreationEvent => (Change.Platoon, TouchHit.Camp),
            SpellEvent => (Change.Spell, ""),
            GeneralAbilityEvent => (Change.AbilityUse, ""),
            _ => (Change.Assault, it.GetType().Name),
        }))
            states[group.Key] = group.Count();
    }
}
