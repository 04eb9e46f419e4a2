using System.Globalization;
using Tovari.Engine;

namespace Tovari;

public static class DrawGizmosExtension
{
    private const float Lifetime = 1;

    /// <summary>For debugging: creates an object that calls <see cref="VisitRange"/> in every frame for one second.</summary>
    public static SceneObject DrawFieldTile(this Unit unit)
    {
        var overlay = new SceneObject("RangeMatrix" + Time.Now.ToString(CultureInfo.InvariantCulture));
        overlay.AddComponent<DrawGizmosComponent>().DrawGizmos = () => VisitRange(unit);
        Scene.Destroy(overlay, Lifetime);
        return overlay;
    }

    /// <summary>Iterates over the cells in the unit's range, but draws nothing. A developer can add drawing code here.</summary>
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
