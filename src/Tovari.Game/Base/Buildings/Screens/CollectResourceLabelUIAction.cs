/*
 * Gives the colours and entry points for labels on the field, made either for a target with a
 * message or at a position with an amount.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

public enum MapElementLabelType
{
    BUILD_COMPLETE,
}

/// <summary>Words and numbers that rise from the field.</summary>
public partial class CollectResourceLabelUIAction : GUISharedViewAction<CollectResourceLabelUIView>
{
    /// <summary>
    /// All three colours are white, so the colour alone doesn't tell damage from healing.
    /// </summary>
    public static readonly Color LABEL_COLOR_BUILDING_DMG = Color.White;
    public static readonly Color LABEL_COLOR_UNIT_DMG = Color.White;
    public static readonly Color LABEL_COLOR_HEAL = Color.White;

    public CollectResourceLabelUIAction(Transform target, MapElementLabelType type, string msg)
    {
    }

    public static void CreateLabel(Vector3 position, int collectAmount, Color color, float randomFactor, bool lowPrio)
    {
    }

    public static void CreateLabel(Vector3 position, int collectAmount, ResourceType type, bool longer)
    {
    }

    protected override void OnPerform(SceneObject? sender)
    {
    }
}

public partial class CollectResourceLabelUIView : GUIHoverView;
