using System.Globalization;
using Tovari.Engine;

namespace Tovari;

public static class DrawGizmosExtension
{
    private const float Lifetime = 1;

    /// <summary>Makes an object that goes through the cells in a unit's range in every picture of the next second.</summary>
    public static SceneObject DrawFieldTile(this Unit unit)
    {
        var overlay = new SceneObject("RangeMatrix" + Time.Now.ToString(CultureInfo.InvariantCulture));
        overlay.AddComponent<DrawGizmosComponent>().DrawGizmos = () => VisitRange(unit);
        Scene.Destroy(overlay, Lifetime);
        return overlay;
    }

    /// <summary>Shows nothing by itself: whoever looks for a fault draws here what he wants to see.</summary>
    private static void VisitRange(Unit unit)
    {
        var centre = GameEnvironment.GetFieldComponent()!.Field.Map.GetXY(unit.Position);
        foreach (var cell in GetRange(unit))
            _ = (centre, cell);
    }

    private static IEnumerable<VectorInt2> GetRange(Unit unit)
    {
        var algorithm = unit.Algorithm is OverrideAttackerAlgorithm overriding ? overriding.TemporaryAlgorithm : unit.Algorithm;
        return algorithm is AssaultAttackerAlgorithm assault
            ? assault.RangePositions
            : RangeMatrix.Get(unit.RangeCondition).GetInRangeXYsArray();
    }
}
