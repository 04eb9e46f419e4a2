using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Guides the player through his first battle. Before the assault, the lessons follow each other. During the assault, each lesson waits for its topic
/// to occur and pauses the battle. If the player doesn't complete a task in time, the guide does it for him or continues without it.
/// </summary>
internal sealed partial class BattleGuide
{
    public const int TUTORIAL_BATTLE_FIELD_ID = 0;

    /// <summary>Damage that the player must take before his general can call reinforcements. The lesson about them doesn't require it.</summary>
    private const int REQUIRED_DAMAGE = 2000;
    private const int ReinforcementCardTypeId = 9100204;
    private const int ReinforcementUnitCount = 45;

    /// <summary>Time that the player has for each task, in seconds.</summary>
    private const float TaskTimeout = 120;

    /// <summary>Time for the sound of an arrow before the guide continues, in seconds.</summary>
    private const float ShotSoundTime = 0.7f;

    /// <summary>The types of the player's cards. The id of each card is its index here.</summary>
    private static readonly int[] CardTypeIds = [9000004, 9200104, 9200204];

    private static readonly VectorFixedPoint2 FieldCentre = new(Field.EXPECTED_WIDTH / 2, Field.EXPECTED_WIDTH / 2);

    private GameLogicComponent session = null!;
    private BattleScreenUIAction? screen;

    /// <summary>The ids of the guide's sentences. The id 13024 isn't used.</summary>
    internal static IEnumerable<int> TextIds => Enumerable.Range(13000, 71).Where(static id => id != 13024);

    private static Player Player => Player.Instance!;

    private Field Field => session.Field!;

    private SceneObject AssaultButton => screen!.View.RootObject!.FindInChildren("StartAssaultButton", includeInactive: true)!;

    private BattlePlayer Battle => Field.BattlePlayer!;

    public IEnumerator Play()
    {
        yield return Prepare();
        yield return ProcessBattlePrologue();
        yield return ExplainHQPlacement();
        yield return ExplainCards();
        yield return SummonUnits(new Rectangle(34, 18, 6, 4), 0, 13018, 13019, 13020, 13021);
        yield return SummonUnits(new Rectangle(44, 18, 6, 4), 1, 13022, 13023);
        yield return TutorialScenes.ShowTexts(13025, 13026, 13027, 13028);
        yield return StartAssault();
        yield return PlayBattleLessons();
    }

    /// <summary>Closes the battle screen, unlocks the controls and returns the player's own cards. Can be called during any lesson.</summary>
    public void End()
    {
        TutorialScenes.EndSkipping();
        TutorialScenes.DestroyIndicator();
        NavigationUIAction.ForceClose();
        Unlock();
        Resume();
        Player.CancelTutorialCard();
        Player.UndoTutorialSettings();
        SetFieldTouches(true);
        // Hidden, because the story continues in front of it.
        GameEnvironment.GetFieldComponent()?.SetVisible(false);
        GUIView.CloseByPredicate(static view => view is not TitleScreenUIView, destroyImmediate: true);
        screen = null;
    }

    /// <summary>Unlocks the buttons, cards and skills that the lessons have locked.</summary>
    internal static void Unlock()
    {
        TouchSystem.EndLimitTouch();
        GUIViewUtils.ClearDisabledModeAll();
        TutorialScenes.skipElement = null;
        TutorialScenes.skipCollider = null;
        UnitDragDropCardComponent.TutorialEnabledIds = null;
        SkillGaugeComponent.IsDisabledForTutorial = HQDragDropCardComponent.IsDisabledForTutorial = false;
        TouchUnitBuilder.IsHoldSummonDisabled = false;
    }

