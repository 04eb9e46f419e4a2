using System.Collections;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>What the steps of the tutorial share: sentences, pointers and the way out.</summary>
public static partial class TutorialScenes
{
    // What its templates add to the area of a camp's ability.
    public const string TUTORIAL_HQ_EFFECT_FAN_HIGHLIGHT = HQAbilityConeEffectComponent.Highlight;

    public static readonly string[] TUTORIAL_HQ_EFFECT_RECT_HIGHLIGHT = HQAbilityRectangleEffectComponent.Highlights;

    private const float SecondsOfDrag = 3.5f;

    /// <summary>The button that skips the tutorial works even while all others are locked.</summary>
    public static VKUIElementComponentNGUI? skipElement
    {
        get => Own.SkipElement;
        set => Own.SkipElement = value;
    }

    public static BoxCollider? skipCollider
    {
        get => Own.SkipCollider;
        set => Own.SkipCollider = value;
    }

    /// <summary>The player wants no more of what is shown now.</summary>
    internal static bool IsSkipping => Own.SkipStep;

    private static State Own => World.Current.State<State>();

    /// <summary>Whether a widget belongs to what the tutorial points with.</summary>
    public static bool IsWidgetTutorial(Widget widget) => Own.Pointers.Exists(it => it.Exists() && widget.Transform.IsChildOf(it.Transform));

    /// <summary>The arrow or mark that stays while the player drags.</summary>
    public static void SetIndicator(SceneObject? it) => Own.Indicator = it;

    /// <summary>Takes all pointers away.</summary>
    public static void DestroyIndicator()
    {
        var own = Own;
        Scene.DestroyNow(own.Indicator);
        own.Indicator = null;
        own.Pointers.ForEach(static it => Scene.DestroyNow(it));
        own.Pointers.Clear();
    }

    /// <summary>They are in the way while the player drags something.</summary>
    public static void ShowEffects(bool isShown)
    {
        foreach (var pointer in Own.Pointers)
        {
            if (pointer.Exists())
                pointer.SetActive(isShown);
        }
    }

    public static void ShowActiveIndicators(bool isShown)
    {
        if (Own.Indicator is { } indicator && indicator.Exists())
            indicator.SetActive(isShown);
        ShowEffects(isShown);
    }

    /// <summary>A finger that sent units has left the field. Steps that wait for it hear of it once.</summary>
    public static void OnStoppedSummoning()
    {
        var waiting = Own.StoppedSummoning;
        Own.StoppedSummoning = null;
        waiting?.Invoke();
    }

    public static void Skip() => Own.SkipStep = true;

    /// <summary>Asks whether the player wants to leave the battle's lessons. Everything stands still meanwhile.</summary>
    public static void CreateSkipTutorialPopup()
    {
        Time.Scale = 0;
        ShowActiveIndicators(false);
        SetNavigationVisible(false);
        var question = new MessageBoxUIAction("スキップ確認", "戦闘チュートリアルをスキップしますか？", Skip, null, MessageBoxType.YesNo);
        // However it closes: a clock that stands would be the end of the game.
        question.View.CloseObservers += () =>
        {
            Time.Scale = 1;
            ShowActiveIndicators(true);
            SetNavigationVisible(true);
        };
        question.Perform();
    }

    internal static void SetNavigationVisible(bool isVisible) => Own.Navigator?.ChangeVisibility(isVisible);

    /// <summary>What one step was asked to skip isn't meant for the next.</summary>
    internal static void ForgetSkip() => Own.SkipStep = false;

    /// <summary>Says sentences one after another. Those without a text are left out.</summary>
    internal static IEnumerator Say(params int[] ids)
    {
        foreach (var id in ids)
            yield return Say(id, "", null);
    }

    /// <param name="target">The name of what the sentence is about; empty for nothing that shows.</param>
    internal static IEnumerator Say(int id, string target, Direction4? direction)
    {
        var text = NavigationTexts.Instance.GetTextInfo(id);
        if (text.Text.Length == 0)
            yield break;
        var isRead = false;
        var navigator = Own.Navigator = new NavigationUIAction(text, () => isRead = true);
        if (target.Length > 0)
            navigator.SetArrow(target, direction);
        navigator.Perform();
        // A display that opens closes what lies over the last one.
        while (!isRead && navigator.View.IsCreated)
            yield return null;
    }

    internal static void AddEffect(string template, SceneObject parent)
    {
        var effect = Resources2.LoadAndInstantiatePrefab(template, parent.Transform);
        effect.SetLayerRecursively(parent.Layer);
        Own.Pointers.Add(effect);
    }

    /// <summary>A finger that pulls from a place of the interface to one on the field.</summary>
    internal static void AddDragArrow(SceneObject origin, Vector3 target)
    {
        var finger = Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.TUTORIAL_FINGER, GameEnvironment.GetUITargetTransform()!);
        finger.SetLayerRecursively(VKLayers.NGUI_LAYER);
        var place = origin.Transform.Position;
        var pull = finger.GetOrAddComponent<TutorialDragComponent>();
        pull.Origin = origin;
        pull.Initialize(SecondsOfDrag, place.X, place.Y, place.Z, target.X, target.Y, target.Z);
        Own.Pointers.Add(finger);
    }

    private class State
    {
        public VKUIElementComponentNGUI? SkipElement { get; set; }

        public BoxCollider? SkipCollider { get; set; }

        public SceneObject? Indicator { get; set; }

        /// <summary>Fingers and lights.</summary>
        public List<SceneObject> Pointers { get; } = [];

        public NavigationUIAction? Navigator { get; set; }

        public bool SkipStep { get; set; }

        public Action? StoppedSummoning { get; set; }
    }
}
