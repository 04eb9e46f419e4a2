using System.Collections;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Guides the player: points at objects, and locks other buttons.</summary>
public static partial class GUIViewUtils
{
    private const string TutorialPath = GUITemplatePaths.PATH + "/Panels/Tutorial/";

    /// <summary>Time between searches for an object that doesn't exist yet, in seconds.</summary>
    private const float SearchInterval = 0.5f;

    /// <summary>Number of cells above the marked area where the player may still place a dragged object.</summary>
    private const int PermittedAreaMargin = 4;

    public static event Action<SceneObject?>? OnGroupButtonsOpened
    {
        add => Handlers.GroupButtonsOpened += value;
        remove => Handlers.GroupButtonsOpened -= value;
    }

    public static event Action? OnGroupButtonsClosed
    {
        add => Handlers.GroupButtonsClosed += value;
        remove => Handlers.GroupButtonsClosed -= value;
    }

    public static event Action? OnPlayedGacha
    {
        add => Handlers.PlayedGachaHandler += value;
        remove => Handlers.PlayedGachaHandler -= value;
    }

    private static EventHandlers Handlers => World.Current.State<EventHandlers>();

    /// <param name="leftButton">The row of buttons or its leftmost button; null for buttons that float over the field.</param>
    public static void GroupButtonsOpened(SceneObject? leftButton) => Handlers.GroupButtonsOpened?.Invoke(leftButton);

    public static void GroupButtonsClosed() => Handlers.GroupButtonsClosed?.Invoke();

    public static void FireEventPlayedGacha() => Handlers.PlayedGachaHandler?.Invoke();

    /// <summary>
    /// Locks other buttons, and shows an arrow at the target. At the end of the step, the arrow disappears and the callback is called.
    /// </summary>
    /// <param name="isClearEvents">Whether to disable the button's usual action during the step.</param>
    /// <param name="isClearDisabled">Whether to unlock everything at the end.</param>
    /// <param name="registerCallback">Whether a click ends the step. If false, the caller ends it with the returned action.</param>
    public static Action EnableButtonAndTutorialArrow(
        SceneObject target, Action callback, Direction4? forceDirection, bool isClearEvents, bool isClearDisabled, bool isSmall,
        bool registerCallback, bool setIndicator)
    {
        SetDisabledModeAll(childrenOfView: true);
        var element = target.GetComponentInChildren<VKUIButtonComponent>() ?? target.GetComponentInChildren<VKUIElementComponentNGUI>();
        if (element != null)
            element.IsEnabled = true;
        if (target.GetComponentInChildren<BoxCollider>() is { } collider)
            collider.Enabled = true;

        var arrow = CreateArrow(target, isSmall, forceDirection).SceneObject;
        if (setIndicator)
            TutorialScenes.SetIndicator(arrow);

        var callers = isClearEvents ? target.GetComponentsInChildren<VKUIActionCallerComponent>().ToArray() : [];
        foreach (var caller in callers)
            caller.Enabled = false;
        if (isClearEvents)
            element?.CacheAndClearEvents();
        else
            element?.CacheEvents();
        if (registerCallback && element != null)
            element.ClickEvent += _ => Finish();
        return Finish;

        void Finish()
        {
            if (element.Exists())
                element.RevertCache();
            // Enabled only at the end of the frame, because this click would otherwise still perform the usual action.
            if (callers.Length > 0 && target.Exists())
                target.StartCoroutine(EnableAtEndOfFrame(callers));
            Scene.Destroy(arrow);
            if (isClearDisabled)
                ClearDisabledModeAll();
            callback();
        }
    }

    /// <summary>Like the overload above, but for the object with a certain name. Waits until the object exists.</summary>
    public static void EnableButtonAndTutorialArrow(
        Component tutorialScene, string objectName, Action callback, Direction4? forceDirection, bool isClearEvents, bool isClearDisabled,
        bool setIndicator)
    {
        tutorialScene.StartCoroutine(EnableWhenFound());

        IEnumerator EnableWhenFound()
        {
            SceneObject? target;
            while ((target = Scene.Find(objectName)) == null)
                yield return new WaitSeconds(SearchInterval);
            EnableButtonAndTutorialArrow(
                target, callback, forceDirection, isClearEvents, isClearDisabled, isSmall: false, registerCallback: true, setIndicator);
        }
    }

    public static TutorialArrowComponent CreateArrow(SceneObject target, bool isSmallArrow, Direction4? forceDirection)
    {
        var arrow = CreateObject(isSmallArrow ? "Tutorial_Arrow_mini" : "Tutorial_Arrow", target);
        var component = arrow.GetOrAddComponent<TutorialArrowComponent>();
        component.SetParent(target, forceDirection, isSmallArrow);
        GUIViewNGUI.SetSortingOrderAndDepth(arrow, GUIView.GetCountByType<GUIViewNGUI>());
        return component;
    }