    private IEnumerator Prepare()
    {
        session = GameLogicComponent.Instance!;
        UnitDragDropCardComponent.TutorialEnabledIds = [];
        SkillGaugeComponent.IsDisabledForTutorial = HQDragDropCardComponent.IsDisabledForTutorial = true;
        Player.SetTutorialSettings();
        Player.SetTutorialCard([.. CardTypeIds.Select(CreateCard)]);
        Player.SetTutorialReinforcementContents([new(CreateCard(ReinforcementCardTypeId, CardTypeIds.Length), ReinforcementUnitCount)], REQUIRED_DAMAGE);
        // ForceStartGame loads the opponent again. But an error here only ends the lessons, while an error there would restart the game.
        session.LoadTutorialUser(TUTORIAL_BATTLE_FIELD_ID);
        var isLoaded = false;
        session.ForceStartGame(TUTORIAL_BATTLE_FIELD_ID, battle: true, () => isLoaded = true);
        while (!isLoaded)
            yield return null;
        screen = new BattleScreenUIAction(isRevenge: false);
        screen.Perform();
        var skipButton = screen.View.RootObject!.FindInChildren(BattleScreenUIAction.SKIP_BUTTON)!;
        (TutorialScenes.skipElement, TutorialScenes.skipCollider) = (skipButton.GetComponent<VKUIElementComponentNGUI>(), skipButton.GetComponent<BoxCollider>());
        // During the lessons, taps on the field must not summon units or cast spells.
        SetFieldTouches(false);
        while (Loader.IsLoading)
            yield return null;

        static Card CreateCard(int type, int id) => new(Player.Id, Master<CardType>.Get(type), 0, 0, null, id);
    }

    private IEnumerator ProcessBattlePrologue()
    {
        yield return GuideCamera.MoveAndWait(FieldCentre, 0.7f);
        yield return TutorialScenes.ShowTexts(13000, 13001, 13002, 13003);
        SoundManager.PlayScenarioSE("se_sinario_arrow-shoot", SoundManager.GetAudioClip("Sounds/SE/se_sinario_arrow-shoot-1", false));
        yield return new WaitSeconds(ShotSoundTime);
        yield return TutorialScenes.ShowTexts(13004, 13005, 13006, 13007, 13008, 13009, 13010, 13011);
    }

    private IEnumerator ExplainHQPlacement()
    {
        var (area, position, isPlaced) = (new Rectangle(36, 12, 10, 6), new VectorFixedPoint2(41, 15), false);
        Field.InitializeHQObservers += _ => isPlaced = true;
        yield return TutorialScenes.ShowTexts(13012);
        HQDragDropCardComponent.IsDisabledForTutorial = false;
        var button = screen!.View.RootObject!.FindInChildren("PutHQButton")!;
        TutorialScenes.AddEffect(GUITemplatePaths.TUTORIAL_BUTTON, button);
        yield return WaitForDrag(
            area, button, () => isPlaced, () => button.GetComponent<HQDragDropCardComponent>()!.PlaceForTutorial(position));
        HQDragDropCardComponent.IsDisabledForTutorial = true;
        // Locked until StartAssault, because the player must place platoons first.
        GUIViewUtils.SetDisabledMode(AssaultButton);
        yield return GuideCamera.MoveAndWait(FieldCentre, 0.3f);
        yield return TutorialScenes.ShowTexts(13013, 13014);
    }

    private IEnumerator ExplainCards()
    {
        // Hides the effects that highlight the area of the headquarters' ability.
        foreach (var name in TutorialScenes.TUTORIAL_HQ_EFFECT_RECT_HIGHLIGHT.Append(TutorialScenes.TUTORIAL_HQ_EFFECT_FAN_HIGHLIGHT))
            Scene.Find(name)?.SetActive(false);
        yield return TutorialScenes.ShowTexts(13015);
        if (FindCard(0) is { } hero)
        {
            TutorialScenes.AddEffect(GUITemplatePaths.TUTORIAL_UNITS_BORDER, hero.body!);
            ShowArrow(hero.SceneObject, Direction4.Down, isSmall: false);
        }
        yield return TutorialScenes.ShowTexts(13016, 13017);
        TutorialScenes.DestroyIndicator();
    }

