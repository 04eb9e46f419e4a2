namespace Tovari;

public static class FieldElementsExtension
{
    /// <summary>
    /// Returns the nearest element, or the first of several equally near ones. Elements whose <see cref="FieldElement.IsUndying"/> is set are only
    /// returned if there are no others.
    /// </summary>
    public static T? GetNearest<T>(this IEnumerable<T> self, VectorFixedPoint2 position) where T : FieldElement =>
        GetNearest(self.GetEnumerator(), position);

    public static T? GetNearest<T>(IEnumerator<T> e, VectorFixedPoint2 position) where T : FieldElement
    {
        using var elements = e;
        T? nearest = null;
        T? nearestUndying = null;
        var best = FixedPoint.MAX_VALUE;
        var bestUndying = FixedPoint.MAX_VALUE;
        while (elements.MoveNext())
        {
            var element = elements.Current;
            var distance = (element.Position - position).SqrMagnitude;
            if (element.IsUndying)
            {
                if (distance < bestUndying)
                    (nearestUndying, bestUndying) = (element, distance);
            }
            else if (distance < best)
                (nearest, best) = (element, distance);
        }
        return nearest ?? nearestUndying;
    }

    /// <summary>Returns the nearest element that the filter accepts, even if its <see cref="FieldElement.IsUndying"/> is set.</summary>
    public static T? GetNearest<T>(this IEnumerable<T> self, VectorFixedPoint2 position, Func<T, bool> acceptFilter) where T : FieldElement
    {
        T? nearest = null;
        var best = FixedPoint.MAX_VALUE;
        foreach (var element in self)
        {
            if (!acceptFilter(element))
                continue;
            var distance = (element.Position - position).SqrMagnitude;
            if (distance < best)
                (nearest, best) = (element, distance);
        }
        return nearest;
    }
}
