using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>The steps before and after the battle: the opening, the story scenes and the lessons in the player's own town.</summary>
public static partial class TutorialScenes
{
    /// <summary>
    /// Maximum duration of the opening, in seconds, including the wait for the tap that closes it. A broken animation must not stop the game.
    /// </summary>
    private const float MaxOpeningTime = 120;

    /// <summary>Time that the player has to collect his first resources, in seconds. Then the tutorial continues in any case.</summary>
    private const float HarvestTimeout = 120;

    /// <summary>Maximum wait for the bubble that collects resources, in seconds. Without a bubble, the lesson about it is omitted.</summary>
    private const float BubbleTimeout = 2;

    private const int HarvestTextId = 12004;

    private static readonly int[] TownIntroductionTextIds = [12000, 12001, 12002, 12003];
    private static readonly int[] GettingCardsTextIds = [12005, 12006, 12007, 12008];
    private static readonly int[] GettingGemsTextIds = [12100, 12101, 12102, 12103, 12104, 12105, 12106];
    private static readonly int[] ClosingTextIds = [12200, 12201, 12202, 12203, 12204, 12205, 12210, 12211, 12212, 12213, 12214, 12215, 12216];

    /// <summary>
    /// The objects at which sentences point, by the sentence's id. If the direction is null, the arrow is on the side with the most room.
    /// </summary>
    private static readonly Dictionary<int, (string Name, Direction4? Direction)> TextTargets = new()
    {
        [12002] = ("Castle", null),
        [12201] = ("ShopButton", null),
        [12202] = ("QuestButton", Direction4.Down),
        [12203] = ("AttackButton", Direction4.Down),
        [12215] = ("AttackButton", Direction4.Down),
        [12205] = (BuildMainUIView.NAVIGATION_NAME, Direction4.Down),
    };

    /// <summary>The ids of all sentences in the tutorial. The content builder checks that the table of texts contains all of them.</summary>
    internal static IEnumerable<int> TextIds => [.. TownIntroductionTextIds, HarvestTextId, .. GettingCardsTextIds, .. GettingGemsTextIds, .. ClosingTextIds, .. BattleGuide.TextIds];

    internal static void GenerateScenesDictionary(TutorialSceneComponent comp)
    {
        EndSkipping();
        GameEnvironment.CanTouchMapElement = false;
        comp.RegisterScene(TutorialStep.OPENING, OpeningStep);
        comp.RegisterScene(TutorialStep.FIRST_PROLOGUE_SCENARIO, static () => PlayScenarioStep(isBattleEnded: false));
        var battle = new BattleGuide();
        comp.RegisterScene(TutorialStep.BATTLE_GUIDE, battle.Play, battle.End, needsLoadingScreen: true);
        comp.RegisterScene(TutorialStep.SECCOND_PROLOGUE_SCENARIO, static () => PlayScenarioStep(isBattleEnded: true));
        comp.RegisterScene(TutorialStep.FIELD_GUIDE_GETTING_CARDS, FieldGuideGettingCardsStep, EndFieldGuideStep);
        comp.RegisterScene(TutorialStep.FIELD_GUIDE_GETTING_GEMS, FieldGuideGettingGemStep, EndFieldGuideStep);
        comp.RegisterScene(TutorialStep.FIELD_GUIDE_CLOSING, FieldGuideClosingStep, EndFieldGuideStep);
    }

    private static IEnumerator OpeningStep()
    {
        var opening = new StorySummaryUIAction();
        opening.Perform();
        for (var passed = 0f; opening.View.IsCreated && passed < MaxOpeningTime; passed += Time.Delta)
            yield return null;
        opening.Close();
        // With a server, the player has already entered his name at the login.
        if (!GameLogicComponent.Instance!.UseNetwork())
            yield return NewcomerName.AskForName(Player.Instance!);
    }

    private static IEnumerator PlayScenarioStep(bool isBattleEnded)
    {
        var isOver = false;
        StoryManager.TryPerformStoryUtageUIAction(new TutorialUtageSettings(isBattleEnded), _ => isOver = true);
        while (!isOver)
            yield return null;
    }

    private static IEnumerator FieldGuideGettingCardsStep()
    {
        yield return StartFieldGuideStep();
        yield return ShowTextsAtHome(TownIntroductionTextIds);
        yield return CollectFirstResources();
        yield return ShowTextsAtHome(GettingCardsTextIds);
        foreach (var card in TutorialData.PRESENT_CARD_ID_LIST)
            yield return ShowReward(next => new TutorialRewardSingleCardUIAction(card, next).Perform());
    }

