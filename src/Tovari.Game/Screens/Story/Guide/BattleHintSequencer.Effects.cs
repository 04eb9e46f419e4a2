/*
 * Plays the script's highlight items on the field and undoes them. PlayStartEffect and
 * PlayStartEffects look buildings up by script coordinates and pass them to Highlight, which
 * registers each one in executedEffects under its id. PlayEndEffect and StopAllEffect take entries
 * out again and let StopEffect undo them. An exception thrown here is caught by
 * PlayAndCatchErrors, which ends the whole explanation.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Highlights buildings: they blink, have an arrow above them, or both.</summary>
public partial class BattleHintSequencer
{
    /// <summary>
    /// Running highlights by id. StopEffect doesn't remove entries, so its callers must.
    /// </summary>
    private readonly Dictionary<string, ExecutedEffect> executedEffects = [];

    private record ExecutedEffect(string Id, MapElementComponent TargetComponent, bool IsBlink, SceneObject? ArrorObject);

    /// <summary>
    /// Returns null without a main camera; the highlight is then registered without an arrow.
    /// </summary>
    private static SceneObject? AppendArrowEffect(MapElementComponent component, int left, int top)
    {
        if (GameEnvironment.GetMainCameraTransform() is not { } camera)
            return null;
        var picture = component.SpriteComponent?.BuildingSpriteRenderer;
        var height = picture?.Sprite is { } sprite ? sprite.Bounds.Size.Y * picture.Transform.WorldScale.Y : 0;
        var arrow = Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.TUTORIAL_ARROW_FIELD, component.Transform);
        // The offset starts at the component's position: with a sprite 2 units high and top = 1,
        // the arrow is 1 + 1.5 * 2 = 4 units higher. Without a sprite, only top counts.
        arrow.Transform.Position = component.Transform.Position + new Vector3(left, top + 1.5f * height, 0);
        arrow.Transform.Rotation = camera.Rotation;
        return arrow;
    }

    private static void StopEffect(ExecutedEffect effect)
    {
        // The building's component may have been destroyed while the highlight was running.
        if (effect.IsBlink && effect.TargetComponent.Exists())
            effect.TargetComponent.SpriteComponent?.OnSelected(false);
        Scene.Destroy(effect.ArrorObject);
        LogService.LogOnClient("強調演出終了 id=" + effect.Id);
    }

    private void PlayStartEffect(StartEffectHintItem item)
    {
        var element = FindMapElement(item.X, item.Y)
            ?? throw new InvalidDataException($"強調表示に失敗。指定された座標に建物がありません(x={item.X}, y={item.Y})");
        // Checked before Highlight, so that a duplicate id changes nothing on the building.
        if (executedEffects.ContainsKey(item.Id))
            throw new InvalidDataException("強調演出 再生中の演出とidが重複しています id=" + item.Id);
        Highlight("強調演出", item.Id, element, item.Blink, item.Arrow, item.ArrowLeft, item.ArrowTop);
    }

    private void PlayStartEffects(StartEffectsHintItem item)
    {
        for (var x = item.StartX; x <= item.EndX; x++)
        {
            for (var y = item.StartY; y <= item.EndY; y++)
            {
                // Both ends are inclusive. For x and y from 1 to 3, only (2,2) isn't on the
                // border.
                var isOnBorder = x == item.StartX || x == item.EndX || y == item.StartY || y == item.EndY;
                // Only at the building's upper left cell, so that each building is highlighted once.
                if (!item.IsFill && !isOnBorder || FindMapElement(x, y) is not { } element || element.GetLeftTopPosition() != new VectorFixedPoint2(2 * x, 2 * y))
                    continue;
                var id = $"{item.Id}{IdSeparator}({x},{y})";
                if (executedEffects.ContainsKey(id))
                    throw new InvalidDataException("範囲強調演出 再生中の演出とidが重複しています id=" + id);
                Highlight("範囲強調演出", id, element, item.Blink, item.Arrow, item.ArrowLeft, item.ArrowTop);
            }
        }
    }

    private void PlayEndEffect(EndEffectHintItem item)
    {
        // Buildings of a range are stored under ids such as "a@(3,4)", so "a" alone doesn't match
        // them. An unknown id is ignored.
        if (item.Id == AllEffectsId)
            StopAllEffect();
        else if (executedEffects.Remove(item.Id, out var effect))
            StopEffect(effect);
    }

    /// <summary>
    /// Restart relies on the emptied dictionary, because replaying the script adds the same ids
    /// again.
    /// </summary>
    private void StopAllEffect()
    {
        foreach (var effect in executedEffects.Values)
            StopEffect(effect);
        executedEffects.Clear();
    }

    /// <summary>Finds a building by the script's coordinates, whose unit is 2 cells.</summary>
    private MapElement? FindMapElement(int x, int y) => session.Field!.GetMapElement(session.Field.Map.GetPosFromXY(2 * x, 2 * y));

    private void Highlight(string effectNameInLog, string id, MapElement element, bool isBlink, bool hasArrow, int arrowLeft, int arrowTop)
    {
        // Without a component nothing is registered, so a later end item for this id has no
        // effect.
        if (session.FieldComponent!.GetMapElementComponent(element) is not { } component)
            return;
        if (isBlink)
            component.SpriteComponent?.OnSelected(true);
        executedEffects.Add(id, new ExecutedEffect(id, component, isBlink, hasArrow ? AppendArrowEffect(component, arrowLeft, arrowTop) : null));
        LogService.LogOnClient($"{effectNameInLog} id={id} mapElement={element.MapType}");
    }
}