    /// <summary>Lets the player place one card in one area.</summary>
    private IEnumerator SummonUnits(Rectangle area, int cardId, params int[] texts)
    {
        yield return TutorialScenes.ShowTexts(texts);
        if (FindCard(cardId)?.SceneObject.GetComponent<UnitDragDropCardComponent>() is not { Enabled: true } card)
            yield break;
        var isPlaced = false;
        card.OnPlaced += () => isPlaced = true;
        UnitDragDropCardComponent.TutorialEnabledIds = [cardId];
        TouchUnitBuilder.IsHoldSummonDisabled = true;
        yield return WaitForDrag(area, card.SceneObject, () => isPlaced, () => card.PlaceForTutorial(area.Centre));
        TouchUnitBuilder.IsHoldSummonDisabled = false;
        UnitDragDropCardComponent.TutorialEnabledIds = [];
    }

    private IEnumerator StartAssault()
    {
        yield return TutorialScenes.ShowTexts(13029);
        GUIViewUtils.ClearDisabledModeAll();
        ShowArrow(AssaultButton, null, isSmall: false);
        TutorialScenes.AddEffect(GUITemplatePaths.TUTORIAL_FINGER_TAP, AssaultButton);
        yield return WaitForTask(() => Field.IsAssaulted, screen!.View.StartAssault);
        NavigationUIAction.ForceClose();
        TutorialScenes.DestroyIndicator();
        // The camera is still near the last platoon.
        GuideCamera.Move(FieldCentre, 0.5f);
    }

    /// <summary>Shows how to drag something into an area, and waits until this is done.</summary>
    private IEnumerator WaitForDrag(Rectangle area, SceneObject origin, Func<bool> isDone, Action completeTask)
    {
        TutorialScenes.SetIndicator(GUIViewUtils.ShowFieldTutorialArrow(
            area.X, area.Y, area.X + area.Width - 1, area.Y + area.Height - 1, out var unlockPlacement, null, disableByTouchSystem: false));
        TutorialScenes.AddDragArrow(origin, GameEnvironment.GetFieldComponent()!.GetWorldPositionFromFixedPointPosition(area.Centre));
        yield return WaitForTask(isDone, completeTask);
        TutorialScenes.DestroyIndicator();
        unlockPlacement();
        NavigationUIAction.ForceClose();
    }

    /// <summary>Waits until the player has completed a task. If he takes too long, calls <paramref name="completeTask"/> instead.</summary>
    private static IEnumerator WaitForTask(Func<bool> isDone, Action completeTask)
    {
        for (var passed = 0f; !isDone(); passed += Time.Delta)
        {
            if (passed >= TaskTimeout)
            {
                completeTask();
                yield break;
            }
            yield return null;
        }
    }

    private static void SetFieldTouches(bool isEnabled)
    {
        if (GameEnvironment.GetTouchGameFieldManager() is { } touches)
            touches.CanTouch = isEnabled;
    }

    private static void ShowArrow(SceneObject target, Direction4? direction, bool isSmall)
        => TutorialScenes.SetIndicator(GUIViewUtils.CreateArrow(target, isSmall, direction).SceneObject);

    private BattleCardComponent? FindCard(int id)
        => screen!.View.RootObject!.GetComponentsInChildren<BattleCardComponent>().FirstOrDefault(card => card.Card.Id == id);

    /// <summary>An area of the field, in cells.</summary>
    private readonly record struct Rectangle(int X, int Y, int Width, int Height)
    {
        public VectorFixedPoint2 Centre
            // HALF_INTERNAL is the raw value of ½.
            => new(FixedPoint.CreateFromRaw((2 * X + Width) * FixedPoint.HALF_INTERNAL), FixedPoint.CreateFromRaw((2 * Y + Height) * FixedPoint.HALF_INTERNAL));
    }
}
