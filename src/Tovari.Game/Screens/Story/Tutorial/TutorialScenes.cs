using System.Collections;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Functions that the tutorial's steps share: sentences, pointers and skipping.</summary>
public static partial class TutorialScenes
{
    // Names of the objects that highlight the area of the headquarters' ability. The tutorial hides them if they exist.
    public const string TUTORIAL_HQ_EFFECT_FAN_HIGHLIGHT = HQAbilityConeEffectComponent.HighlightName;

    public static readonly string[] TUTORIAL_HQ_EFFECT_RECT_HIGHLIGHT = HQAbilityRectangleEffectComponent.HighlightNames;

    /// <summary>Duration of one repetition of the animation that shows how to drag something, in seconds.</summary>
    private const float DragDuration = 3.5f;

    /// <summary>The tutorial's skip button. Locking the interface doesn't disable it.</summary>
    public static VKUIElementComponentNGUI? skipElement
    {
        get => CurrentState.SkipButton;
        set => CurrentState.SkipButton = value;
    }

    public static BoxCollider? skipCollider
    {
        get => CurrentState.SkipButtonCollider;
        set => CurrentState.SkipButtonCollider = value;
    }

    /// <summary>Whether the current step is skipped, because the player has skipped it or an earlier one.</summary>
    internal static bool IsSkipping => CurrentState.SkipStep;

    private static State CurrentState => World.Current.State<State>();

    /// <summary>Returns whether a widget belongs to one of the tutorial's fingers or highlights.</summary>
    public static bool IsWidgetTutorial(Widget widget) => CurrentState.Pointers.Exists(it => it.Exists() && widget.Transform.IsSelfOrDescendantOf(it.Transform));

    /// <summary>Sets the arrow or mark that stays visible while the player drags something.</summary>
    public static void SetIndicator(SceneObject? it) => CurrentState.Indicator = it;

    /// <summary>Removes the indicator, the fingers and the highlights.</summary>
    public static void DestroyIndicator()
    {
        var state = CurrentState;
        Scene.DestroyNow(state.Indicator);
        state.Indicator = null;
        state.Pointers.ForEach(static it => Scene.DestroyNow(it));
        state.Pointers.Clear();
    }

    /// <summary>Shows or hides the fingers and highlights, which would be in the way while the player holds or drags something.</summary>
    public static void ShowEffects(bool isShown)
    {
        foreach (var pointer in CurrentState.Pointers)
        {
            if (pointer.Exists())
                pointer.SetActive(isShown);
        }
    }

    /// <summary>Shows or hides the indicator, the fingers and the highlights.</summary>
    public static void ShowActiveIndicators(bool isShown)
    {
        if (CurrentState.Indicator is { } indicator && indicator.Exists())
            indicator.SetActive(isShown);
        ShowEffects(isShown);
    }

    /// <summary>Has no effect at present, because no step of the tutorial sets a handler.</summary>
    public static void OnStoppedSummoning()
    {
        var callback = CurrentState.StoppedSummoningHandler;
        CurrentState.StoppedSummoningHandler = null;
        callback?.Invoke();
    }

    public static void Skip() => CurrentState.SkipStep = true;

    /// <summary>Asks whether the player wants to skip the lessons of the battle. The game is paused in the meantime.</summary>
    public static void CreateSkipTutorialPopup()
    {
        Time.Scale = 0;
        SetGuideVisible(false);
        var question = new MessageBoxUIAction("スキップ確認", "戦闘チュートリアルをスキップしますか？", Skip, null, MessageBoxType.YesNo);
        // Continues the game regardless of how the dialog is closed.
        question.View.CloseObservers += () =>
        {
            Time.Scale = 1;
            SetGuideVisible(true);
        };
        question.Perform();
    }

    /// <summary>Shows or hides the current sentence and everything that points at something.</summary>
    internal static void SetGuideVisible(bool isVisible)
    {
        ShowActiveIndicators(isVisible);
        CurrentState.Navigator?.ChangeVisibility(isVisible);
    }

    /// <summary>Ends skipping, so that the next step is played.</summary>
    internal static void EndSkipping() => CurrentState.SkipStep = false;

    /// <summary>Shows sentences one after another. Sentences without a text are omitted.</summary>
    internal static IEnumerator ShowTexts(params int[] ids)
    {
        foreach (var id in ids)
            yield return ShowText(id, "", null);
    }

    /// <param name="target">The name of the object that the sentence points at; empty for none.</param>
    internal static IEnumerator ShowText(int id, string target, Direction4? direction)
    {
        var text = NavigationTexts.Instance.GetTextInfo(id);
        if (text.Text.Length == 0)
            yield break;
        var isRead = false;
        var navigator = CurrentState.Navigator = new NavigationUIAction(text, () => isRead = true);
        if (target.Length > 0)
            navigator.SetArrow(target, direction);
        navigator.Perform();
        // The sentence can close without a tap, for example when the home screen opens.
        while (!isRead && navigator.View.IsCreated)
            yield return null;
    }

    internal static void AddEffect(string template, SceneObject parent)
    {
        var effect = Resources2.LoadAndInstantiatePrefab(template, parent.Transform);
        effect.SetLayerRecursively(parent.Layer);
        CurrentState.Pointers.Add(effect);
    }

    /// <summary>Shows a finger that drags something from the interface onto the field.</summary>
    internal static void AddDragArrow(SceneObject origin, Vector3 target)
    {
        var finger = Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.TUTORIAL_FINGER, GameEnvironment.GetUITargetTransform()!);
        finger.SetLayerRecursively(VKLayers.NGUI_LAYER);
        var position = origin.Transform.Position;
        var dragComponent = finger.GetOrAddComponent<TutorialDragComponent>();
        dragComponent.DraggedObject = origin;
        dragComponent.Initialize(DragDuration, position.X, position.Y, position.Z, target.X, target.Y, target.Z);
        CurrentState.Pointers.Add(finger);
    }

    private class State
    {
        public VKUIElementComponentNGUI? SkipButton { get; set; }

        public BoxCollider? SkipButtonCollider { get; set; }

        /// <summary>The arrow or mark that stays visible while the player drags something. The <see cref="Pointers"/> are hidden then.</summary>
        public SceneObject? Indicator { get; set; }

        /// <summary>Fingers and highlights.</summary>
        public List<SceneObject> Pointers { get; } = [];

        /// <summary>The tutorial's latest sentence, which may already be closed.</summary>
        public NavigationUIAction? Navigator { get; set; }

        public bool SkipStep { get; set; }

        /// <summary>Called once by <see cref="OnStoppedSummoning"/>. No step sets it at present.</summary>
        public Action? StoppedSummoningHandler { get; set; }
    }
}
