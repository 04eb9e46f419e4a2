using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>An object that the player can tap now.</summary>
/// <param name="Name">
/// The innermost view, if any, and the object, such as "StopBattleButtonUIView/OkButton" or "/ShopButton"; for objects on the field, their kind and
/// state. Not unique.
/// </param>
/// <param name="Position">In pixels from the bottom left.</param>
internal sealed record TappableObject(string Name, Vector2 Position)
{
    /// <summary>Returns the objects of the UI that receive touches, and then those on the field.</summary>
    public static List<TappableObject> FindAll()
    {
        var (found, visibility) = (new List<TappableObject>(), new VisibilityChecker(World.Current));
        Collect(World.Current.RootTransforms, "", visibility, found);
        // The button of the headquarters is added separately: its colliders are off, because its touches count as touches on the field.
        if (GameEnvironment.GetUITarget()?.GetComponentInChildren<HQDragDropCardComponent>() is { } camp && visibility.GetVisibility(camp.SceneObject) is { HiddenReason: null } shown)
            found.Add(new TappableObject("/" + VisibilityChecker.GetName(camp.SceneObject), shown.Box.Middle));
        if (GameEnvironment.GetFieldComponent() is { } view && GameEnvironment.GetMainCamera() is { } camera)
        {
            foreach (var element in view.Field.AliveMapElements)
            {
                var pixel = camera.WorldToScreen(view.GetMapElementWorldPosition(element.GetCenterPosition()));
                var place = new Vector2(pixel.X, pixel.Y);
                if (place.X > 0 && place.Y > 0 && place.X < Screen.Width && place.Y < Screen.Height && FindTouched(place) == null)
                    found.Add(new TappableObject($"{element.GetPrefabBaseName()} {element.GetBuildingState()}", place));
            }
        }
        return found;
    }

    private static SceneObject? FindTouched(Vector2 place) => World.Current.Module<InterfaceTouchDispatcher>().Find(place);

    private static void Collect(IReadOnlyList<Transform> all, string viewName, VisibilityChecker visibility, List<TappableObject> found)
    {
        foreach (var part in all)
        {
            var it = part.SceneObject;
            if (!it.ActiveSelf)
                continue;
            var name = VisibilityChecker.GetName(it);
            var innermostViewName = name.EndsWith("View", StringComparison.Ordinal) || name.EndsWith("Subview", StringComparison.Ordinal) ? name : viewName;
            // Once the headquarters are placed, touches pass through the cards to the field, until their platoons have been deployed.
            var receiver = it.GetComponent<IgnoreHit>() is { Enabled: true } ? null : it;
            if (it.GetComponent<BoxCollider>() is { IsEnabledInScene: true } && visibility.GetVisibility(it) is { HiddenReason: null } seen && FindTouched(seen.Box.Middle) == receiver)
                found.Add(new TappableObject($"{innermostViewName}/{name}", seen.Box.Middle));
            Collect(part.Children, innermostViewName, visibility, found);
        }
    }
}