    private static IEnumerator FieldGuideGettingGemStep()
    {
        yield return StartFieldGuideStep();
        yield return ShowTextsAtHome(GettingGemsTextIds);
        yield return ShowReward(static next => new TutorialRewardGemUIAction(TutorialData.PRESENT_GEMS_AMOUNT, next).Perform());
    }

    private static IEnumerator FieldGuideClosingStep()
    {
        yield return StartFieldGuideStep();
        yield return ShowTextsAtHome(ClosingTextIds);
        // The last sentence points at the button for battles. A tap there only closes the sentence, so the button's menu opens after the tutorial.
        if (CurrentState.Navigator is { IsTargetTapped: true })
            GameLogicComponent.Instance!.FinishBuildMainUIOnlyOnceObservers += static () => new CheckAttackMenuUIAction().Perform();
    }

    /// <summary>Locks the camera, and opens the home screen and the skip button unless the previous step has already done so.</summary>
    private static IEnumerator StartFieldGuideStep()
    {
        if (GUIViewNGUI.GetFirstView<BuildMainUIView>() == null)
        {
            var isHome = false;
            GameLogicComponent.Instance!.ForceStartGame(() => isHome = true);
            while (!isHome || Loader.IsLoading)
                yield return null;
            GUIViewNGUI.GetFirstView<BuildMainUIView>()!.HideGaugesForTutorial();
        }
        if (GUIViewNGUI.GetFirstView<TutorialPartButtonsUIView>() == null)
        {
            var buttons = new TutorialPartButtonsUIAction(SetGuideVisible);
            buttons.SetBackButtonVisibility(false);
            buttons.SetSkipButtonAction(Skip, "スキップ確認", "チュートリアルをスキップしますか？");
            buttons.Perform();
        }
        TouchSystem.Lock(CurrentState);
    }

    private static void EndFieldGuideStep()
    {
        TouchSystem.Unlock(CurrentState);
        (skipElement, skipCollider) = (null, null);
        NavigationUIAction.ForceClose();
        DestroyIndicator();
        GUIViewUtils.ClearDisabledModeAll();
    }

    /// <summary>Lets the player collect his first resources, if there are any.</summary>
    private static IEnumerator CollectFirstResources()
    {
        var field = GameEnvironment.GetFieldComponent()!;
        foreach (var producer in field.Field.MapElements.OfType<ResourceProduceBuilding>())
            (field.GetMapElementComponent(producer) as ResourceProductionComponent)?.ActivateInTutorial();
        SceneObject? bubble = null;
        for (var passed = 0f; (bubble = Scene.Find("CollectHoverButton")) == null && passed < BubbleTimeout; passed += Time.Delta)
            yield return null;
        if (bubble == null)
            yield break;
        var isCollected = false;
        yield return ShowTexts(HarvestTextId);
        // Keeps the skip button enabled.
        var skipButton = GUIViewNGUI.GetFirstView<TutorialPartButtonsUIView>()?.RootObject?.FindInChildren("SkipButton");
        (skipElement, skipCollider) = (skipButton?.GetComponent<VKUIElementComponentNGUI>(), skipButton?.GetComponent<BoxCollider>());
        var endStep = GUIViewUtils.EnableButtonAndTutorialArrow(
            bubble, () => isCollected = true, null, isClearEvents: false, isClearDisabled: true, isSmall: false, registerCallback: true, setIndicator: true);
        for (var passed = 0f; !isCollected && bubble.Exists() && passed < HarvestTimeout; passed += Time.Delta)
            yield return null;
        if (!isCollected)
            endStep();
        NavigationUIAction.ForceClose();
    }

    private static IEnumerator ShowTextsAtHome(int[] ids)
    {
        foreach (var id in ids)
        {
            var (target, direction) = TextTargets.GetValueOrDefault(id, ("", null));
            // Opens the advice panel while the sentence about it is shown.
            var advice = target == BuildMainUIView.NAVIGATION_NAME ? GUIViewNGUI.GetFirstView<BuildMainUIView>() : null;
            advice?.OpenNavigationContents();
            yield return ShowText(id, target, direction);
            advice?.ToggleNaviMessage();
        }
    }

    /// <param name="openWindow">Opens the window. Receives the handler for its OK button.</param>
    private static IEnumerator ShowReward(Action<Action> openWindow)
    {
        var isClosed = false;
        openWindow(() => isClosed = true);
        while (!isClosed)
            yield return null;
    }
}
