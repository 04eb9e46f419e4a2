using System.Numerics;

namespace Tovari.Engine;

/// <summary>Numbers, vectors or colours that are interpolated between their keys.</summary>
internal abstract class CurveValues : TrackValues
{
    public static bool CanInterpolate(MemberAccess member)
        => member is MemberAccess<float> or MemberAccess<Vector2> or MemberAccess<Vector3> or MemberAccess<Color>;

    public static CurveValues Make(MemberAccess member, IReadOnlyList<ClipKey> keys, object[] values)
    {
        return member switch
        {
            MemberAccess<float> number => new Of<float>(number, [CurveOf(v => (float)v)], static (c, t) => c[0].At(t)),
            MemberAccess<Vector2> place => new Of<Vector2>(
                place,
                [CurveOf(v => ((Vector2)v).X), CurveOf(v => ((Vector2)v).Y)],
                static (c, t) => new Vector2(c[0].At(t), c[1].At(t))),
            MemberAccess<Vector3> place => new Of<Vector3>(
                place,
                [CurveOf(v => ((Vector3)v).X), CurveOf(v => ((Vector3)v).Y), CurveOf(v => ((Vector3)v).Z)],
                static (c, t) => new Vector3(c[0].At(t), c[1].At(t), c[2].At(t))),
            MemberAccess<Color> color => new Of<Color>(
                color,
                [CurveOf(v => ((Color)v).R), CurveOf(v => ((Color)v).G), CurveOf(v => ((Color)v).B), CurveOf(v => ((Color)v).A)],
                static (c, t) => new Color(c[0].At(t), c[1].At(t), c[2].At(t), c[3].At(t))),
            _ => throw new ArgumentException($"{member} can't be interpolated"),
        };

        Curve CurveOf(Func<object, float> part)
            => new([.. keys.Select((k, i) => new Curve.Key(k.Time, part(values[i]), k.Interpolation))]);
    }

    private sealed class Of<T>(MemberAccess<T> member, Curve[] parts, Func<Curve[], float, T> compose) : CurveValues
    {
        public override void Write(EngineObject owner, float time, ref int lastKey) => member.Write(owner, compose(parts, time));
    }
}
