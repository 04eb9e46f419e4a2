/*
 * Tests the helpers for scene objects: searching by name, adding components, changing parents,
 * measuring bounds and switching off finished effects. Each test builds a small hierarchy in a
 * fresh World and compares results by reference or, for boxes, through AssertBox. AddObject and
 * AddWidget place the objects to be measured.
 */
using System.Numerics;

namespace Tovari;

public sealed class SceneHelperTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Search_by_name_includes_the_object_itself_and_optionally_inactive_children()
    {
        var root = new SceneObject("Panel");
        var hidden = new SceneObject("Button", root.Transform);
        var hiddenMark = hidden.AddComponent<Mark>();
        hidden.SetActive(false);
        var shownMark = new SceneObject("Button", root.Transform).AddComponent<Mark>();

        // The inactive button comes first among the children but is skipped by default.
        Assert.Same(shownMark, root.GetComponentInNamedChild<Mark>("Button"));
        Assert.Same(hiddenMark, root.GetComponentInNamedChild<Mark>("Button", includeInactive: true));
        // Called on a component, the search starts at its own object, which has the wanted name
        // itself.
        Assert.Same(hiddenMark, hiddenMark.GetComponentInNamedChild<Mark>("Button", includeInactive: true));
        // Names are case-sensitive.
        Assert.Null(root.GetComponentInNamedChild<Mark>("button"));
        Assert.Equal(2, root.FindGameObjectByName("Button").Count);
        // Unlike the component search, this one leaves out the object it starts from, although it
        // counts inactive children.
        Assert.Empty(hidden.FindGameObjectByName("Button"));
        Assert.Equal("Panel.Button", hidden.GetFullName());
    }

    [Fact]
    public void GetOrAddComponent_replaces_a_destroyed_component()
    {
        var it = new SceneObject("a");
        var old = it.GetOrAddComponent<Mark>();
        Assert.Same(old, it.GetOrAddComponent<Mark>());
        // The destroyed component must no longer be returned, even though no frame has passed
        // since.
        Scene.Destroy(old);
        Assert.NotSame(old, it.GetOrAddComponent<Mark>());
    }

    [Fact]
    public void Changing_the_parent_keeps_the_local_position()
    {
        var it = new SceneObject("a");
        it.Transform.LocalPosition = new Vector3(1, 2, 3);
        var parent = new SceneObject("p");
        // Away from the origin, so that keeping the world position instead would change the local
        // one to (-49, 2, 3).
        parent.Transform.Position = new Vector3(50, 0, 0);
        GameObjectExtension.SetParent(it, parent);
        Assert.Equal(new Vector3(1, 2, 3), it.Transform.LocalPosition);
    }

    [Fact]
    public void UI_elements_are_found_by_the_name_of_their_root_object()
    {
        var screen = new SceneObject("Screen");
        var frame = new SceneObject("Frame", screen.Transform);
        var button = new SceneObject("Touch", frame.Transform).AddComponent<VKUIElementComponentNGUI>();
        Assert.Same(button, screen.GetVKUIElementComponentInNamedChild<VKUIElementComponentNGUI>("Touch"));
        // From here on the element goes by the name of its root object, and its own object's name
        // no longer finds it.
        button.rootObject = frame;
        Assert.Same(button, screen.GetVKUIElementComponentInNamedChild<VKUIElementComponentNGUI>("Frame"));
        Assert.Null(screen.GetVKUIElementComponentInNamedChild<VKUIElementComponentNGUI>("Touch"));

        screen.SetActive(false);
        var hidden = new SceneObject("Hidden", screen.Transform).AddComponent<VKUIElementComponentNGUI>();
        Assert.Same(hidden, screen.GetVKUIElementComponentInNamedChild<VKUIElementComponentNGUI>("Hidden", includeInactive: true));
    }

    [Fact]
    public void Bounding_box_encloses_all_visible_widgets()
    {
        // The button covers x from 8 to 12. The icon's centre is at 10 + 5 = 15, so it covers 14
        // to 16, and both together 8 to 16.
        var button = AddWidget("Button", null, new Vector3(10, 0, 0), new Vector2(4, 2));
        var icon = AddWidget("Icon", button, new Vector3(5, 0, 0), new Vector2(2, 2));
        // Far away, so that wrongly including the inactive widget would be obvious.
        AddWidget("Hidden", button, new Vector3(500, 0, 0), new Vector2(2, 2)).SceneObject.SetActive(false);
        var go = button.SceneObject;

        AssertBox(new Vector3(8, -1, 0), new Vector3(16, 1, 0), go.GetOverallBoundsBoxCollider());
        AssertBox(new Vector3(8, -1, 0), new Vector3(12, 1, 0), go.GetOverallBoundsBoxCollider(ignoreWidget: icon));
        // An ignored widget's position still belongs to the box, which thus starts at the button's
        // centre, 10, instead of at the icon's edge, 14.
        AssertBox(new Vector3(10, -1, 0), new Vector3(16, 1, 0), go.GetOverallBoundsBoxCollider(ignoreWidget: button));
        // Without widgets the box shrinks to the object's position.
        AssertBox(new Vector3(3, 4, 5), new Vector3(3, 4, 5), AddObject("Bare", new Vector3(3, 4, 5)).GetOverallBoundsBoxCollider());
    }

    [Fact]
    public void Bounding_box_of_colliders_starts_at_the_widgets_centre_and_one_corner()
    {
        var button = AddWidget("Button", null, new Vector3(10, 0, 0), new Vector2(8, 4));
        var go = button.SceneObject;
        var touch = new SceneObject("Touch", go.Transform).AddComponent<BoxCollider>();
        touch.Transform.LocalPosition = new Vector3(3, 0, 0);
        touch.Size = new Vector3(2, 2, 2);
        // An inactive collider is measured all the same: centred at 10 + 3 = 13, it covers x from
        // 12 to 14.
        touch.SceneObject.SetActive(false);
        // The initial bounds are centred on the widget and have a negative width (−4), so their left edge is at 12, not 8.
        AssertBox(new Vector3(12, -1, -1), new Vector3(14, 1, 1), go.GetOverallBoundsBoxCollider(useWidgets: false));

        // The object's own collider covers 7 to 13, so the left edge moves to 7 while the child
        // keeps the right one at 14.
        go.AddComponent<BoxCollider>().Size = new Vector3(6, 2, 0);
        AssertBox(new Vector3(7, -1, -1), new Vector3(14, 1, 1), go.GetOverallBoundsBoxCollider(useWidgets: false));
    }

    [Fact]
    public void Screen_bounds_of_a_collider_reach_half_its_size_from_its_centre()
    {
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.SceneObject.Tag = "MainCamera";
        // The pixels that one world unit takes up on the screen, which is also half the width of
        // the collider of 2 units.
        var pixels = camera.WorldToScreen(Vector3.UnitX).X - camera.WorldToScreen(Vector3.Zero).X;
        var go = AddObject("Touch", new Vector3(1, 1, 0));
        go.AddComponent<BoxCollider>().Size = new Vector3(2, 2, 0);

        var box = go.GetOverallScreenBoundsMainCameraBoxCollider();
        var middle = camera.WorldToScreen(new Vector3(1, 1, 0));
        AssertBox(middle - new Vector3(pixels, pixels, 0), middle + new Vector3(pixels, pixels, 0), box);
    }

    [Fact]
    public void Effect_is_deactivated_when_its_state_machine_exits()
    {
        // Makes the state machine's type known before its element is parsed below.
        TemplateTypes.Register(typeof(InactiveAfterExitStateMachine).Assembly);
        var effect = new SceneObject("Effect");
        effect.AddComponent<Animator>().Plan = AnimatorDefinition.Parse(
            "<Animator><InactiveAfterExitStateMachine/><state name='Show' length='0.2'><to state='Exit' after='1'/></state></Animator>");
        // The state lasts 0.2 seconds, so the effect is still active after 0.1. The two further
        // steps reach 0.3, past the end.
        world.Step(0.1f);
        Assert.True(effect.ActiveSelf);
        world.Step(0.1f);
        world.Step(0.1f);
        Assert.False(effect.ActiveSelf);
    }

    private static SceneObject AddObject(string name, Vector3 position)
    {
        var it = new SceneObject(name);
        it.Transform.Position = position;
        return it;
    }

    /// <summary>
    /// The position is relative to the parent, or to the scene if the parent is null.
    /// </summary>
    private static Widget AddWidget(string name, Widget? parent, Vector3 position, Vector2 size)
    {
        var widget = new SceneObject(name, parent?.Transform).AddComponent<Widget>();
        widget.Transform.LocalPosition = position;
        widget.Size = size;
        return widget;
    }

    /// <summary>
    /// Compares corners with a tolerance of 0.01, because projection and summing leave rounding
    /// errors.
    /// </summary>
    private static void AssertBox(Vector3 min, Vector3 max, Bounds box)
    {
        Assert.True(Vector3.Distance(min, box.Min) < 0.01f, $"The box begins at {box.Min} instead of {min}");
        Assert.True(Vector3.Distance(max, box.Max) < 0.01f, $"The box ends at {box.Max} instead of {max}");
    }

    /// <summary>
    /// Has no behaviour; it only lets a test tell which object a search found.
    /// </summary>
    private sealed class Mark : Component;
}