    /// <summary>
    /// Moves the camera to an area of the field and marks it. Until <paramref name="finish"/> is called, objects can only be placed in or near this
    /// area. The maximum coordinates are inclusive.
    /// </summary>
    /// <param name="disableByTouchSystem">The new value of <see cref="TouchSystem.DisableTouchLimit"/>.</param>
    public static SceneObject? ShowFieldTutorialArrow(
        int x, int y, int maxX, int maxY, out Action finish, Action? doneCallback, bool disableByTouchSystem)
    {
        TouchSystem.DisableTouchLimit = disableByTouchSystem;
        var centre = new VectorFixedPoint2(GetMiddle(x, maxX), GetMiddle(y, maxY));
        GameEnvironment.GetCameraSwipe()?.SwipeTo(centre, null, 0.92f);
        if (GameEnvironment.GetCameraPinch() is { } pinch)
            pinch.ZoomTo(0.2f * pinch.SoftMaxZoom + 0.8f * pinch.SoftMinZoom, null, 0.93f);

        finish = static () => { };
        if (GameEnvironment.GetFieldComponent() is not { } field)
            return null;
        var mark = CreateObject("Tutorial_Area_Emphasize", field.SceneObject);
        mark.Transform.Position = field.GetWorldPositionFromFixedPointPosition(centre);
        var size = field.GetWorldPositionFromFixedPointPosition(new VectorFixedPoint2(maxX + 1, maxY + 1)) - field.GetWorldPositionFromFixedPointPosition(new VectorFixedPoint2(x, y));
        mark.FindInChildren("Ground")!.Transform.LocalScale = Vector3.Abs(size) with { Y = 1 };
        // The permitted area is larger than the marked one, because a dragged object is shown above the finger.
        field.Field.UpdateTutorialPlacement(x, maxX + PermittedAreaMargin, y, maxY + PermittedAreaMargin, activate: true);
        finish = () =>
        {
            field.Field.UpdateTutorialPlacement(x, maxX + PermittedAreaMargin, y, maxY + PermittedAreaMargin, activate: false);
            RemoveArrowObj(mark);
            doneCallback.Call();
        };
        return mark;

        static FixedPoint GetMiddle(int min, int max) => FixedPoint.CreateFromRaw((min + max + 1) * FixedPoint.HALF_INTERNAL);
    }

    /// <summary>Removes a pointer of the tutorial. If it no longer exists, removes all visible tutorial objects in the interface.</summary>
    public static void RemoveArrowObj(SceneObject? arrow)
    {
        if (arrow.Exists())
        {
            Scene.Destroy(arrow);
            return;
        }
        foreach (var mark in GameEnvironment.GetUITarget()?.GetComponentsInChildren<TutorialObjectComponent>().ToArray() ?? [])
            Scene.Destroy(mark.SceneObject);
    }

    public static void ShowTutorialPinchIndicator() => CreateObject("Tutorial_finger_pinch", GameEnvironment.GetUITarget()!);

    public static void HideTutorialPinchIndicator() => Scene.Destroy(Find("Tutorial_finger_pinch"));

    /// <summary>Locks the interface and shows a finger at an object on the field. With a callback, only taps near the object count.</summary>
    public static SceneObject ShowObjectTutorialArrow(SceneObject target, bool enableSwipe, Action? doneCallback)
    {
        SetDisabledModeAll(childrenOfView: true);
        var position = GameEnvironment.GetNGUICamera()!.ScreenToWorld(GameEnvironment.GetMainCamera()!.WorldToScreen(target.Transform.Position));
        var finger = CreateObject("Tutorial_finger_tap", GameEnvironment.GetUITarget()!);
        finger.Transform.Position = position with { Z = 0 };
        if (doneCallback != null)
        {
            TouchSystem.LimitTouchTo(target.Transform.Position, enableSwipe, new(20, 20, 0), () =>
            {
                ClearDisabledModeAll();
                RemoveArrowObj(finger);
                doneCallback();
            });
        }
        return finger;
    }

    public static void FadeOutScreen(string? text)
    {
        var fader = CreateObject("Fader", GameEnvironment.GetUITarget()!).GetComponent<FaderComponent>()!;
        if (text != null)
            fader.label.Text = text;
        fader.StartFadeOut();
    }

    public static void FadeInScreen() => Find("Fader")?.GetComponent<FaderComponent>()?.StartFadeIn();

    private static SceneObject CreateObject(string template, SceneObject parent)
    {
        var instance = Resources2.LoadAndInstantiatePrefab(TutorialPath + template, parent.Transform);
        instance.SetLayerRecursively(parent.Layer);
        instance.GetOrAddComponent<TutorialObjectComponent>();
        return instance;
    }

    private static SceneObject? Find(string template) => Scene.Find(template + "(Clone)");

    private static IEnumerator EnableAtEndOfFrame(VKUIActionCallerComponent[] callers)
    {
        yield return WaitEndOfFrame.Instance;
        foreach (var caller in callers)
            caller.Enabled = true;
    }

    /// <summary>
    /// Stored in the world, not in static fields: views that are destroyed with their world don't remove their handlers, and a later world must not
    /// call them.
    /// </summary>
    private class EventHandlers
    {
        public Action<SceneObject?>? GroupButtonsOpened { get; set; }

        public Action? GroupButtonsClosed { get; set; }

        public Action? PlayedGachaHandler { get; set; }
    }
}
