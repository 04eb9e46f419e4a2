/*
 * Checks how MemberAccess reaches members by path and how ValueParser turns text into typed
 * values. Find returns an accessor, typed with Read and Write or untyped with Get and Set, which
 * the tests apply to a component in a World and compare with the component's own properties.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class MemberAccessTests
{
    [Fact]
    public void Writing_one_component_of_a_vector_or_colour_keeps_the_others()
    {
        using var world = new World();
        var it = new SceneObject("it").AddComponent<Caption>();
        var transform = it.Transform;
        transform.LocalPosition = new Vector3(1, 2, 3);

        MemberAccess.Find<float>(typeof(Caption), "Color.A")!.Write(it, 0.25f);
        MemberAccess.Find<float>(typeof(Transform), "LocalPosition.X")!.Write(transform, 9);

        Assert.Equal(new Color(1, 1, 1, 0.25f), it.Color);
        Assert.Equal(new Vector3(9, 2, 3), transform.LocalPosition);
        Assert.Equal(2f, MemberAccess.Find(typeof(Transform), "localposition.y")!.Get(transform));
        Assert.Null(MemberAccess.Find(typeof(Caption), "Color.Q"));
        // Alpha exists but is a float, so asking for it as an int gives null, as the unknown Q
        // does.
        Assert.Null(MemberAccess.Find<int>(typeof(Caption), "Alpha"));
    }

    /// <summary>After a number of calls, compiled code replaces reflection.</summary>
    [Fact]
    public void Member_access_stays_correct_after_many_calls()
    {
        using var world = new World();
        var it = new SceneObject("it").AddComponent<Caption>();
        var (red, alpha) = (MemberAccess.Find<float>(typeof(Caption), "Color.R")!, MemberAccess.Find(typeof(Caption), "Alpha")!);
        for (var i = 0; i < 2000; i++)
        {
            red.Write(it, i);
            alpha.Set(it, i + 0.5f);
            // Alpha is set after red and replaces the whole colour through WithAlpha, so red must
            // survive that: round 3 expects (3, 1, 1, 3.5).
            Assert.Equal((new Color(i, 1, 1, i + 0.5f), i, i + 0.5f), (it.Color, red.Read(it), alpha.Get(it)));
        }
    }

    /// <summary>
    /// Each text misses its type in another way: 7 is no value of Side, 300 exceeds the 255 of a
    /// byte, and a Vector2 takes neither one number nor three.
    /// </summary>
    [Theory]
    [InlineData(typeof(int), "12.5")]
    [InlineData(typeof(float), "1,5")]
    [InlineData(typeof(Side), "7")]
    [InlineData(typeof(byte), "300")]
    [InlineData(typeof(Vector2), "1")]
    [InlineData(typeof(Vector2), "1,2,3")]
    [InlineData(typeof(Color), "fff")]
    public void Text_that_does_not_fit_the_type_is_rejected(Type type, string text)
        => Assert.False(ValueParser.TryParse(type, text, out _));

    [Fact]
    public void Missing_components_of_vectors_and_colours_take_their_defaults()
    {
        Assert.True(ValueParser.TryParse<Vector3>("1.5, -2", out var place));
        Assert.True(ValueParser.TryParse<Color>("0.5,0.5,0.5", out var grey));
        Assert.Equal((new Vector3(1.5f, -2, 0), new Color(0.5f, 0.5f, 0.5f, 1)), (place, grey));
    }
}
