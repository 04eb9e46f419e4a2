/*
 * Splits keyed values into one Curve per number, such as X, Y and Z, and puts the numbers together
 * again for each write. ClipTrack asks CanInterpolate first, calls Make only for accepted members
 * and uses StepValues for the others.
 */
using System.Numerics;

namespace Tovari.Engine;

/// <summary>Floats, vectors or colours that are interpolated between their keys.</summary>
internal abstract class CurveValues : TrackValues
{
    /// <summary>
    /// Must accept the same types as the switch in Make, which throws for a member it has no case
    /// for.
    /// </summary>
    public static bool CanInterpolate(MemberAccess member)
        => member is MemberAccess<float> or MemberAccess<Vector2> or MemberAccess<Vector3> or MemberAccess<Color>;

    /// <summary>
    /// Needs one value per key, in the same order and boxed as exactly the member's type, because
    /// the casts below unbox it. An empty key list makes the Curve constructor throw.
    /// </summary>
    public static CurveValues Make(MemberAccess member, IReadOnlyList<ClipKey> keys, object[] values)
    {
        return member switch
        {
            MemberAccess<float> number => new TypedCurveValues<float>(number, [CreateCurve(v => (float)v)], static (c, t) => c[0].At(t)),
            MemberAccess<Vector2> vector => new TypedCurveValues<Vector2>(
                vector,
                [CreateCurve(v => ((Vector2)v).X), CreateCurve(v => ((Vector2)v).Y)],
                static (c, t) => new Vector2(c[0].At(t), c[1].At(t))),
            MemberAccess<Vector3> vector => new TypedCurveValues<Vector3>(
                vector,
                [CreateCurve(v => ((Vector3)v).X), CreateCurve(v => ((Vector3)v).Y), CreateCurve(v => ((Vector3)v).Z)],
                static (c, t) => new Vector3(c[0].At(t), c[1].At(t), c[2].At(t))),
            MemberAccess<Color> color => new TypedCurveValues<Color>(
                color,
                [CreateCurve(v => ((Color)v).R), CreateCurve(v => ((Color)v).G), CreateCurve(v => ((Color)v).B), CreateCurve(v => ((Color)v).A)],
                static (c, t) => new Color(c[0].At(t), c[1].At(t), c[2].At(t), c[3].At(t))),
            _ => throw new ArgumentException($"{member} can't be interpolated"),
        };

        // For smooth Vector3 keys (0,0,0) at 0 and (2,4,6) at 1, the three curves give (1,2,3) at
        // 0.5.
        Curve CreateCurve(Func<object, float> part)
            => new([.. keys.Select((k, i) => new Curve.Key(k.Time, part(values[i]), k.Interpolation))]);
    }

    private sealed class TypedCurveValues<T>(MemberAccess<T> member, Curve[] parts, Func<Curve[], float, T> compose) : CurveValues
    {
        /// <summary>
        /// Writes on every call and leaves the key index alone, since the value also changes
        /// between keys.
        /// </summary>
        public override void Write(EngineObject owner, float time, ref int writtenKeyIndex) => member.Write(owner, compose(parts, time));
    }
}
