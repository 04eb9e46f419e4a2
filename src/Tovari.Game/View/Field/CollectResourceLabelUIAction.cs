/*
 * Shows floating texts over the field in two ways. An instance fills its view with a target and a
 * text; OnPerform then creates the view and hands the colour to the component on the view's root
 * object, which colours the label when it starts and closes the view through CloseView. The static
 * CreateLabel methods need no instance: they work out a position and a colour and pass the number
 * to the FloatingTextLabel of the field's game logic. Both ways share the colour table, and the
 * numbers with a random offset share a counter in the current world's state.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a text or a number that rises from the field. <c>CreateLabel</c> draws a number without creating a view.</summary>
public class CollectResourceLabelUIAction : GUISharedViewAction<CollectResourceLabelUIView>
{
    public static readonly Color LABEL_COLOR_GOLD = new(0.94509804f, 0.84313726f, 0.14901961f);
    public static readonly Color LABEL_COLOR_WHEAT = new(0.62352943f, 0.8627451f, 0.0627451f);
    public static readonly Color LABEL_COLOR_MILK = new(0.89411765f, 0.34509805f, 0.6039216f);
    public static readonly Color LABEL_COLOR_GEM = new(0.827451f, 0.08627451f, 0.19215687f);
    public static readonly Color LABEL_COLOR_MAP_ELEMENT_BUILD_COMPLETE = Color.White;
    public static readonly Color LABEL_COLOR_UNIT_DMG = Color.White;
    public static readonly Color LABEL_COLOR_BUILDING_DMG = Color.White;
    /// <summary>
    /// Must stay below LABEL_COLOR_WHEAT: static fields are initialized in textual order, so above
    /// it this would copy a default value.
    /// </summary>
    public static readonly Color LABEL_COLOR_HEAL = LABEL_COLOR_WHEAT;
    public static readonly Vector3 LABEL_DISPLACE_VERTICAL = new(0, 3, 0);

    // The lengths of the two arrays have no common factor, so the offsets of successive numbers repeat only after 143 numbers.
    private static readonly float[] X_RAND =
        [-0.00414007f, -1.6011955f, 1.149071f, -0.16021132f, 0.95851725f, -1.1595868f, 0.549519f, -0.7415522f, 0.6625576f, 0.007431011f, 0.33959517f];

    private static readonly float[] Y_RAND =
    [
        0.85096264f, 0.114059865f, -1.1797825f, -0.09802644f, 0.6976141f, -0.6886732f, -0.031945582f, 0.27099675f, -0.2696468f, 1.0807667f,
        -1.1105596f, 0.61427647f, -0.2500465f,
    ];

    private readonly Color color;

    /// <param name="debugMsg">Text that is shown instead of the amount; empty for none.</param>
    public CollectResourceLabelUIAction(Transform target, int collectAmount, ResourceType type, string debugMsg)
    {
        // Uses the parent of the given transform, whereas the other constructor uses the transform
        // itself.
        View.Target = target.Parent;
        View.LabelValue = collectAmount;
        if (debugMsg.Length > 0)
            View.LabelString = debugMsg;
        color = GetLabelColor(type);
    }

    public CollectResourceLabelUIAction(Transform target, MapElementLabelType type, string msg)
    {
        View.Target = target;
        View.LabelString = msg;
        color = GetLabelColor(type);
    }

    public enum MapElementLabelType
    {
        BUILD_COMPLETE,
    }

    public static Color GetLabelColor(ResourceType type) => type switch
    {
        ResourceType.Gold => LABEL_COLOR_GOLD,
        ResourceType.Wheat => LABEL_COLOR_WHEAT,
        ResourceType.Milk => LABEL_COLOR_MILK,
        ResourceType.Gems => LABEL_COLOR_GEM,
        _ => Color.White,
    };

    public static Color GetLabelColor(MapElementLabelType type)
        => type == MapElementLabelType.BUILD_COMPLETE ? LABEL_COLOR_MAP_ELEMENT_BUILD_COMPLETE : Color.White;

    /// <param name="staysLonger">Whether to show the number for twice as long.</param>
    public static void CreateLabel(Vector3 position, int collectAmount, ResourceType type, bool staysLonger)
        => Enqueue(collectAmount, position, GetLabelColor(type), staysLonger, false);

    /// <param name="randomFactor">Scale of the offset that keeps successive numbers apart.</param>
    public static void CreateLabel(Vector3 position, int collectAmount, Color color, float randomFactor, bool lowPrio)
    {
        // Incremented before use, so a new counter yields 1 first. Number 12 takes X_RAND[1] and
        // Y_RAND[12], number 13 takes X_RAND[2] and Y_RAND[0]. The count is unsigned, so the
        // remainders can't be negative.
        var index = ++World.Current.State<LabelCounter>().Count;
        // Y_RAND shifts the number along z, so its height stays the same. A factor of 0 switches
        // the offset off.
        var jitter = new Vector3(X_RAND[index % X_RAND.Length], 0, Y_RAND[index % Y_RAND.Length]) * randomFactor;
        Enqueue(collectAmount, position + jitter, color, false, lowPrio);
    }

    /// <summary>
    /// The height is added here and again in Enqueue, so the number starts 6 units above the
    /// object, but 3 above a position that a caller passes directly.
    /// </summary>
    public static void CreateLabel(SceneObject gameObject, int collectAmount, ResourceType type, bool staysLonger)
        => CreateLabel(gameObject.Transform.Position + LABEL_DISPLACE_VERTICAL, collectAmount, type, staysLonger);

    public static void CreateLabel(SceneObject gameObject, int collectAmount, Color color)
        => CreateLabel(gameObject.Transform.Position + LABEL_DISPLACE_VERTICAL, collectAmount, color, 1, false);

    protected override void OnPerform(SceneObject? sender)
    {
        // Must come first, because the steps below work on the root object, and
        // SetViewToUIViewComponent assumes that it isn't null.
        View.Create();
        // Otherwise the bubble that appears above a finished barrack or laboratory would cover the text.
        GUIViewNGUI.SetDepth(View.RootObject, 1);
        View.SetViewToUIViewComponent(color);
    }

    /// <summary>
    /// Without a field component, the number is dropped silently.
    /// </summary>
    private static void Enqueue(int amount, Vector3 position, Color color, bool extraLong, bool lowPrio)
        => TouchSystem.FieldComponent?.GameLogicComponent.FloatingTextLabel.Enqueue(amount, position + LABEL_DISPLACE_VERTICAL, color, extraLong, lowPrio);

    private class LabelCounter
    {
        public uint Count { get; set; }
    }
}

public class CollectResourceLabelUIView : GUIHoverView
{
    public CollectResourceLabelUIView() => TemplatePathList.Add(GUITemplatePaths.COLLECT_RESOURCE_LABEL);

    public int LabelValue
    {
        set => LabelString = value.ToString();
    }

    public string LabelString
    {
        set => Properties.Add(Text("Label", value));
    }

    protected override bool UsesHoverViewPlacement => false;

    public void SetViewToUIViewComponent(Color color)
    {
        // Must run before the component's OnStart, which reads the colour once; a later change
        // doesn't reach the label.
        if (RootObject!.GetComponent<CollectResourceLabelComponent>() is { } component)
            (component.View, component.labelColor) = (this, color);
    }
}

/// <summary>Closes the view at the end of the label's animation, which calls <see cref="CloseView"/>.</summary>
public class CollectResourceLabelComponent : Component
{
    public Color labelColor = Color.White;
    [TemplateField] private Label? label;

    public CollectResourceLabelUIView? View { get; set; }

    public void CloseView() => View?.Close();

    protected override void OnStart()
    {
        if (label.Exists())
            label.Color = labelColor;
    }

    protected override void OnDestroy()
    {
        // Also closes the view if the object is destroyed without CloseView. The check of
        // IsDestroying avoids another Close while the view is already being destroyed.
        if (View is { IsCreated: true, IsDestroying: false } view)
            view.Close();
    }
}
